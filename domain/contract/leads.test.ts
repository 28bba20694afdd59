/*
 * Checks that a blank city is left out and a padded one trimmed.
 */
import { expect, it } from 'vitest'
import { leadPlace } from './leads.ts'

it('names the city only when there is one', () => {
  expect(leadPlace('kz', '  ')).toBe('Казахстан')
  expect(leadPlace('other', ' Ташкент ')).toBe('Другая страна, Ташкент')
})

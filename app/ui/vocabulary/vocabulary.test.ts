import { expect, it } from 'vitest'
import { formatPhone } from './phone'
import { roomKindLabel } from './rooms'
import { lowerFirst, plural } from './words'

it('knows the toilet that no form offers', () => {
  expect([roomKindLabel('toilet'), roomKindLabel('hall'), roomKindLabel(undefined)]).toEqual([
    'Туалет',
    'Прихожая',
    undefined,
  ])
})

it('writes words after counts and inside sentences', () => {
  const walls = (n: number) => plural(n, 'стена', 'стены', 'стен')
  expect([0, 1, 4, 11, 14, 21, 111, 104].map(walls)).toEqual([
    'стен',
    'стена',
    'стены',
    'стен',
    'стен',
    'стена',
    'стен',
    'стены',
  ])
  expect([lowerFirst('ТВ'), lowerFirst('Эконом'), lowerFirst('Я')]).toEqual(['ТВ', 'эконом', 'Я'])
})

it.each([
  ['+996555123456', '+996 555 123 456'],
  ['7 (701) 234-56-78', '+7 701 234 56 78'],
  ['+998 90 123 45 67', '+998 90 123 45 67'],
  ['', ''],
])('writes the number «%s» in groups', (text, written) => {
  expect(formatPhone(text)).toBe(written)
})

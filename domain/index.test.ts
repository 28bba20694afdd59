import { expect, it } from 'vitest'
import * as entry from './index.ts'

it('offers, of two rules with one name, the one for estimates', () => {
  expect(entry.isWetRoom({ name: 'Кухня-гостиная', kind: 'living' })).toBe(true)
})

import { describe, expect, it } from 'vitest'
import { isDryRoom, roomKindOf } from './room-kind.ts'

describe('roomKindOf', () => {
  it.each([
    ['Санузел', 'bathroom'],
    ['С/У 2', 'bathroom'],
    ['WC', 'toilet'],
    ['Гостиная-кухня', 'kitchen'],
    ['Прихожая', 'hall'],
    ['Лоджия', 'balcony'],
    ['Детская', 'bedroom'],
    ['Зал', 'living'],
    ['Кладовая', 'other'],
  ])('«%s» is a %s', (name, kind) => {
    expect(roomKindOf({ name })).toBe(kind)
  })

  it('trusts the stored kind more than the name', () => {
    expect(roomKindOf({ name: 'Ванная', kind: 'toilet' })).toBe('toilet')
    expect(isDryRoom({ name: 'Ванная', kind: 'other' })).toBe(true)
    expect(isDryRoom({ name: 'Кухня' })).toBe(false)
  })
})

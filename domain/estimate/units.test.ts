import { describe, expect, it } from 'vitest'
import { isKnownUnit, normalizeUnit } from './units.ts'

describe('units', () => {
  it.each([
    ['Кв. м', 'м²'],
    ['м.кв.', 'м²'],
    ['  м 2 ', 'м²'],
    ['M2', 'м²'],
    ['пог.\u00a0м', 'м'],
    ['Шт.', 'шт'],
    ['мешков', 'мешок'],
    ['Упаковка', 'упак.'],
    ['Час', 'ч'],
    ['Пачка  большая ', 'Пачка большая'],
    ['constructor', 'constructor'],
    ['', ''],
  ])('reads «%s» as «%s»', (typed, unit) => {
    expect(normalizeUnit(typed)).toBe(unit)
  })

  it('tells known units from others', () => {
    expect(isKnownUnit('пог.м.')).toBe(true)
    expect(isKnownUnit('пачка')).toBe(false)
    expect(isKnownUnit('constructor')).toBe(false)
  })
})

import { describe, expect, it } from 'vitest'
import { formatCount, isWholeUnit, materialQuantity, unitWord } from './unit-words.ts'

describe('unit words', () => {
  it.each([
    [3, 'Мешок', 'мешка', 'мешков'],
    [1, 'мешков', 'мешок', 'мешка'],
    [5, 'меш.', 'мешков', 'мешков'],
    [2.5, 'мешок', 'мешка', 'мешка'],
    [5, 'шт', 'шт', 'шт'],
    [5, 'constructor', 'constructor', 'constructor'],
  ])('for %d «%s»', (quantity, unit, word, genitive) => {
    expect(unitWord(quantity, unit)).toBe(word)
    expect(unitWord(quantity, unit, { genitive: true })).toBe(genitive)
  })

  it('follow the number', () => {
    expect(formatCount(2.5, 'рулон')).toBe('2,5 рулона')
    expect(formatCount(10, 'шт')).toBe('10 шт')
    expect(formatCount(6, 'ведро')).toBe('6 вёдер')
  })
})

describe('materialQuantity', () => {
  it('buys whole pieces, and tenths of what is measured', () => {
    expect(materialQuantity(3.2, 'шт')).toBe(4)
    expect(materialQuantity(2.0000001, 'мешок')).toBe(2)
    expect(materialQuantity(3.2, 'м')).toBe(3.2)
    expect(materialQuantity(3.21, 'м')).toBe(3.3)
    expect(materialQuantity(0.1 + 0.2, 'м')).toBe(0.3)
  })

  it('knows the written forms of whole units', () => {
    for (const unit of ['упаковка', 'Упак.', 'меш', 'кор.', 'Канистра', 'бухта 100 м']) {
      expect(isWholeUnit(unit)).toBe(true)
    }
    expect(isWholeUnit('кг')).toBe(false)
  })
})

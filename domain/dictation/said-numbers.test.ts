import { describe, expect, it } from 'vitest'
import { dictationNumbers } from './said-numbers.ts'

describe('dictationNumbers', () => {
  it('offers every length that two numbers may mean', () => {
    const { mm, plain } = dictationNumbers('Стена 2 45')

    expect(plain).toEqual(new Set([2, 45, 4, 5]))
    expect(mm).toEqual(new Set([2000, 20, 2, 2450, 2045, 45000, 450, 45, 5000, 50, 5]))
  })

  it.each([
    ['первая стена метр двадцать', 1200],
    ['стена метр', 1000],
    ['стена 2 050', 2050],
    ['два ноль пять', 2050],
    ['2 метра 5', 2050],
    ['два триста', 2300],
    ['2, 70', 2700],
  ])('hears a length in "%s"', (text, length) => {
    expect(dictationNumbers(text).mm).toContain(length)
  })

  it('counts ordinals, corner words and frames as numbers', () => {
    const { plain } = dictationNumbers('третий угол прямой, пятый внутренний, двойная розетка')

    expect(plain).toEqual(new Set([3, 90, 5, 270, 2]))
  })
})

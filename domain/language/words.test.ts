/*
 * Checks count agreement, decimal commas, cutting and capitals, mostly at the edges of each rule.
 */
import { describe, expect, it } from 'vitest'
import { capitalize, cutClauses, cutText, formatNumberRu, pluralRu } from './words.ts'

describe('Russian texts', () => {
  // The sign is dropped, and 111 goes by its last two digits, 11. NaN and infinity aren't
  // integers, so they take the form for fractions.
  it.each([
    ['слой', [1, 21, 101, -1]],
    ['слоя', [2, 3, 4, 22, 34, -22, 0.5, 1.5, Number.NaN, Number.POSITIVE_INFINITY]],
    ['слоёв', [0, 5, 11, 12, 14, 20, 25, 111, 112]],
  ])('chooses «%s»', (form, counts) => {
    for (const count of counts) expect(pluralRu(count, 'слой', 'слоя', 'слоёв')).toBe(form)
  })

  // `Math.round` takes halves upwards: 12.5 becomes 13, but -12.5 becomes -12. -0.4 becomes -0,
  // which `String` writes as "0".
  it.each([
    [2.5, '2,5'],
    [100000, '100000'],
    [0.1 + 0.2, '0,3'],
    [0.125, '0,13'],
    [-0.125, '-0,12'],
    [-0.004, '0'],
    [12.345, '12,35'],
  ])('writes %d as %s', (value, text) => {
    expect(formatNumberRu(value)).toBe(text)
  })

  it('cuts a text without halving an emoji', () => {
    // The emoji takes two code units; a cut at 6 leaves its first half, which is dropped.
    expect(cutText('ниша 🛁', 6)).toBe('ниша ')
    expect(cutText('ниша 🛁', 7)).toBe('ниша 🛁')
  })

  it('cuts a spoken text after a clause, if one ends near', () => {
    // Only punctuation before a space ends a clause, so the commas inside 3,20 and 4,1 are passed
    // over.
    expect(cutClauses('стена 1 3,20, стена 2 4,10', 25)).toBe('стена 1 3,20,')
    expect(cutClauses('стена 1 3,20, стена 2 4,10', 26)).toBe('стена 1 3,20, стена 2 4,10')
    // The only clause end lies more than 300 characters before the cut, so the plain cut is kept.
    expect(cutClauses(`потолок, ${'стена '.repeat(99)}`, 400)).toHaveLength(400)
  })

  it('capitalises the first letter only', () => {
    expect(capitalize('ёлка и ГКЛ')).toBe('Ёлка и ГКЛ')
    expect(capitalize('')).toBe('')
  })
})

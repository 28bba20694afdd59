import { describe, expect, it } from 'vitest'
import { capitalize, formatNumberRu, hasStem, matchesStems, normText, pluralRu } from './text.ts'

describe('stems', () => {
  it('folds letter case, ё and no-break spaces, and nothing else', () => {
    expect(normText(' Ёлочка\u00a0и  Пол ')).toBe(' елочка и  пол ')
  })

  it.each([
    ['ванная', 'ванн', true],
    ['2ванная', 'ванн', false],
    ['_ванная', 'ванн', true],
    ['Ванная', 'ванн', false],
    ['санузел', 'узел', false],
    ['сан.узел', 'узел', true],
    ['монтаж-гкл', 'гкл', true],
    ['подпол', 'пол', false],
    ['газовый котел', 'газ(?![а-я])', false],
    ['газ и вода', 'газ(?![а-я])', true],
    ['теплые полы', 'тепл[а-я]* пол', true],
  ])('in «%s» the stem «%s»: %s', (text, stem, found) => {
    expect(hasStem(text, [stem])).toBe(found)
  })

  it('keeps the word start for every alternative, not only for the first and the last', () => {
    expect(hasStem('подобои', ['плитк', 'обо', 'краск'])).toBe(false)
    expect(hasStem('под обои', ['плитк', 'обо', 'краск'])).toBe(true)
    expect(hasStem('что угодно', [])).toBe(true)
  })

  it('asks for every group and no excluded stem', () => {
    const match = [['грунт'], ['стен', 'потол']]
    expect(matchesStems('грунтовка стен', { match })).toBe(true)
    expect(matchesStems('грунтовка пола', { match })).toBe(false)
    expect(matchesStems('грунтовка стен и пола', { match, exclude: ['пол'] })).toBe(false)
    expect(matchesStems('что угодно', { match: [] })).toBe(true)
  })
})

describe('Russian texts', () => {
  it.each([
    ['слой', [1, 21, 101, -1]],
    ['слоя', [2, 3, 4, 22, 34, -22, 0.5, 1.5, Number.NaN, Number.POSITIVE_INFINITY]],
    ['слоёв', [0, 5, 11, 12, 14, 20, 25, 111, 112]],
  ])('chooses «%s»', (form, counts) => {
    for (const count of counts) expect(pluralRu(count, 'слой', 'слоя', 'слоёв')).toBe(form)
  })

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

  it('capitalises the first letter only', () => {
    expect(capitalize('ёлка и ГКЛ')).toBe('Ёлка и ГКЛ')
    expect(capitalize('')).toBe('')
  })
})

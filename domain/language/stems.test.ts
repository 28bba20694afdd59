/*
 * Checks how stems become patterns and how rules combine them. Most cases pass lower-case text
 * straight to `hasStem`, which folds nothing itself, so `normText` has a case of its own. Rules go
 * through `matchesStems`: one stem is enough within a group, but every group must match.
 */
import { describe, expect, it } from 'vitest'
import { alone, hasStem, matchesStems, normText } from './stems.ts'

describe('stems', () => {
  it('folds letter case, ё and no-break spaces, and nothing else', () => {
    expect(normText(' Ёлочка\u00a0и  Пол ')).toBe(' елочка и  пол ')
  })

  // A digit before the stem blocks it, an underscore doesn't. «Ванная» fails because the pattern
  // is case-sensitive.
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

  // Without the group around the joined stems, `|` would split the whole pattern and «обо» would
  // match inside «подобои».
  it('keeps the word start for every alternative, not only for the first and the last', () => {
    expect(hasStem('подобои', ['плитк', 'обо', 'краск'])).toBe(false)
    expect(hasStem('под обои', ['плитк', 'обо', 'краск'])).toBe(true)
    expect(hasStem('что угодно', [])).toBe(true)
  })

  // An excluded stem counts before or after the wanted one, but only at a word start, so
  // «настенные» doesn't spoil the match.
  it.each([
    ['грунтовка потолка', true],
    ['грунтовка стен и потолка', false],
    ['потолок, стены: грунтовка', false],
    ['потолок: настенные бра', true],
  ])('in «%s» a stem is alone: %s', (text, found) => {
    expect(hasStem(text, [alone(['потол'], ['стен'])])).toBe(found)
  })

  it('asks for every group and no excluded stem', () => {
    const match = [['грунт'], ['стен', 'потол']]
    expect(matchesStems('грунтовка стен', { match })).toBe(true)
    expect(matchesStems('грунтовка пола', { match })).toBe(false)
    expect(matchesStems('грунтовка стен и пола', { match, exclude: ['пол'] })).toBe(false)
    expect(matchesStems('что угодно', { match: [] })).toBe(true)
  })
})

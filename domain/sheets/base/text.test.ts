/*
 * Holds the text functions to literal results: widths, line breaks, grouped digits and replaced
 * signs. A change in the table of advances or in rounding shows up here.
 */
import { describe, expect, it } from 'vitest'
import { glyphSafe, mmText, textWidth, wrapText } from './text.ts'

describe('textWidth', () => {
  it('tells Latin from Cyrillic letters and takes a middling width for others', () => {
    expect(textWidth('ЩР', 2.5)).toBeCloseTo(3.5711, 4)
    expect(textWidth('y', 7)).toBeCloseTo(3.751)
    expect(textWidth('у', 7)).toBeCloseTo(4.004)
    // This sign is two UTF-16 units and textWidth adds both: 380 thousandths of font size 11 make
    // 4.18.
    expect(textWidth('🛁', 7)).toBeCloseTo(4.18)
  })
})

describe('wrapText', () => {
  it('fills lines word by word and never breaks a word', () => {
    const lines = wrapText('  Точки, поставленные  по нормам,\nпроверьте на объекте ', 2.2, 40)
    expect(lines).toEqual(['Точки, поставленные по нормам,', 'проверьте на объекте'])
    expect(wrapText('один сверхширокоформатный два', 2.2, 12)).toEqual([
      'один',
      'сверхширокоформатный',
      'два',
    ])
    expect(wrapText(' \n ', 2.2, 40)).toEqual([])
  })
})

describe('mmText', () => {
  // Rounding comes before grouping, so 999.5 becomes 1000 and is split. Negative numbers are below
  // 1000 and stay in one piece.
  it.each([
    [999.4, '999'],
    [999.5, '1 000'],
    [10050, '10 050'],
    [1234567, '1234 567'],
    [-1050, '-1050'],
  ])('%d is %s', (mm, text) => {
    expect(mmText(mm)).toBe(text)
  })
})

describe('glyphSafe', () => {
  it('writes signs that the typeface lacks in other ones', () => {
    expect(glyphSafe('Труба Ø 20, ⌀25, ¾″, “ППР”, φ')).toBe('Труба d20, d25, 3/4", "ППР", ф')
  })
})

import { describe, expect, it } from 'vitest'
import { FRAME, STAMP } from '../../base/frames.ts'
import { LW } from '../../base/inks.ts'
import { legibilityFaults } from '../../base/test-legibility.ts'
import { TEST_FRAME, textsOf } from '../test-sheets.ts'
import { rowHeight, specPages } from './pages.ts'
import type { SpecRow } from './rows.ts'
import { drawSpecSheet, specSheetTitle } from './sheet.ts'

/** "s" is a heading, a number so many items of one line. */
function rowsFrom(...parts: readonly ('s' | number)[]): SpecRow[] {
  return parts.flatMap((part): SpecRow[] =>
    part === 's'
      ? [{ section: 'Раздел' }]
      : Array.from({ length: part }, () => ({ ...ITEM, name: 'Кабель' })),
  )
}
const ITEM = { pos: '1', name: '', type: '', unit: 'м', qty: 2.5, note: '' }

/** How many rows each page has, "s" after those that end with a heading. */
function split(rows: readonly SpecRow[]): string[] {
  return specPages(rows).map((page) => `${page.length}${'section' in page.at(-1)! ? 's' : ''}`)
}

describe('rowHeight', () => {
  it('grows with the lines of its longest text', () => {
    const long = 'Выключатель автоматический дифференциального тока '
    expect(rowHeight({ ...ITEM, name: 'Кабель' })).toBe(6.2)
    expect(rowHeight({ ...ITEM, name: long.repeat(7) })).toBeCloseTo(12.28)
    expect(rowHeight({ ...ITEM, note: long.repeat(3) })).toBeCloseTo(8.92)
  })
})

describe('specPages', () => {
  it.each([
    ['nothing', rowsFrom(), []],
    ['a short list', rowsFrom('s', 10), ['11']],
    ['a list that leaves no room for notes', rowsFrom('s', 34), ['33', '2']],
    ['a heading that would end a sheet', rowsFrom(36, 's', 5), ['36', '6']],
    ['a heading without rows at the end of a full sheet', rowsFrom(36, 's'), ['36', '1s']],
    ['a heading that is left last when rows move away', rowsFrom('s', 31, 's', 2), ['32', '3']],
    ['an item higher than a sheet', [{ ...ITEM, name: 'Кабель силовой '.repeat(900) }], ['1']],
  ])('splits %s', (_, rows, pages) => {
    expect(split(rows)).toEqual(pages)
  })
})

describe('drawSpecSheet', () => {
  it('prints a page between the title and the notes of its place', () => {
    const pages = specPages(rowsFrom('s', 60))
    const sheets = pages.map((rows, index) =>
      drawSpecSheet(rows, { index, count: pages.length }, TEST_FRAME, specSheetTitle(index)),
    )
    for (const sheet of sheets) expect(legibilityFaults(sheet, LW.main)).toEqual([])
    const [first, last] = sheets.map((sheet) => textsOf(sheet).join(' '))
    expect(first).toContain('(лист спецификации 1 из 2)')
    expect(last).toContain('(ПРОДОЛЖЕНИЕ)')
    expect(last).toContain('Количества — как в смете')
    expect(last).toContain('2,5')
    const table = sheets[0]!.occupied.findLast(({ x0, x1 }) => x0 === FRAME.x0 && x1 === FRAME.x1)
    expect(table!.y1).toBeLessThanOrEqual(FRAME.y1 - STAMP.height - 5)
  })
})

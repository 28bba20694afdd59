// Lays the legend out in two tables side by side: signs on the left of each, names on the right.

import { sum } from '../../../room/lists.ts'
import { LW } from '../../base/inks.ts'
import type { Sheet } from '../../base/sheet.ts'
import { wrapText } from '../../base/text.ts'
import type { LegendRow } from './legend-rows.ts'

export const LEGEND_WIDTH = 96
const SIGNS_WIDTH = 18
const NAME_MARGIN = 1.2
/**
 * What wrapping may use: 96 − 18 − 2 × 1.2 = 75.6.
 */
const NAMES_WIDTH = LEGEND_WIDTH - SIGNS_WIDTH - 2 * NAME_MARGIN
const HEADER_HEIGHT = 6
/**
 * Distance of baselines in letter heights. Measuring and drawing both multiply it by the letter
 * height, so they must share it.
 */
const PITCH = 1.6
const SECTION_FILL = '#f2f2f2'

export interface LegendDensity {
  /** The least height of a symbol's row. */
  row: number
  /** Letter height. */
  h: number
  /** How much higher than its lines of text a row is at least. */
  pad: number
}

export interface MeasuredLegendRow {
  row: LegendRow
  height: number
  /** Of a symbol's name. */
  lines: readonly string[]
}

/**
 * Wraps the names once and keeps the lines, so the drawing needs the same letter height that was
 * given here.
 */
export function measureLegend(
  rows: readonly LegendRow[],
  { row: least, h, pad }: LegendDensity,
): MeasuredLegendRow[] {
  return rows.map((row) => {
    if ('section' in row) return { row, height: least - 0.5, lines: [] }

    const lines = wrapText(row.label, h, NAMES_WIDTH)
    // The tallest of three needs wins. With letters of 2.5, a pad of 1.5 and a least height of 7,
    // two lines take 2 × 1.6 × 2.5 + 1.5 = 9.5, but a symbol that asks for 16 makes the row 16.
    const height = Math.max(row.h ?? 0, least, lines.length * PITCH * h + pad)
    return { row, height, lines }
  })
}

/** Two tables of about the same height. A heading stays with its first symbol, and is said again. */
export function splitLegend(
  rows: readonly MeasuredLegendRow[],
): [MeasuredLegendRow[], MeasuredLegendRow[]] {
  const middle = sum(rows.map(({ height }) => height)) / 2
  let above = 0
  // The first row whose own middle lies below half the total height opens the right table. Heights
  // 6, 10, 10 have their half at 13 and middles at 3, 11 and 21, so the third row goes right.
  let split = rows.findIndex(({ height }) => {
    above += height
    return above - height / 2 > middle
  })
  // Nothing passes the half when there are no rows or just one: everything stays on the left.
  if (split === -1) split = rows.length
  const isSection = (index: number) => 'section' in (rows[index]?.row ?? {})
  // A heading that would end the left table moves over to its symbols.
  if (split > 0 && !isSection(split) && isSection(split - 1)) split--

  const left = rows.slice(0, split)
  const right = rows.slice(split)
  if (right.length === 0 || isSection(split)) return [left, right]

  const heading = left.findLast(({ row }) => 'section' in row)
  if (!heading || !('section' in heading.row)) return [left, right]
  // The standard in brackets at the end is left out, so «Водоснабжение и канализация (ГОСТ
  // 21.205)» goes on as «Водоснабжение и канализация — продолжение».
  const name = heading.row.section.replace(/\s*\([^()]*\)$/, '')
  // The repeated heading keeps its measured height, which makes the right table that much taller
  // than the split reckoned with.
  return [left, [{ ...heading, row: { section: `${name} — продолжение` } }, ...right]]
}

/**
 * Has to add up the same heights by which the drawing steps down.
 */
export function legendHeight(rows: readonly MeasuredLegendRow[]): number {
  return HEADER_HEIGHT + sum(rows.map(({ height }) => height))
}

export function drawLegendTable(
  sheet: Sheet,
  x: number,
  top: number,
  rows: readonly MeasuredLegendRow[],
  h: number,
): void {
  const namesX = x + SIGNS_WIDTH
  const free = { h, free: true }
  sheet.rect(x, top, LEGEND_WIDTH, HEADER_HEIGHT, { w: LW.main })
  sheet.line(namesX, top, namesX, top + HEADER_HEIGHT)
  sheet.text(x + SIGNS_WIDTH / 2, top + 4, 'Знак', { ...free, anchor: 'middle' })
  const namesMiddle = (namesX + x + LEGEND_WIDTH) / 2
  sheet.text(namesMiddle, top + 4, 'Наименование', { ...free, anchor: 'middle' })

  let y = top + HEADER_HEIGHT
  for (const { row, height, lines } of rows) {
    const cy = y + height / 2
    if ('section' in row) {
      sheet.rect(x, y, LEGEND_WIDTH, height, { w: LW.main, fill: SECTION_FILL })
      sheet.text(x + 1.4, cy + 1, row.section, free)
    } else {
      sheet.rect(x, y, LEGEND_WIDTH, height)
      sheet.line(namesX, y, namesX, y + height)
      row.draw(x + SIGNS_WIDTH / 2, cy)
      // Centres the block of lines on the row: two lines with letters of 2.5 are 4 apart, and
      // their baselines stand at −0.75 and +3.25 from the middle.
      const first = cy - ((lines.length - 1) * PITCH * h) / 2 + h / 2
      lines.forEach((line, i) => {
        sheet.text(namesX + NAME_MARGIN, first + i * PITCH * h, line, free)
      })
    }
    y += height
  }
  // The outline comes last, over the edges of the rows, because its height is known only after
  // stepping through them.
  sheet.rect(x, top, LEGEND_WIDTH, y - top, { w: LW.main })
  sheet.occupy({ x0: x, y0: top, x1: x + LEGEND_WIDTH, y1: y })
}

// How the specification is split into sheets. The last one keeps room for its notes, and no heading
// stands at the end of a sheet. Sheet millimetres.

import { sum } from '../../../room/lists.ts'
import { FRAME, STAMP } from '../../base/frames.ts'
import { wrapText } from '../../base/text.ts'
import type { SpecItem, SpecRow } from './rows.ts'

export const SPEC_COLUMNS = [
  { key: 'pos', title: 'Поз.', width: 15 },
  { key: 'name', title: 'Наименование и техническая характеристика', width: 172 },
  { key: 'type', title: 'Тип, марка', width: 62 },
  { key: 'unit', title: 'Ед. изм.', width: 18 },
  { key: 'qty', title: 'Кол.', width: 20 },
  { key: 'note', title: 'Примечание', width: 108 },
] as const
export type SpecColumn = (typeof SPEC_COLUMNS)[number]

export const SPEC_TEXT_H = 2.1
/** Distance of baselines. */
export const SPEC_PITCH = 1.6 * SPEC_TEXT_H
/** Both sides of a cell's text together. */
const CELL_MARGIN = 2.4

/** The table's top, and its header: titles above the columns' numbers. */
export const SPEC_TABLE = { top: FRAME.y0 + 16, titles: 11, numbers: 5 }

const LEAST_ROW = 6.2
const ROWS_HEIGHT =
  FRAME.y1 - STAMP.height - 5 - SPEC_TABLE.top - SPEC_TABLE.titles - SPEC_TABLE.numbers
const NOTES_HEIGHT = 26

/** The lines of a cell's text. */
export function specLines(text: string, { width }: Pick<SpecColumn, 'width'>): string[] {
  return wrapText(text, SPEC_TEXT_H, width - CELL_MARGIN)
}

export function rowHeight(row: SpecRow | Partial<SpecItem>): number {
  if ('section' in row) return LEAST_ROW

  const lines = SPEC_COLUMNS.map((column) =>
    column.key === 'name' || column.key === 'type' || column.key === 'note'
      ? specLines(row[column.key] ?? '', column).length
      : 1,
  )
  return Math.max(LEAST_ROW, Math.max(...lines) * SPEC_PITCH + 2.2)
}

interface MeasuredRow {
  row: SpecRow
  height: number
}

export function specPages(rows: readonly SpecRow[]): SpecRow[][] {
  const measured = rows.map((row) => ({ row, height: rowHeight(row) }))
  const pages: MeasuredRow[][] = []
  let page: MeasuredRow[] = []
  measured.forEach((entry, i) => {
    // A heading takes its first row along.
    const next = 'section' in entry.row ? (measured[i + 1]?.height ?? LEAST_ROW) : 0
    if (page.length > 0 && heightOf(page) + entry.height + next > ROWS_HEIGHT) {
      pages.push(page)
      page = []
    }
    page.push(entry)
  })
  return [...pages, ...lastPages(page)]
    .filter(({ length }) => length > 0)
    .map((entries) => entries.map(({ row }) => row))
}

/** The last page, or two where its notes would not fit below it. */
function lastPages(page: readonly MeasuredRow[]): MeasuredRow[][] {
  let end = page.length
  while (end > 1 && heightOf(page.slice(0, end)) > ROWS_HEIGHT - NOTES_HEIGHT) end--
  if (end === page.length) return [[...page]]

  const last = page[end - 1]
  if (last && 'section' in last.row) end--
  return [page.slice(0, end), page.slice(end)]
}

function heightOf(rows: readonly MeasuredRow[]): number {
  return sum(rows.map(({ height }) => height))
}

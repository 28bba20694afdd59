// Ruled tables: schedules, legends, lists of elements.

import { linesAround } from './cell-text.ts'
import { LW } from './inks.ts'
import type { Sheet } from './sheet.ts'
import { wrapText } from './text.ts'

export interface TableColumn {
  title: string
  width: number
  /** Of the body's texts; "start" by default. Heads are always centred. */
  align?: 'start' | 'middle' | 'end'
}

/** A text, or a function that draws a sign around the middle of its cell. */
export type TableCell = string | ((x: number, y: number) => void) | null | undefined

/** One cell a column; further ones are ignored. */
export type TableRow = readonly TableCell[]

export interface TableOptions {
  /** Letter height. */
  h?: number
  /** The least height of a row. */
  rowH?: number
  /** How much higher than its lines of text a row is at least. */
  pad?: number
  /** Stands over the table. */
  title?: string
  total?: TableRow
}

const CAPTION_HEIGHT = 7
/** Distance of texts from the lines beside them. */
const CELL_MARGIN = 1.2
/** Distance of baselines, in letter heights. */
export const TABLE_PITCH = 1.6

/** Draws a table whose top left corner is (x0, y0); returns the y of its bottom edge. */
export function drawTable(
  sheet: Sheet,
  x0: number,
  y0: number,
  columns: readonly TableColumn[],
  rows: readonly TableRow[],
  options: TableOptions = {},
): number {
  const { title, total } = options
  const width = columns.reduce((sum, column) => sum + column.width, 0)
  if (title) sheet.text(x0 + width / 2, y0 + 3.6, title, { h: 3, anchor: 'middle' })
  const top = title ? y0 + CAPTION_HEIGHT : y0

  const heads = columns.map((column): TableColumn => ({ ...column, align: 'middle' }))
  let y = drawRow(sheet, x0, top, heads, titlesOf(columns), LW.main, options)
  for (const row of total ? [...rows, total] : rows) {
    y = drawRow(sheet, x0, y, columns, row, LW.thin, options)
  }

  sheet.rect(x0, top, width, y - top, { w: LW.main })
  let x = x0
  for (const column of columns.slice(0, -1)) {
    x += column.width
    sheet.line(x, top, x, y)
  }
  sheet.occupy({ x0, y0, x1: x0 + width, y1: y })
  return y
}

/** The height that `drawTable` will take. */
export function tableHeight(
  columns: readonly TableColumn[],
  rows: readonly TableRow[],
  options: TableOptions = {},
): number {
  const { title, total } = options
  const all = [titlesOf(columns), ...rows, ...(total ? [total] : [])]
  return all.reduce(
    (height, cells) => height + rowHeight(rowLines(columns, cells, options), options),
    title ? CAPTION_HEIGHT : 0,
  )
}

function titlesOf(columns: readonly TableColumn[]): TableRow {
  return columns.map(({ title }) => title)
}

/** The lines of each cell; none where a sign or nothing stands. */
function rowLines(
  columns: readonly TableColumn[],
  cells: TableRow,
  { h = 2.2 }: TableOptions,
): string[][] {
  return columns.map(({ width }, i) => {
    const cell = cells[i]
    return typeof cell === 'string' ? wrapText(cell, h, width - 2 * CELL_MARGIN) : []
  })
}

function rowHeight(
  lines: readonly string[][],
  { h = 2.2, rowH = 6, pad = 2.4 }: TableOptions,
): number {
  const lineCount = Math.max(1, ...lines.map(({ length }) => length))
  return Math.max(rowH, lineCount * TABLE_PITCH * h + pad)
}

function drawRow(
  sheet: Sheet,
  x0: number,
  top: number,
  columns: readonly TableColumn[],
  cells: TableRow,
  underline: number,
  options: TableOptions,
): number {
  const { h = 2.2 } = options
  const texts = rowLines(columns, cells, options)
  const height = rowHeight(texts, options)
  const cy = top + height / 2

  let left = x0
  columns.forEach(({ width, align = 'start' }, i) => {
    const cell = cells[i]
    if (typeof cell === 'function') cell(left + width / 2, cy)

    const x = left + { start: CELL_MARGIN, middle: width / 2, end: width - CELL_MARGIN }[align]
    linesAround(sheet, x, cy, texts[i]!, TABLE_PITCH * h, { h, anchor: align })
    left += width
  })
  sheet.line(x0, top + height, left, top + height, { w: underline })
  return top + height
}

// A sheet of the specification: one page of its table, with notes below it.

import { formatNumberRu } from '../../../language/words.ts'
import { A3, drawFrame, FRAME, type SheetFrame, STAMP } from '../../base/frames.ts'
import { INK, LW } from '../../base/inks.ts'
import { drawNotes, drawTitle, type SheetNote } from '../../base/notes.ts'
import { Sheet } from '../../base/sheet.ts'
import {
  rowHeight,
  SPEC_COLUMNS,
  SPEC_PITCH,
  SPEC_TABLE,
  SPEC_TEXT_H,
  type SpecColumn,
  specLines,
} from './pages.ts'
import type { NumberedItem, SpecRow } from './rows.ts'

export interface SpecPagePlace {
  /** From 0. */
  index: number
  /** All pages. */
  count: number
}

const LEFT = FRAME.x0
const WIDTH = FRAME.x1 - FRAME.x0
const NUMBERS_TOP = SPEC_TABLE.top + SPEC_TABLE.titles
const ROWS_TOP = NUMBERS_TOP + SPEC_TABLE.numbers

interface PlacedColumn {
  column: SpecColumn
  x: number
  middle: number
}

const PLACED_COLUMNS: readonly PlacedColumn[] = SPEC_COLUMNS.map((column, i) => {
  const x = SPEC_COLUMNS.slice(0, i).reduce((sum, { width }) => sum + width, LEFT)
  return { column, x, middle: x + column.width / 2 }
})

export function specSheetTitle(index: number): string {
  const title = 'Спецификация оборудования, изделий и материалов'
  return index === 0 ? title : `${title} (продолжение)`
}

export function drawSpecSheet(
  rows: readonly SpecRow[],
  page: SpecPagePlace,
  frame: SheetFrame,
  title: string,
): Sheet {
  const sheet = new Sheet(A3.width, A3.height)
  drawFrame(sheet, { ...frame, title, scale: '—' })
  drawTitle(sheet, FRAME.x0 + 6, FRAME.y0 + 10, title)
  drawHeader(sheet)

  let y = ROWS_TOP
  for (const row of rows) {
    const height = rowHeight(row)
    if ('section' in row) drawSection(sheet, y + height / 2, row.section)
    else drawItem(sheet, y + height / 2, row)
    y += height
    sheet.line(LEFT, y, LEFT + WIDTH, y)
  }

  sheet.rect(LEFT, SPEC_TABLE.top, WIDTH, y - SPEC_TABLE.top, { w: LW.thick })
  for (const { x } of PLACED_COLUMNS.slice(1)) {
    sheet.line(x, SPEC_TABLE.top, x, y, { w: LW.main })
  }
  sheet.occupy({ x0: LEFT, y0: SPEC_TABLE.top, x1: LEFT + WIDTH, y1: y })
  const notesWidth = FRAME.x1 - STAMP.width - 12 - FRAME.x0
  drawNotes(sheet, FRAME.x0 + 6, y + 5, notesWidth, specNotes(page), { h: 2 })
  return sheet
}

function drawHeader(sheet: Sheet): void {
  const { top, titles, numbers } = SPEC_TABLE
  sheet.rect(LEFT, top, WIDTH, titles + numbers, { w: LW.thick })
  sheet.line(LEFT, NUMBERS_TOP, LEFT + WIDTH, NUMBERS_TOP, { w: LW.main })
  PLACED_COLUMNS.forEach(({ column, middle }, i) => {
    const heading = { h: SPEC_TEXT_H, anchor: 'middle', free: true } as const
    drawLines(sheet, middle, top + titles / 2, specLines(column.title, column), heading)
    const number = { h: 1.9, anchor: 'middle', color: INK.gray, free: true } as const
    sheet.text(middle, NUMBERS_TOP + 3.6, String(i + 1), number)
  })
}

/** Around the height `cy`. */
function drawLines(
  sheet: Sheet,
  x: number,
  cy: number,
  lines: readonly string[],
  style: { h: number; anchor: 'start' | 'middle'; free: true },
): void {
  const first = cy - ((lines.length - 1) * SPEC_PITCH) / 2 + SPEC_TEXT_H / 2
  lines.forEach((line, i) => {
    sheet.text(x, first + i * SPEC_PITCH, line, style)
  })
}

function drawSection(sheet: Sheet, cy: number, title: string): void {
  const names = PLACED_COLUMNS.find(({ column }) => column.key === 'name')!
  sheet.text(names.middle, cy + 1, title, { h: 2.3, anchor: 'middle', free: true })
}

const CENTRED: readonly SpecColumn['key'][] = ['pos', 'unit', 'qty']

function drawItem(sheet: Sheet, cy: number, item: NumberedItem): void {
  const texts = { ...item, qty: formatNumberRu(item.qty) }
  for (const { column, x, middle } of PLACED_COLUMNS) {
    const lines = specLines(texts[column.key], column)
    const isCentred = CENTRED.includes(column.key)
    drawLines(sheet, isCentred ? middle : x + 1.2, cy, lines, {
      h: SPEC_TEXT_H,
      anchor: isCentred ? 'middle' : 'start',
      free: true,
    })
  }
}

function specNotes({ index, count }: SpecPagePlace): SheetNote[] {
  const texts =
    index === count - 1
      ? [
          'Количества — как в смете («Собрать черновик»): кабель, трубы, гофра и фитинги — с запасом по нормам сметы.',
          'Аппараты, кабель и изделия — любого производителя с теми же характеристиками.',
          'Светильники, сантехнические приборы, смесители, роутер, точки Wi-Fi и камеры — поставка заказчика.',
        ]
      : [`Продолжение — на следующем листе (лист спецификации ${index + 1} из ${count}).`]
  const disclaimer = 'Черновик для мастеров — проверьте перед монтажом.'
  return [...texts.map((text) => ({ text })), { text: disclaimer, color: INK.note }]
}

// The drawing frame of an A3 sheet with its title block in the bottom right corner: a short one for
// most sheets, a full one of the drawing standard for the sheet that opens the set.
// The block takes its place on the sheet; its texts take none of their own.

import { fitCell, fitWrapped, lineHeightToFit, linesAround, shrink } from './cell-text.ts'
import { INK, LW, PAPER } from './inks.ts'
import type { Sheet } from './sheet.ts'
import { textWidth, wrapText } from './text.ts'

export const A3 = { width: 420, height: 297 }

/** 20 mm are left for binding. */
export const FRAME = { x0: 20, y0: 5, x1: 415, y1: 292 }

/** Sizes of the short and the full title block. */
export const STAMP = { width: 185, height: 15 }
export const STAMP3 = { width: 185, height: 55 }

/** Where crews find the service that draws these sheets: printed up the left margin of each. */
export const SERVICE_SITE = 'tevlan.example'

/** What a title block prints. */
export interface FrameInfo {
  /** The flat: the project's address, or its name. */
  object: string
  brigade: string
  /** The date of the set, as it is printed. */
  date: string
  title: string
  /** "1:50", or "—" for a sheet without a scale. */
  scale: string
  sheetNo: number
  sheets: number
}

/** What the title blocks of a whole set say alike, with the sheet's place in it. */
export type SheetFrame = Omit<FrameInfo, 'title' | 'scale'>

/** What the full title block prints besides. */
export interface FullFrameInfo extends FrameInfo {
  /** Designation of the set. */
  designation: string
  projectName: string
  /** Label of the repair class. */
  segment: string
}

export interface StampCorner {
  stampX: number
  stampY: number
}

const GRAY_CAPTION = { h: 1.8, color: INK.gray, free: true } as const

/**
 *   230     252                302                     372   387   400   415
 *    ├───────┼──────────────────┼───────────────────────┼─────┼─────┼─────┤ 277
 *    │Объект │                  │                       │Масшт│Лист │Листо│ 282
 *    │Бригада│                  │         title         ├─────┼─────┼─────┤
 *    │Состав…│                  │                       │ 1:50│  3  │ 12  │ 292
 */
export function drawFrame(sheet: Sheet, info: FrameInfo): StampCorner {
  const corner = drawBorders(sheet, STAMP)
  const { stampX: x, stampY: y } = corner
  const thick = { w: LW.thick }

  for (const column of [252, 302, 372, 387, 400]) sheet.line(column, y, column, FRAME.y1, thick)
  for (const row of [y + 5, y + 10]) sheet.line(x, row, 302, row)
  for (const [from, to] of HEAD_CELLS) sheet.line(from, y + 5, to, y + 5)

  const rows = [
    ['Объект', info.object],
    ['Бригада', info.brigade],
    ['Составлено', `в Tevlan, ${info.date}`],
  ] as const
  rows.forEach(([label], i) => {
    stampRowText(sheet, x, 252, y + 5 * i, label, INK.gray)
  })
  rows.forEach(([, value], i) => {
    stampRowText(sheet, 252, 302, y + 5 * i, value, INK.black)
  })
  stampTitle(sheet, info.title)

  const heads = [
    ['Масштаб', info.scale],
    ['Лист', String(info.sheetNo)],
    ['Листов', String(info.sheets)],
  ] as const
  heads.forEach(([caption, value], i) => {
    const [from, to] = HEAD_CELLS[i]!
    const middle = (from + to) / 2
    sheet.text(middle, y + 3.5, caption, { ...GRAY_CAPTION, anchor: 'middle' })
    sheet.text(middle, y + 11.6, value, { h: 3, anchor: 'middle', free: true })
  })
  sideText(sheet)
  return corner
}

const HEAD_CELLS = [
  [372, 387],
  [387, 400],
  [400, 415],
] as const

/** The frame, and the empty title block on white. */
function drawBorders(sheet: Sheet, { width, height }: typeof STAMP): StampCorner {
  const thick = { w: LW.thick }
  const stampX = FRAME.x1 - width
  const stampY = FRAME.y1 - height
  sheet.rect(FRAME.x0, FRAME.y0, FRAME.x1 - FRAME.x0, FRAME.y1 - FRAME.y0, thick)
  sheet.rect(stampX, stampY, width, height, { ...thick, fill: PAPER })
  sheet.occupy({ x0: stampX, y0: stampY, x1: FRAME.x1, y1: FRAME.y1 })
  return { stampX, stampY }
}

const ROW_TEXT_H = 1.8
const LEAST_ROW_TEXT_H = 1.2
const ROW_H = 5

/** A long address gets smaller letters, and two lines when even the smallest run over. */
function stampRowText(
  sheet: Sheet,
  x0: number,
  x1: number,
  top: number,
  text: string,
  color: string,
): void {
  const x = x0 + 1.2
  const maxWidth = x1 - x0 - 2.4
  const h = lineHeightToFit(text, ROW_TEXT_H, LEAST_ROW_TEXT_H, maxWidth)
  if (textWidth(text, h) <= maxWidth) sheet.text(x, top + 3.4, text, { h, color, free: true })
  else fitWrapped(sheet, x, top + ROW_H / 2, maxWidth, ROW_H, text, { h: ROW_TEXT_H, color })
}

function stampTitle(sheet: Sheet, title: string): void {
  const linesAt = (h: number) => wrapText(title, h, 66)
  const h = shrink(3, 0.25, 2, (height) => linesAt(height).length > 2)
  linesAround(sheet, 337, 284.5, linesAt(h), 1.55 * h, { h, anchor: 'middle' })
}

function sideText(sheet: Sheet): void {
  const text = `${SERVICE_SITE} — технический план бригады`
  sheet.text(12, 289, text, { h: 2, rotate: -90, color: INK.gray, free: true })
}

/**
 *   230          295                          365   380   395   415
 *    │   │ │ │ │ │ │          designation                        │ 237
 *    │   │ │ │ │ │ ├──────────────────────────────────────────── ┤ 252
 *    ├Изм.┼ … ┼Дата┤          projectName                        │
 *    │Разраб.│brig.│──────────────────────────┬─────┬─────┬──────┤ 262
 *    │Проверил     │          object          │Стад.│Лист │Листов│
 *    │Электрик     ├──────────────────────────┼─────┴─────┴──────┤ 277
 *    │             │          title           │     brigade      │ 292
 */
export function drawFrame3(sheet: Sheet, info: FullFrameInfo): StampCorner {
  const corner = drawBorders(sheet, STAMP3)
  drawRevisionGrid(sheet)
  drawSignatures(sheet, info)
  drawMainGrid(sheet)
  for (const [text, x, cy, maxWidth, cellHeight, h, color] of mainCells(info)) {
    fitCell(sheet, x, cy, maxWidth, cellHeight, text, { h, color, anchor: 'middle' })
  }
  sideText(sheet)
  return corner
}

const REVISION_HEADS = [
  ['Изм.', 230, 240],
  ['Кол.уч.', 240, 250],
  ['Лист', 250, 260],
  ['№ док.', 260, 270],
  ['Подп.', 270, 285],
  ['Дата', 285, 295],
] as const

function drawRevisionGrid(sheet: Sheet): void {
  for (let y = 242; y <= 287; y += 5) {
    sheet.line(230, y, 295, y, { w: y === 257 || y === 262 ? LW.thick : LW.thin })
  }
  for (const [x, bottom] of [
    [240, 262],
    [260, 262],
    [250, 292],
    [270, 292],
    [285, 292],
    [295, 292],
  ] as const) {
    sheet.line(x, 237, x, bottom, { w: LW.thick })
  }
  for (const [head, from, to] of REVISION_HEADS) {
    const middle = (from + to) / 2
    fitCell(sheet, middle, 259.5, to - from - 1, 4, head, { h: 1.8, anchor: 'middle' })
  }
}

function drawSignatures(sheet: Sheet, { brigade, date }: FullFrameInfo): void {
  const rows = [
    ['Разраб.', brigade, date],
    ['Проверил', '', ''],
    ['Электрик', '', ''],
  ] as const
  rows.forEach(([role, name, signed], i) => {
    const cy = 264.5 + 5 * i
    fitCell(sheet, 231, cy, 18, 4.6, role, { h: 1.8, color: INK.gray })
    if (name) fitCell(sheet, 251, cy, 18, 4.6, name, { h: 1.8 })
    if (signed) fitCell(sheet, 285.6, cy, 8.8, 4.6, signed, { h: 1.6 })
  })
}

function drawMainGrid(sheet: Sheet): void {
  const thick = { w: LW.thick }
  for (const y of [252, 262, 277]) sheet.line(295, y, 415, y, thick)
  sheet.line(365, 262, 365, 292, thick)
  for (const x of [380, 395]) sheet.line(x, 262, x, 277, thick)
  sheet.line(365, 267, 415, 267)
}

/** Text, middle of its cell (x, y), width, cell height, letter height, ink. */
type MainCell = readonly [string, number, number, number, number, number, string]

function mainCells(info: FullFrameInfo): readonly MainCell[] {
  const { black, gray } = INK
  return [
    [info.designation, 355, 244.5, 114, 13, 3.5, black],
    [info.projectName, 355, 257, 114, 9, 2.5, black],
    [info.object, 330, 267.2, 66, 6, 2.5, black],
    [`класс ремонта «${info.segment}»`, 330, 273.2, 66, 5, 2, gray],
    ['Стадия', 372.5, 264.5, 14, 4, 1.8, gray],
    ['черн.', 372.5, 272, 13, 8, 2.2, black],
    ['Лист', 387.5, 264.5, 14, 4, 1.8, gray],
    [String(info.sheetNo), 387.5, 272, 13, 8, 3, black],
    ['Листов', 405, 264.5, 19, 4, 1.8, gray],
    [String(info.sheets), 405, 272, 18, 8, 3, black],
    [info.title, 330, 284.5, 66, 13, 3.5, black],
    [info.brigade, 390, 282.8, 48, 7, 2.5, black],
    ['составлено в Tevlan', 390, 288.4, 48, 4, 1.8, gray],
  ]
}

// Cells that schemes share: the headings down their left side, and below the scheme a table in which each
// of its lines has a column.

import { lineHeightToFit } from '../base/cell-text.ts'
import { INK, LW } from '../base/inks.ts'
import type { Sheet } from '../base/sheet.ts'
import { wrapText } from '../base/text.ts'

const HEADING_H = 2
const HEADING_PITCH = 3.2
/** Left free on both sides of a heading together. */
const HEADING_MARGIN = 3

/** A ruled cell by its top left corner, with a text in its middle. */
export function headingCell(
  sheet: Sheet,
  x: number,
  y: number,
  width: number,
  height: number,
  text: string,
): void {
  sheet.rect(x, y, width, height, { w: LW.main })
  const lines = wrapText(text, HEADING_H, width - HEADING_MARGIN)
  const first = y + height / 2 - ((lines.length - 1) * HEADING_PITCH) / 2 + HEADING_H / 2
  lines.forEach((line, i) => {
    const baseline = first + i * HEADING_PITCH
    sheet.text(x + width / 2, baseline, line, { h: HEADING_H, anchor: 'middle', free: true })
  })
}

export interface ColumnCell {
  sheet: Sheet
  /** The middle of the column and of the row. */
  x: number
  y: number
  /** Of the column. */
  width: number
  /** Of the row. */
  bottom: number
}

export interface CellTextStyle {
  /** Letter height; in a narrow column the letters get smaller. */
  h?: number
  /** From the middle of the row down to the baseline. */
  down?: number
  color?: string
}

/** No letters in a column get smaller. */
export const LEAST_TEXT_H = 1.2

/** One line in the middle of the column. */
export function cellText(
  { sheet, x, y, width }: ColumnCell,
  text: string,
  { h = 2.2, down = 1, color }: CellTextStyle = {},
): void {
  const fitting = lineHeightToFit(text, h, LEAST_TEXT_H, width - 0.6)
  sheet.text(x, y + down, text, { h: fitting, anchor: 'middle', color, free: true })
}

/** Distance of the baselines of lines that read upward, in letter heights. */
export const UPRIGHT_PITCH = 1.45
/** From the bottom of their cell. */
const UPRIGHT_MARGIN = 1.5

/** Lines side by side around `x` that read upward from the bottom of their cell. */
export function uprightLines(
  sheet: Sheet,
  x: number,
  bottom: number,
  lines: readonly string[],
  h: number,
  colorOf: (index: number) => string = () => INK.black,
): void {
  const pitch = UPRIGHT_PITCH * h
  const first = x - ((lines.length - 1) * pitch) / 2 + h / 2
  lines.forEach((line, i) => {
    const style = { h, rotate: -90, color: colorOf(i), free: true }
    sheet.text(first + i * pitch, bottom - UPRIGHT_MARGIN, line, style)
  })
}

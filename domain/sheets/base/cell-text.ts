// Texts in cells of a fixed size: smaller letters first, then several lines.

import type { Sheet } from './sheet.ts'
import { textWidth, wrapText } from './text.ts'

/** Letters no smaller than this are kept on one line; wrapped ones go down a little further. */
const LEAST_LINE_H = 1.3
const LEAST_WRAPPED_H = 1.2

const STEP = 0.1

/** Distance of baselines, in letter heights. */
const PITCH = 1.5

export interface CellTextOptions {
  /** Letter height to begin with. */
  h: number
  anchor?: 'start' | 'middle' | 'end'
  color?: string
}

/** Writes the text at `x`, its lines centred on `cy`; what fits nowhere runs over. */
export function fitCell(
  sheet: Sheet,
  x: number,
  cy: number,
  maxWidth: number,
  cellHeight: number,
  text: string,
  options: CellTextOptions,
): void {
  const h = lineHeightToFit(text, options.h, LEAST_LINE_H, maxWidth)
  if (textWidth(text, h) <= maxWidth) linesAround(sheet, x, cy, [text], 0, { ...options, h })
  else fitWrapped(sheet, x, cy, maxWidth, cellHeight, text, options)
}

/** `fitCell` for a text that is known not to fit one line. */
export function fitWrapped(
  sheet: Sheet,
  x: number,
  cy: number,
  maxWidth: number,
  cellHeight: number,
  text: string,
  options: CellTextOptions,
): void {
  const twoLinesH = Math.max(LEAST_LINE_H, (cellHeight - 1) / 2.6)
  const h = shrink(
    Math.min(options.h, twoLinesH),
    STEP,
    LEAST_WRAPPED_H,
    (h) => wrapText(text, h, maxWidth).length > 2,
  )
  linesAround(sheet, x, cy, wrapText(text, h, maxWidth), PITCH * h, { ...options, h })
}

/** The letter height, from `h` down to about `least`, at which the text fits one line; else the least. */
export function lineHeightToFit(text: string, h: number, least: number, maxWidth: number): number {
  return shrink(h, STEP, least, (height) => textWidth(text, height) > maxWidth)
}

/** `h` lowered step by step while it is too large; a step is taken only from above `least`. */
export function shrink(
  h: number,
  step: number,
  least: number,
  isTooLarge: (h: number) => boolean,
): number {
  let height = h
  // Steps of 0.1 don't add up exactly: 1.8 less six of them is a little over 1.2.
  while (height > least + 1e-6 && isTooLarge(height)) height -= step
  return height
}

/** Writes lines whose baselines are `pitch` apart around the height `cy`; they take no place. */
export function linesAround(
  sheet: Sheet,
  x: number,
  cy: number,
  lines: readonly string[],
  pitch: number,
  options: CellTextOptions,
): void {
  const first = cy - ((lines.length - 1) * pitch) / 2 + options.h / 2
  lines.forEach((line, i) => {
    sheet.text(x, first + i * pitch, line, { ...options, free: true })
  })
}

// The level mark of building drawings: a triangle standing on the measured height, and a shelf with
// the level in metres.
//
//     +2,700
//    ┌───────
//    ▽
//   ─────────

import type { SheetBox } from './boxes.ts'
import { INK } from './inks.ts'
import type { Sheet } from './sheet.ts'
import { textWidth } from './text.ts'

export interface LevelMarkOptions {
  /** Letter height. */
  h?: number
  /** Shelf and text run to the left. */
  toLeft?: boolean
  /** For a level that rests on assumed sizes. */
  parens?: boolean
  /** Height of the shelf over the marked point. */
  stem?: number
  /** Stands in grey over the level. */
  note?: string
}

const TRIANGLE = 1.1

/** Marks the level in millimetres at (x, y); returns the place that the mark takes. */
export function levelMark(
  sheet: Sheet,
  x: number,
  y: number,
  level: number,
  { h = 2, toLeft = false, parens = false, stem = 3.2, note }: LevelMarkOptions = {},
): SheetBox {
  const text = parens ? `(${levelText(level)})` : levelText(level)
  const side = toLeft ? -1 : 1
  const shelfY = y - stem
  const shelfEnd = x + side * (textWidth(text, h) + 0.8)
  const triangle = [
    [x, y],
    [x - TRIANGLE, y - TRIANGLE],
    [x + TRIANGLE, y - TRIANGLE],
  ] as const
  sheet.polyline(triangle, { close: true })
  sheet.line(x, y - TRIANGLE, x, shelfY)
  sheet.line(x, shelfY, shelfEnd, shelfY)

  const textX = x + 0.4 * side
  const baseline = shelfY - 0.6
  const anchor = toLeft ? 'end' : 'start'
  sheet.text(textX, baseline, text, { h, anchor })
  const noteBaseline = baseline - h - 1.2
  if (note) sheet.text(textX, noteBaseline, note, { h: 0.85 * h, anchor, color: INK.gray })

  const box = {
    x0: Math.min(x - TRIANGLE, shelfEnd),
    y0: (note ? noteBaseline : baseline) - h,
    x1: Math.max(x + TRIANGLE, shelfEnd),
    y1: y,
  }
  sheet.occupy(box)
  return box
}

/** A level in metres: ±0,000, +2,700, −0,150. */
export function levelText(level: number): string {
  const mm = Math.round(level)
  if (mm === 0) return '±0,000'

  const metres = (Math.abs(mm) / 1000).toFixed(3).replace('.', ',')
  return (mm > 0 ? '+' : '−') + metres
}

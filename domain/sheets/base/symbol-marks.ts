// The strokes of symbols, as rows of a table: coordinates count from the symbol's own point.
//
//   const LAMP = [circle(0, 0, 1.4, FILLED), line(-1, -1, 1, 1, THIN), line(-1, 1, 1, -1, THIN)]
//   drawMarks(sheet, x, y, LAMP, INK.black)

import type { SheetPoint } from './boxes.ts'
import { LW, PAPER } from './inks.ts'
import type { Sheet, StrokeOptions } from './sheet.ts'
import { svgNumber } from './svg-number.ts'

/** Draws one stroke of a symbol that stands at (x, y). */
export type Mark = (sheet: Sheet, x: number, y: number, color: string) => void

/** The main weight and no fill by default. */
interface MarkStyle extends StrokeOptions {
  /** Filled with the symbol's own colour. */
  inked?: boolean
}

export const THIN: MarkStyle = { w: LW.thin }
export const HAIR: MarkStyle = { w: LW.hair }
export const WHITE: MarkStyle = { fill: PAPER }

export function drawMarks(
  sheet: Sheet,
  x: number,
  y: number,
  marks: readonly Mark[],
  color: string,
): void {
  for (const mark of marks) mark(sheet, x, y, color)
}

function strokeOf(color: string, { inked, ...style }: MarkStyle): StrokeOptions {
  return { color, w: LW.main, ...style, ...(inked && { fill: color }) }
}

export function line(x1: number, y1: number, x2: number, y2: number, style: MarkStyle = {}): Mark {
  return (sheet, x, y, color) => {
    sheet.line(x + x1, y + y1, x + x2, y + y2, strokeOf(color, style))
  }
}

export function polyline(points: readonly SheetPoint[], style: MarkStyle = {}): Mark {
  return (sheet, x, y, color) => {
    const placed = points.map(([dx, dy]): SheetPoint => [x + dx, y + dy])
    sheet.polyline(placed, strokeOf(color, style))
  }
}

/** A closed outline on white. */
export function shape(points: readonly SheetPoint[], style: MarkStyle = {}): Mark {
  return polyline(points, { ...WHITE, ...style, close: true })
}

/** A rectangle by its top left corner. */
export function box(
  left: number,
  top: number,
  width: number,
  height: number,
  style: MarkStyle = {},
): Mark {
  return (sheet, x, y, color) => {
    sheet.rect(x + left, y + top, width, height, strokeOf(color, style))
  }
}

export function circle(cx: number, cy: number, r: number, style: MarkStyle = {}): Mark {
  return (sheet, x, y, color) => sheet.circle(x + cx, y + cy, r, strokeOf(color, style))
}

/** A filled circle without an outline. */
export function dot(cx: number, cy: number, r: number): Mark {
  return circle(cx, cy, r, { inked: true, w: 0 })
}

/** Letters centred on `cx`, their baseline at `cy`; they take no place. */
export function letters(cx: number, cy: number, text: string, h: number): Mark {
  return (sheet, x, y, color) => {
    sheet.text(x + cx, y + cy, text, { h, color, anchor: 'middle', free: true })
  }
}

/** A path whose points come from `at`: (at) => `M${at(0, 0)}L${at(2, 1)}`. */
export function path(
  data: (at: (dx: number, dy: number) => string) => string,
  style: MarkStyle = {},
): Mark {
  return (sheet, x, y, color) => {
    sheet.path(
      data((dx, dy) => `${svgNumber(x + dx)},${svgNumber(y + dy)}`),
      strokeOf(color, style),
    )
  }
}

// A fitting of the water cabinet in its own directions, so that one drawing serves upright and level
// pipes: `u` runs across the pipe to the side where handles and dials point, `v` along it with the water.
//
//      │ ○───► u
//      ▼
//      v

import type { CabinetPart } from '../../../design/cabinet/layout.ts'
import type { SheetPoint } from '../boxes.ts'
import { LW, PAPER } from '../inks.ts'
import type { StrokeOptions } from '../sheet.ts'
import { type FrontContext, OUTLINE } from './front-pen.ts'

export interface PartFrame {
  at: (u: number, v: number) => SheetPoint
  /** White with the outline of a fitting unless the style says otherwise, as are the next two. */
  rect: (ua: number, va: number, ub: number, vb: number, style?: StrokeOptions) => void
  circle: (u: number, v: number, r: number, style?: StrokeOptions) => void
  shape: (points: readonly SheetPoint[], style?: StrokeOptions) => void
  /** As fine as a hair unless the style says otherwise. */
  line: (ua: number, va: number, ub: number, vb: number, style?: StrokeOptions) => void
  /** Upright in its middle, `h` high as far as that is legible. */
  letter: (u: number, v: number, text: string, h: number) => void
}

const LEAST_LETTER = 1.1
const LARGEST_LETTER = 2

export function partFrame(
  { sheet, k, X, Y }: FrontContext,
  { x, y, axis, side }: Pick<CabinetPart, 'x' | 'y' | 'axis' | 'side'>,
): PartFrame {
  const at = (u: number, v: number): SheetPoint =>
    axis === 'h' ? [X(x + v), Y(y + side * u)] : [X(x + side * u), Y(y - v)]
  const outlined = { fill: PAPER, w: OUTLINE }
  const shape: PartFrame['shape'] = (points, style) => {
    sheet.polyline(
      points.map(([u, v]) => at(u, v)),
      { ...outlined, ...style, close: true },
    )
  }
  return {
    at,
    shape,
    rect: (ua, va, ub, vb, style) => {
      shape(
        [
          [ua, va],
          [ub, va],
          [ub, vb],
          [ua, vb],
        ],
        style,
      )
    },
    circle: (u, v, r, style) => sheet.circle(...at(u, v), r * k, { ...outlined, ...style }),
    line: (ua, va, ub, vb, style) => {
      sheet.line(...at(ua, va), ...at(ub, vb), { w: LW.hair, ...style })
    },
    letter: (u, v, text, h) => {
      const [x, y] = at(u, v)
      const fitting = Math.min(LARGEST_LETTER, h * k)
      const height = Math.max(LEAST_LETTER, fitting)
      sheet.text(x, y + fitting / 2, text, { h: height, anchor: 'middle', free: true })
    },
  }
}

/** The body of a valve, `b` to each side of the pipe, with its threaded ends. */
export function drawBody({ rect, line }: PartFrame, b: number, len: number): void {
  const thread = Math.min(10, 0.18 * len)
  rect(-b, -len / 2, b, len / 2)
  line(-b, -len / 2 + thread, b, -len / 2 + thread)
  line(-b, len / 2 - thread, b, len / 2 - thread)
}

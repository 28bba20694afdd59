// Symbols of schemes, each drawn on the line that it belongs to: protective devices hang on a vertical
// circuit line, armature sits on a horizontal pipe. A scheme with a vertical pipe turns the symbol in a
// group. Symbols take no place on the sheet: schemes reserve what they need.

import { INK } from './inks.ts'
import type { Sheet } from './sheet.ts'
import {
  box,
  circle,
  dot,
  drawMarks,
  HAIR,
  letters,
  line,
  type Mark,
  path,
  polyline,
  shape,
  THIN,
  WHITE,
} from './symbol-marks.ts'

/** A cross of 1.6 mm whose middle stands `dy` from the symbol's point. */
function contactCross(dy: number): Mark[] {
  return [line(-0.8, dy - 0.8, 0.8, dy + 0.8), line(-0.8, dy + 0.8, 0.8, dy - 0.8)]
}

/** A circuit breaker on the line from (x, y1) down to (x, y2). */
export function breakerSymbol(
  sheet: Sheet,
  x: number,
  y1: number,
  y2: number,
  color: string = INK.black,
): void {
  const middle = (y1 + y2) / 2
  const half = (y2 - y1) / 2
  const marks = [
    line(0, -half, 0, -2.2),
    line(0, 2.4, 0, half),
    line(0, 2.4, -2.2, -1.8),
    ...contactCross(-2.2),
  ]
  drawMarks(sheet, x, middle, marks, color)
}

/** The contact of a residual-current device stands this far down its line. */
const RCD_CONTACT = 0.38

/** A residual-current device on the line from (x, y1) down to (x, y2). */
export function rcdSymbol(sheet: Sheet, x: number, y1: number, y2: number): void {
  const contact = y1 + RCD_CONTACT * (y2 - y1)
  const dashed = { ...THIN, dash: '0.8 0.6' }
  const marks = [
    line(0, y1 - contact, 0, -2.2),
    line(0, 2.4, -2.2, -1.8),
    line(-0.9, -2.2, 0.9, -2.2),
    line(0, 2.4, 0, y2 - contact),
    path((at) => `M${at(-2.6, 6)} a2.6,1.4 0 1,0 5.2,0 a2.6,1.4 0 1,0 -5.2,0`),
    line(-2.6, 6, -3.6, 6, THIN),
    line(-3.6, 6, -3.6, 0, dashed),
    line(-3.6, 0, -1.2, 0, dashed),
  ]
  drawMarks(sheet, x, contact, marks, INK.black)
}

/** A residual-current device that is a circuit breaker too. */
export function rcboSymbol(sheet: Sheet, x: number, y1: number, y2: number): void {
  rcdSymbol(sheet, x, y1, y2)
  drawMarks(sheet, x, y1 + RCD_CONTACT * (y2 - y1), contactCross(-2.6), INK.black)
}

const RELAY = [line(0, 0, 0, 4), box(-3.5, 4, 7, 7, WHITE), letters(0, 9, 'U', 2.6)]

/** A voltage relay that hangs below (x, y); returns the y of its bottom. */
export function relaySymbol(sheet: Sheet, x: number, y: number): number {
  drawMarks(sheet, x, y, RELAY, INK.black)
  return y + 11
}

const SPD = [
  box(-1.6, -3, 3.2, 6, WHITE),
  line(-1.6, 2, 1.6, -2, THIN),
  line(0, 3, 0, 5),
  line(-1.8, 5, 1.8, 5),
  line(-1.1, 5.8, 1.1, 5.8),
  line(-0.4, 6.6, 0.4, 6.6),
]

/** A surge protection device centred on (x, y), with its earth below. */
export function spdSymbol(sheet: Sheet, x: number, y: number): void {
  drawMarks(sheet, x, y, SPD, INK.black)
}

export type ArmatureKind =
  | 'ball_valve'
  | 'check_valve'
  | 'coarse_filter'
  | 'fine_filter'
  | 'water_meter'
  | 'pressure_reducer'
  | 'pressure_gauge'
  | 'cartridge_filter'
  | 'hammer_arrestor'
  | 'leak_valve'

/** The length of pipe that schemes keep for one armature symbol. */
export const ARMATURE_W = 5

const INLET = [
  [-2.2, -1.6],
  [0, 0],
  [-2.2, 1.6],
] as const
const OUTLET = [
  [2.2, -1.6],
  [0, 0],
  [2.2, 1.6],
] as const

/** Two triangles that meet on the pipe. */
const VALVE = [shape(INLET), shape(OUTLET)]

const FILTER = [
  shape([
    [-2.1, 0],
    [0, -2.1],
    [2.1, 0],
    [0, 2.1],
  ]),
  line(0, -1.7, 0, 1.7, { ...THIN, dash: '0.6 0.45' }),
]

const CAPSULE_LENGTH = 3.5

/** The capsule of a water-hammer arrestor, from `start` downward (+1) or upward (−1). */
function capsule(start: number, dir: 1 | -1): Mark[] {
  const end = start + CAPSULE_LENGTH * dir
  const bend = end - 1.2 * dir
  const divider = start + 0.45 * CAPSULE_LENGTH * dir
  const slash = (from: number) =>
    line(-0.5, divider + from * dir, 0.5, divider + (from + 0.6) * dir, HAIR)
  return [
    path((at) => {
      const left = `M${at(-1.2, start)}L${at(-1.2, bend)}Q${at(-1.2, end)} ${at(0, end)}`
      const right = `Q${at(1.2, end)} ${at(1.2, bend)}L${at(1.2, start)}Z`
      return left + right
    }, WHITE),
    line(-1.2, divider, 1.2, divider, THIN),
    slash(0.7),
    slash(1.3),
  ]
}

interface Armature {
  /** The symbol's top, counted from the pipe. */
  top: number
  marks: readonly Mark[]
}

const ARMATURE: Record<ArmatureKind, Armature> = {
  ball_valve: { top: -1.6, marks: [...VALVE, dot(0, 0, 0.65)] },
  check_valve: { top: -1.6, marks: [shape(INLET, { inked: true }), shape(OUTLET)] },
  coarse_filter: { top: -2.1, marks: FILTER },
  fine_filter: {
    top: -2.1,
    marks: [...FILTER, line(0, 2.1, 0, 3.3, THIN), line(-0.8, 3.3, 0.8, 3.3)],
  },
  water_meter: {
    top: -1.7,
    marks: [
      box(-2.4, -1.7, 4.8, 3.4, WHITE),
      circle(0, 0, 1.05, THIN),
      line(-0.7, 0.7, 0.7, -0.7, THIN),
    ],
  },
  pressure_reducer: {
    top: -2.3,
    marks: [
      ...VALVE,
      line(-1.9, 2.3, 1.9, -2.3, THIN),
      polyline(
        [
          [1, -2.3],
          [1.9, -2.3],
          [1.9, -1.4],
        ],
        THIN,
      ),
    ],
  },
  pressure_gauge: {
    top: -5,
    marks: [
      line(0, 0, 0, -2.2, THIN),
      circle(0, -3.6, 1.4, WHITE),
      line(0, -3.6, 0.8, -4.5, THIN),
      dot(0, 0, 0.4),
    ],
  },
  cartridge_filter: {
    top: -1.1,
    marks: [
      box(-2.3, -1.1, 4.6, 2, WHITE),
      path((at) => {
        const left = `M${at(-1.6, 0.9)}L${at(-1.6, 3.8)}Q${at(-1.6, 4.6)} ${at(-0.8, 4.6)}`
        const right = `L${at(0.8, 4.6)}Q${at(1.6, 4.6)} ${at(1.6, 3.8)}L${at(1.6, 0.9)}`
        return left + right
      }, WHITE),
      box(-0.7, 1.4, 1.4, 2.4, { ...HAIR, dash: '0.5 0.35' }),
    ],
  },
  hammer_arrestor: {
    top: -5,
    marks: [line(0, 0, 0, -1.5, THIN), ...capsule(-1.5, -1), dot(0, 0, 0.4)],
  },
  leak_valve: {
    top: -5.2,
    marks: [
      ...VALVE,
      dot(0, 0, 0.65),
      line(0, 0, 0, -2.4, THIN),
      box(-1.5, -5.2, 3, 2.8, WHITE),
      letters(0, -3.15, 'М', 1.5), // a Cyrillic letter, as all codes here
    ],
  },
}

/** Draws armature on the pipe point (x, y); returns the symbol's top, nothing for another kind. */
export function armatureSymbol(
  sheet: Sheet,
  kind: string,
  x: number,
  y: number,
  color: string = INK.black,
): number | undefined {
  if (!isArmature(kind)) return undefined

  const { top, marks } = ARMATURE[kind]
  drawMarks(sheet, x, y, marks, color)
  return y + top
}

function isArmature(kind: string): kind is ArmatureKind {
  return Object.hasOwn(ARMATURE, kind)
}

/** A water-hammer arrestor on a stub down (+1) or up (−1) from (x, y); returns its far end's y. */
export function hammerSymbol(
  sheet: Sheet,
  x: number,
  y: number,
  dir: 1 | -1,
  color: string,
): number {
  const stub = 1.2 * dir
  drawMarks(sheet, x, y, [line(0, 0, 0, stub, THIN), ...capsule(stub, dir)], color)
  return y + stub + CAPSULE_LENGTH * dir
}

const SAFETY_VALVE = [
  line(0, 0, 0, 1.6, THIN),
  shape([
    [-1.3, 1.6],
    [1.3, 1.6],
    [0, 3.4],
  ]),
  shape([
    [1.8, 2.1],
    [1.8, 4.7],
    [0, 3.4],
  ]),
  polyline(
    [
      [-0.2, 3.7],
      [-1.2, 4],
      [-0.4, 4.5],
      [-1.4, 4.9],
      [-0.6, 5.4],
    ],
    HAIR,
  ),
  line(1.8, 3.4, 3, 3.4, THIN),
  line(3, 3.4, 3, 5.4, { ...THIN, dash: '0.6 0.4' }),
]

/** A safety valve with its drain, hanging below the pipe point (x, y). */
export function safetyValveSymbol(sheet: Sheet, x: number, y: number, color: string): void {
  drawMarks(sheet, x, y, SAFETY_VALVE, color)
}

/** A filled dot where pipes or wires meet. */
export function junction(
  sheet: Sheet,
  x: number,
  y: number,
  fill: string = INK.black,
  r = 0.5,
): void {
  drawMarks(sheet, x, y, [dot(0, 0, r)], fill)
}

export type ArrowDirection = 'down' | 'up' | 'left' | 'right'

const ARROW_HEADS: Record<ArrowDirection, Mark> = {
  down: polyline([
    [-0.9, -2.4],
    [0, 0],
    [0.9, -2.4],
  ]),
  up: polyline([
    [-0.9, 2.4],
    [0, 0],
    [0.9, 2.4],
  ]),
  left: polyline([
    [2.4, -0.9],
    [0, 0],
    [2.4, 0.9],
  ]),
  right: polyline([
    [-2.4, -0.9],
    [0, 0],
    [-2.4, 0.9],
  ]),
}

/** An open arrow head with its tip at (x, y); it points right for any other direction. */
export function arrowHead(
  sheet: Sheet,
  x: number,
  y: number,
  dir: ArrowDirection,
  color: string = INK.black,
): void {
  const head = Object.hasOwn(ARROW_HEADS, dir) ? ARROW_HEADS[dir] : ARROW_HEADS.right
  drawMarks(sheet, x, y, [head], color)
}

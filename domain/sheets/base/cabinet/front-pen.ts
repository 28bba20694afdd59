// The pen for front views of the water cabinet. It takes millimetres of the cabinet's layout, x to the
// right from the left inner face of the niche and y up from its floor, and draws them to scale.

import type { LayoutBox, LayoutPoint } from '../../../design/cabinet/layout.ts'
import type { Water } from '../../../records/water-cabinet.ts'
import { boundsOf, inflate, type SheetBox, type SheetPoint } from '../boxes.ts'
import { INK, LW, PAPER } from '../inks.ts'
import type { Sheet, StrokeOptions } from '../sheet.ts'
import { svgNumber } from '../svg-number.ts'

/** The most that is drawn of the walls around a niche and of the slab under it, in its millimetres. */
const FRONT_WALL = 100
const FRONT_SLAB = 80
/** The same in sheet millimetres. */
export const FRONT_BAND = 5
const SLAB_BAND = 4
/** How far a pipe is drawn past what it goes through. */
const STUB = 4

/** Pipe edges, handles and labels of each water. */
export const WATER_INK: Record<Water, string> = { cold: INK.cold, hot: INK.hot }
/** What is full of water: pipes, manifolds. */
export const WATER_TINT: Record<Water, string> = { cold: '#dbe7fa', hot: '#f9dada' }
export const METAL = '#ececec'
/** The weight of outlines of fittings. */
export const OUTLINE = 0.25

/** Where a front view stands on its sheet. */
export interface FrontPlacement {
  /** The N of 1:N. */
  scale: number
  /** Sheet point of the niche's left inner face on the floor. */
  ox: number
  oy: number
}

/** Which labels the crew sticks onto the cabinet's pipes. */
export interface FrontOptions {
  /** One on each output of a manifold. */
  tags: boolean
  /** One on each water. */
  stickers: boolean
}

export interface FrontContext {
  sheet: Sheet
  /** Sheet millimetres in one of the niche. */
  k: number
  X: (x: number) => number
  Y: (y: number) => number
  /** Pipes, cables, rails and outlines, which figures and their leaders keep off where they can. */
  lines: SheetBox[]
}

/** What the cabinet's sheet needs to know of a drawn front view. */
export interface FrontResult {
  /** By part id; also "node_frame", "labels" and "access". */
  boxes: ReadonlyMap<string, SheetBox>
  /** The whole view with its labels and chains. */
  bbox: SheetBox
  /** Where the labels under the view end. */
  labelsBottom: number
  lines: readonly SheetBox[]
  /** Where the chains beside and under the view begin. */
  dimsX: number
  dimsY: number
}

/** `floorMm` is how high the niche's floor lies above the one that the placement means. */
export function frontContext(
  sheet: Sheet,
  { scale, ox, oy }: FrontPlacement,
  lines: SheetBox[],
  floorMm = 0,
): FrontContext {
  const k = 1 / scale
  return { sheet, k, X: (x) => ox + x * k, Y: (y) => oy - (y + floorMm) * k, lines }
}

/** How much of walls, slabs and pipe ends is drawn at this scale, in the niche's millimetres. */
export function wallBands(scale: number): { wall: number; slab: number; stub: number } {
  return {
    wall: Math.min(FRONT_WALL, FRONT_BAND * scale),
    slab: Math.min(FRONT_SLAB, SLAB_BAND * scale),
    stub: STUB * scale,
  }
}

export function boxOnSheet({ X, Y }: FrontContext, { x0, y0, x1, y1 }: LayoutBox): SheetBox {
  return { x0: X(x0), y0: Y(y1), x1: X(x1), y1: Y(y0) }
}

/** White with the outline of a fitting unless the style says otherwise; returns its sheet box. */
export function drawBox(
  context: FrontContext,
  box: LayoutBox,
  style: StrokeOptions = {},
): SheetBox {
  const placed = boxOnSheet(context, box)
  const { x0, y0, x1, y1 } = placed
  context.sheet.rect(x0, y0, x1 - x0, y1 - y0, { fill: PAPER, w: OUTLINE, ...style })
  return placed
}

export function drawLine(
  { sheet, X, Y }: FrontContext,
  [xa, ya]: LayoutPoint,
  [xb, yb]: LayoutPoint,
  style: StrokeOptions = {},
): void {
  sheet.line(X(xa), Y(ya), X(xb), Y(yb), { w: LW.hair, ...style })
}

/** A filled dot with the radius `r` in the niche's millimetres. */
export function drawDot(
  { sheet, k, X, Y }: FrontContext,
  x: number,
  y: number,
  r: number,
  fill: string = INK.black,
): void {
  sheet.circle(X(x), Y(y), r * k, { fill, w: 0 })
}

/** The point as path data. */
export function pathPoint({ X, Y }: FrontContext, x: number, y: number): string {
  return sheetPoint(X(x), Y(y))
}

export function sheetPoint(x: number, y: number): string {
  return `${svgNumber(x)},${svgNumber(y)}`
}

const THINNEST_PIPE = 0.5
const THINNEST_CORE = 0.15

/** A tinted tube with dark edges; `d` is its outer diameter. */
export function pipe(
  context: FrontContext,
  points: readonly LayoutPoint[],
  d: number,
  water: Water,
  occupy = true,
): void {
  const { sheet, k, X, Y, lines } = context
  const width = Math.max(THINNEST_PIPE, d * k)
  const core = Math.max(THINNEST_CORE, width - 2 * LW.hair)
  const data = `M${points.map(([x, y]) => pathPoint(context, x, y)).join('L')}`
  sheet.path(data, { color: WATER_INK[water], w: width })
  sheet.path(data, { color: WATER_TINT[water], w: core })
  if (!occupy) return

  const onSheet = points.map(([x, y]): SheetPoint => [X(x), Y(y)])
  for (const box of segmentBoxes(onSheet, width / 2)) {
    sheet.occupy(box)
    lines.push(box)
  }
}

/** The four sides of a box as thin boxes of their own. */
export function sidesOf({ x0, y0, x1, y1 }: SheetBox): SheetBox[] {
  const corners: SheetPoint[] = [
    [x0, y0],
    [x1, y0],
    [x1, y1],
    [x0, y1],
    [x0, y0],
  ]
  return segmentBoxes(corners, LW.thick / 2)
}

/** The box of each stretch between two points, grown by `reach`. */
export function segmentBoxes(points: readonly SheetPoint[], reach: number): SheetBox[] {
  return points.slice(1).map((point, i) => inflate(boundsOf([points[i]!, point]), reach))
}

// Upright rectangles on a sheet, by which texts and symbols keep off each other.

/** A point on the sheet, or of a symbol before it is placed. */
export type SheetPoint = readonly [x: number, y: number]

/** In sheet millimetres, y downward: x0 ≤ x1 and y0 ≤ y1. */
export interface SheetBox {
  x0: number
  y0: number
  x1: number
  y1: number
}

/** Touching boxes don't overlap; `pad` is the distance to keep, a negative one allows an overlap. */
export function boxesOverlap(a: SheetBox, b: SheetBox, pad = 0): boolean {
  return a.x0 < b.x1 + pad && b.x0 < a.x1 + pad && a.y0 < b.y1 + pad && b.y0 < a.y1 + pad
}

export function contains(outer: SheetBox, { x0, y0, x1, y1 }: SheetBox): boolean {
  return outer.x0 <= x0 && outer.y0 <= y0 && x1 <= outer.x1 && y1 <= outer.y1
}

/** The box with every edge moved outward by `d`. */
export function inflate({ x0, y0, x1, y1 }: SheetBox, d: number): SheetBox {
  return { x0: x0 - d, y0: y0 - d, x1: x1 + d, y1: y1 + d }
}

/** The box around all points; infinite and inside out without any. */
export function boundsOf(points: Iterable<SheetPoint>): SheetBox {
  const bounds = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity }
  for (const [x, y] of points) {
    bounds.x0 = Math.min(bounds.x0, x)
    bounds.y0 = Math.min(bounds.y0, y)
    bounds.x1 = Math.max(bounds.x1, x)
    bounds.y1 = Math.max(bounds.y1, y)
  }
  return bounds
}

/** The box around all boxes; infinite and inside out without any. */
export function unionOf(boxes: Iterable<SheetBox>): SheetBox {
  const union = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity }
  for (const { x0, y0, x1, y1 } of boxes) {
    union.x0 = Math.min(union.x0, x0)
    union.y0 = Math.min(union.y0, y0)
    union.x1 = Math.max(union.x1, x1)
    union.y1 = Math.max(union.y1, y1)
  }
  return union
}

/** What lies in both boxes; inside out where they lie apart. */
export function commonBox(a: SheetBox, b: SheetBox): SheetBox {
  return {
    x0: Math.max(a.x0, b.x0),
    y0: Math.max(a.y0, b.y0),
    x1: Math.min(a.x1, b.x1),
    y1: Math.min(a.y1, b.y1),
  }
}

/** The box of a circle, or of a square, around a point. */
export function boxAround(x: number, y: number, r: number): SheetBox {
  return { x0: x - r, y0: y - r, x1: x + r, y1: y + r }
}

/** Lines that leave the level or the upright by no more are as good as straight. */
const STRAIGHT_MM = 0.5
/** A slanted band is covered in pieces of this length. */
const PIECE_MM = 3

/**
 * The place of a straight band between two edges that run side by side: one box for a level or upright
 * one, small boxes along a slanted one.
 */
export function bandBoxes(
  [a0, a1]: readonly [SheetPoint, SheetPoint],
  [b0, b1]: readonly [SheetPoint, SheetPoint],
): SheetBox[] {
  const [dx, dy] = [a1[0] - a0[0], a1[1] - a0[1]]
  const isStraight = Math.min(Math.abs(dx), Math.abs(dy)) < STRAIGHT_MM
  const pieces = isStraight ? 1 : Math.ceil(Math.hypot(dx, dy) / PIECE_MM)
  const between = (from: SheetPoint, to: SheetPoint, share: number): SheetPoint => {
    return [from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share]
  }
  return Array.from({ length: pieces }, (_, i) => {
    const [start, end] = [i / pieces, (i + 1) / pieces]
    return boundsOf([
      between(a0, a1, start),
      between(a0, a1, end),
      between(b0, b1, start),
      between(b0, b1, end),
    ])
  })
}

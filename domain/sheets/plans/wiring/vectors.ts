// Arithmetic of points and directions on a sheet, in sheet millimetres with y downward.

import type { SheetBox, SheetPoint } from '../../base/boxes.ts'

/** Points that differ by less, across and down, are one point. */
export const SAME_POINT = 0.05

export function meets(a: SheetPoint, b: SheetPoint): boolean {
  return Math.abs(a[0] - b[0]) < SAME_POINT && Math.abs(a[1] - b[1]) < SAME_POINT
}

/** The way from `a` to `b`. */
export function between(a: SheetPoint, b: SheetPoint): SheetPoint {
  return [b[0] - a[0], b[1] - a[1]]
}

/** The point `by` millimetres further along a unit direction. */
export function moved(point: SheetPoint, dir: SheetPoint, by: number): SheetPoint {
  return [point[0] + dir[0] * by, point[1] + dir[1] * by]
}

export function dot(a: SheetPoint, b: SheetPoint): number {
  return a[0] * b[0] + a[1] * b[1]
}

export function cross(a: SheetPoint, b: SheetPoint): number {
  return a[0] * b[1] - a[1] * b[0]
}

export function distance(a: SheetPoint, b: SheetPoint): number {
  return Math.hypot(b[0] - a[0], b[1] - a[1])
}

/** The unit direction from `a` to `b`; (0, 0) when they are one. */
export function towards(a: SheetPoint, b: SheetPoint): SheetPoint {
  const size = distance(a, b)
  return size === 0 ? [0, 0] : [(b[0] - a[0]) / size, (b[1] - a[1]) / size]
}

export function cornersOf({ x0, y0, x1, y1 }: SheetBox): SheetPoint[] {
  return [
    [x0, y0],
    [x1, y0],
    [x1, y1],
    [x0, y1],
  ]
}

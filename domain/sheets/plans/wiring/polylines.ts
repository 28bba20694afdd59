// Polylines of cables on a sheet: cleaned of spikes, and where one runs along another.

import type { SheetPoint } from '../../base/boxes.ts'
import type { Segment } from '../../base/segments.ts'
import { between, cross, distance, dot, SAME_POINT } from './vectors.ts'

/** The points without those to which the line only goes to turn straight back. */
export function noBacktrack(points: readonly SheetPoint[]): SheetPoint[] {
  const kept: SheetPoint[] = []
  for (const point of points) {
    while (kept.length >= 2 && turnsBack(kept.at(-2)!, kept.at(-1)!, point)) kept.pop()
    const last = kept.at(-1)
    if (!last || distance(last, point) > 1e-6) kept.push(point)
  }
  return kept
}

/** Whether the way over these points comes back on its own line. */
export function turnsBack(from: SheetPoint, over: SheetPoint, to: SheetPoint): boolean {
  const there = between(from, over)
  const back = between(over, to)
  const slack = 1e-6 * (Math.hypot(...there) * Math.hypot(...back) + 1)
  return Math.abs(cross(there, back)) < slack && dot(there, back) < 0
}

/** How much of the segment ab the segment cd covers. */
export function overlapLen(a: SheetPoint, b: SheetPoint, c: SheetPoint, d: SheetPoint): number {
  const size = distance(a, b)
  if (size < 1e-9) return 0

  const along = between(a, b)
  const fromLine = (p: SheetPoint): number => Math.abs(cross(along, between(a, p))) / size
  if (fromLine(c) > SAME_POINT || fromLine(d) > SAME_POINT) return 0

  const position = (p: SheetPoint): number => dot(along, between(a, p)) / size
  const from = Math.max(0, Math.min(position(c), position(d)))
  const to = Math.min(size, Math.max(position(c), position(d)))
  return Math.max(0, to - from)
}

/** From point to point. */
export function segmentsOf(points: readonly SheetPoint[]): Segment[] {
  return points.slice(1).map((end, i): Segment => [points[i]!, end])
}

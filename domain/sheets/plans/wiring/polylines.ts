// Polylines of cables on a sheet: cleaned of spikes, and where one runs along another.

import { sum } from '../../../room/lists.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import type { Segment } from '../../base/segments.ts'
import { between, cross, distance, dot, meets, SAME_POINT } from './vectors.ts'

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

/** Ways that should be one may miss each other by so much. */
const ON_SEGMENT = 0.12

export function isOnSegment(point: SheetPoint, [a, b]: Segment): boolean {
  const size = distance(a, b)
  if (size < SAME_POINT) return distance(a, point) < ON_SEGMENT

  const [along, way] = [between(a, b), between(a, point)]
  const at = dot(along, way) / size
  const isBeside = Math.abs(cross(along, way)) / size < ON_SEGMENT
  return isBeside && at > -ON_SEGMENT && at < size + ON_SEGMENT
}

/** Shorter ways are none. */
const LEAST_SHARED = 0.3

export interface CommonStart {
  shared: readonly SheetPoint[]
  /** What follows on each line, without the last shared point. */
  rest: readonly SheetPoint[]
  otherRest: readonly SheetPoint[]
}

/** How far two lines from one point run along the same way, though one may have more points on it. */
export function commonStart(
  line: readonly SheetPoint[],
  other: readonly SheetPoint[],
): CommonStart {
  const shared = line.slice(0, 1)
  let [i, k] = [1, 1]
  for (;;) {
    const [at, next, otherNext] = [shared.at(-1), line[i], other[k]]
    if (!at || !next || !otherNext) break

    const isFirst = distance(at, next) <= distance(at, otherNext)
    const [nearer, further] = isFirst ? [next, otherNext] : [otherNext, next]
    if (!isOnSegment(nearer, [at, further])) break
    const isBoth = meets(nearer, further)
    if (isFirst || isBoth) i++
    if (!isFirst || isBoth) k++
    shared.push(nearer)
  }
  const length = sum(segmentsOf(shared).map(([a, b]) => distance(a, b)))
  if (length < LEAST_SHARED) {
    return { shared: line.slice(0, 1), rest: line.slice(1), otherRest: other.slice(1) }
  }
  return { shared, rest: line.slice(i), otherRest: other.slice(k) }
}

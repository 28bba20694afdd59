// How near lines on a sheet come to each other, and whether two labels with their leaders can stand on it
// together.

import { clamp } from '../../../room/geometry.ts'
import { boxesOverlap, inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { FRAME } from '../../base/frames.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../../base/segments.ts'
import { RIGHT_COLUMN, STAMP_ZONE } from '../zones.ts'
import { segmentsOf } from './polylines.ts'
import { between, dot, moved } from './vectors.ts'

/** Where labels of cables may stand. */
export const LABEL_AREA: SheetBox = {
  x0: FRAME.x0 + 3,
  y0: FRAME.y0 + 14,
  x1: RIGHT_COLUMN.x - 4,
  y1: FRAME.y1 - 3,
}

/** Whether a label may stand there: in its area and out of the title block. */
export function isInLabelArea({ x0, y0, x1, y1 }: SheetBox): boolean {
  const isOut = x0 < LABEL_AREA.x0 || y0 < LABEL_AREA.y0 || x1 > LABEL_AREA.x1 || y1 > LABEL_AREA.y1
  return !isOut && (x1 <= STAMP_ZONE.x0 || y1 <= STAMP_ZONE.y0)
}

/** The least distance between two segments. */
export function segDist(a: SheetPoint, b: SheetPoint, c: SheetPoint, d: SheetPoint): number {
  if (segmentsCross([a, b], [c, d])) return 0
  return Math.min(
    pointToSegment(a, c, d),
    pointToSegment(b, c, d),
    pointToSegment(c, a, b),
    pointToSegment(d, a, b),
  )
}

/** Asked more often than anything else while labels look for places: it makes no points of its own. */
export function pointToSegment([x, y]: SheetPoint, a: SheetPoint, b: SheetPoint): number {
  const dx = b[0] - a[0]
  const dy = b[1] - a[1]
  const squared = dx * dx + dy * dy
  const along = squared === 0 ? 0 : ((x - a[0]) * dx + (y - a[1]) * dy) / squared
  const share = along < 0 ? 0 : Math.min(along, 1)
  return Math.sqrt((x - a[0] - dx * share) ** 2 + (y - a[1] - dy * share) ** 2)
}

/** The point of the segment that lies nearest. */
export function nearestOn(point: SheetPoint, a: SheetPoint, b: SheetPoint): SheetPoint {
  const along = between(a, b)
  const squared = dot(along, along)
  const share = squared === 0 ? 0 : clamp(dot(between(a, point), along) / squared, 0, 1)
  return moved(a, along, share)
}

/** Between a label or its leader and other leaders. */
export const LEADER_AIR = 3
/** Between a leader and the boxes that it passes. */
export const PASSING_AIR = 0.7
/** Between the shelf of a label and what is taken. */
export const SHELF_AIR = 0.5

/** A label and the leader to it. */
export interface LeaderShape {
  box: SheetBox
  path: readonly SheetPoint[]
}

/** Whether two labels can stand on one sheet. */
export function compatible(a: LeaderShape, b: LeaderShape): boolean {
  if (boxesOverlap(a.box, b.box, SHELF_AIR)) return false
  const crosses = (line: readonly Segment[], box: SheetBox): boolean =>
    line.some(([from, to]) => segmentHitsBox(from, to, inflate(box, PASSING_AIR)))
  const [lineA, lineB] = [segmentsOf(a.path), segmentsOf(b.path)]
  if (crosses(lineA, b.box) || crosses(lineB, a.box)) return false
  return lineA.every(([p, q]) => lineB.every(([r, s]) => segDist(p, q, r, s) >= LEADER_AIR))
}

interface PricedShape extends LeaderShape {
  cost: number
}

/** The cheapest two that can stand together, the first of equals; null when none can. */
export function bestPair<A extends PricedShape, B extends PricedShape>(
  first: readonly A[],
  second: readonly B[],
): [A, B] | null {
  let best: [A, B] | null = null
  let least = Infinity
  for (const a of first) {
    for (const b of second) {
      const cost = a.cost + b.cost
      if (cost < least && compatible(a, b)) {
        best = [a, b]
        least = cost
      }
    }
  }
  return best
}

// Points that stand near each other along a wall, and so are measured together.

import { boxesOverlap, inflate, type SheetBox } from '../boxes.ts'
import type { PointMark } from './label-texts.ts'
import type { WallView } from './wall-view.ts'

/** Points nearer to each other than this along the wall make one cluster. */
const CLUSTER_GAP_MM = 160

export interface Cluster {
  points: readonly PointMark[]
  /** Distinct whole millimetres above the floor, ascending. */
  heights: readonly number[]
  /** The points' places with a little room around them. */
  own: readonly SheetBox[]
  /** The outer edges of the points. */
  x0: number
  x1: number
}

export function clustersOf(marks: readonly PointMark[]): Cluster[] {
  const groups: PointMark[][] = []
  let last = Number.NEGATIVE_INFINITY
  for (const mark of marks.toSorted((a, b) => a.u - b.u)) {
    if (mark.u - last < CLUSTER_GAP_MM) groups.at(-1)!.push(mark)
    else groups.push([mark])
    last = mark.u
  }
  return groups.map((points) => ({
    points,
    heights: [...new Set(points.map(heightOf))].sort((a, b) => a - b),
    own: points.map(({ box }) => inflate(box, 0.35)),
    x0: Math.min(...points.map(({ box }) => box.x0)),
    x1: Math.max(...points.map(({ box }) => box.x1)),
  }))
}

export function heightOf({ z }: PointMark): number {
  return Math.round(z)
}

/** What stands on the sheet besides the points with these places. */
export function boxesBeside({ sheet }: WallView, own: readonly SheetBox[]): SheetBox[] {
  return sheet.occupied.filter((box) => !own.some((point) => boxesOverlap(box, point, -0.05)))
}

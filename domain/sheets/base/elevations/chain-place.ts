// Where the chain of a cluster stands: near it, and through as little as can be.

import { boxesOverlap, type SheetBox } from '../boxes.ts'
import type { PointMark } from './label-texts.ts'
import { boxesBeside, type Cluster, heightOf } from './point-clusters.ts'
import type { WallView } from './wall-view.ts'

export interface ChainPlace {
  side: 'left' | 'right'
  /** The x of the chain's own line. */
  line: number
}

type Offset = readonly [side: ChainPlace['side'], distance: number]

/** From the cluster's edge, the best places first. */
const OFFSETS: readonly Offset[] = [
  ['left', 2.6],
  ['right', 3.4],
  ['left', 5.4],
  ['right', 6.2],
]

/** Tried when the chain would run through something in all of these. */
const MORE_OFFSETS: readonly Offset[] = Array.from({ length: 36 }, (_, i) => 3 + 0.25 * i).flatMap(
  (distance): Offset[] => [
    ['left', distance],
    ['right', distance],
  ],
)

const WORSE_PLACE_COST = 0.5
const FAR_COST = 0.2
const OUTSIDE_COST = 25
const LINE_THROUGH_COST = 10
/** More for a line that would hide in the outline of a door or a box. */
const LINE_ON_EDGE_COST = 3
/** More for another point that the chain or its extension lines would cross out. */
const STRUCK_POINT_COST = 8

export function bestPlace(
  view: WallView,
  cluster: Cluster,
  marks: readonly PointMark[],
): ChainPlace {
  const others = boxesBeside(view, cluster.own)
  const placeAt = ([side, distance]: Offset): ChainPlace => ({
    side,
    line: side === 'left' ? cluster.x0 - distance : cluster.x1 + distance,
  })
  const costAt = (place: ChainPlace) =>
    costOfLine(view, cluster, place, others) + costOfStruck(view, cluster, place, marks)

  let best = placeAt(OFFSETS[0]!)
  let least = Infinity
  const consider = (offset: Offset, cost: number) => {
    const place = placeAt(offset)
    const whole = cost + costAt(place)
    if (whole < least) [best, least] = [place, whole]
  }
  for (const [i, offset] of OFFSETS.entries()) consider(offset, WORSE_PLACE_COST * i)
  if (least < LINE_THROUGH_COST) return best

  const base = WORSE_PLACE_COST * OFFSETS.length
  for (const offset of MORE_OFFSETS) consider(offset, base + FAR_COST * offset[1])
  return best
}

/** How much the chain would stand in the way of what is drawn already. */
function costOfLine(
  { face, side: cut, atZ }: WallView,
  { heights, x0, x1 }: Cluster,
  { side, line: x }: ChainPlace,
  others: readonly SheetBox[],
): number {
  // Past the cut stands the chain of the wall's own heights.
  if (x > face.x1 + cut) return Infinity

  const top = atZ(heights.at(-1)!)
  const reference = side === 'left' ? x0 : x1
  const line = { x0: x - 0.3, y0: top - 1.5, x1: x + 0.3, y1: face.y1 - 0.4 }
  const figures = { x0: x - 2.9, y0: top, x1: x - 0.1, y1: face.y1 - 0.4 }
  const span = { x0: Math.min(x, reference), y0: top, x1: Math.max(x, reference), y1: face.y1 }

  let cost = x - 3 < face.x0 + 0.4 || x + 0.5 > face.x1 - 0.4 ? OUTSIDE_COST : 0
  for (const box of others) {
    if (boxesOverlap(box, line)) {
      const isOnEdge = Math.min(Math.abs(box.x0 - x), Math.abs(box.x1 - x)) < 0.6
      cost += LINE_THROUGH_COST + (isOnEdge ? LINE_ON_EDGE_COST : 0)
    }
    if (boxesOverlap(box, figures)) cost += 4
    if (boxesOverlap(box, span, -0.1)) cost += 1
  }
  return cost
}

/** For the points of other clusters that its lines would cross out. */
function costOfStruck(
  { face, atZ }: WallView,
  cluster: Cluster,
  place: ChainPlace,
  marks: readonly PointMark[],
): number {
  const { line } = place
  const lines = [
    { x0: line, y0: atZ(cluster.heights.at(-1)!), x1: line, y1: face.y1 },
    ...cluster.heights.map((height) => {
      const start = extensionStart(marks, cluster, place, height)
      const y = atZ(height)
      return { x0: Math.min(start, line), y0: y, x1: Math.max(start, line), y1: y }
    }),
  ]
  const struck = marks.filter(
    (mark) => !cluster.points.includes(mark) && lines.some((l) => boxesOverlap(mark.box, l, 0.2)),
  )
  return STRUCK_POINT_COST * struck.length
}

/**
 * Where the extension line of a height leaves the points that stand at it. Other outlets of the same
 * fixture that stand at this height on the way to the chain are measured with them.
 */
export function extensionStart(
  marks: readonly PointMark[],
  { points }: Cluster,
  { side, line }: ChainPlace,
  height: number,
): number {
  const row = points.filter((point) => heightOf(point) === height)
  const fixtures = new Set(row.flatMap(({ fixture }) => fixture ?? []))
  const isBefore = ({ box }: PointMark) => (side === 'left' ? box.x0 > line : box.x1 < line)
  const siblings = marks.filter(
    (mark) =>
      mark.fixture !== undefined &&
      fixtures.has(mark.fixture) &&
      heightOf(mark) === height &&
      isBefore(mark),
  )
  const boxes = [...row, ...siblings].map(({ box }) => box)
  return side === 'left'
    ? Math.min(...boxes.map(({ x0 }) => x0))
    : Math.max(...boxes.map(({ x1 }) => x1))
}

// How high the points of a wall stand. Points close to each other make a cluster with one chain at its
// side; a neighbouring cluster at the same heights is joined to it by dashed lines instead.
//
//   ╱ ┌──┐           ┌──┐
//   │ │  │- - - - - -│  │
//  300└──┘           └──┘
//   ╱

import { groupBy } from '../../../room/lists.ts'
import { boxesOverlap, inflate, type SheetBox } from '../boxes.ts'
import { dimChain } from '../dimensions.ts'
import { INK, LW } from '../inks.ts'
import { CHAIN_H } from './extent.ts'
import type { PointMark } from './label-texts.ts'
import type { WallView } from './wall-view.ts'

/** Points nearer to each other than this along the wall make one cluster. */
const CLUSTER_GAP_MM = 160
/** The farthest that a cluster is joined to the one before. */
const SHARING_GAP_MM = 600

interface Cluster {
  points: readonly PointMark[]
  /** Distinct whole millimetres above the floor, ascending. */
  heights: readonly number[]
  /** The points' places with a little room around them. */
  own: readonly SheetBox[]
  /** The outer edges of the points. */
  x0: number
  x1: number
}

/** A cluster with a chain at its side, and the clusters that were joined to it. */
interface Chained extends Cluster {
  side: 'left' | 'right'
}

/** Draws chains and links; returns whether there are links, which the sheet's notes explain. */
export function drawPointChains(view: WallView, marks: readonly PointMark[]): boolean {
  const measured = new Map<string, Set<number>>()
  let previous: Chained | null = null
  let hasLinks = false
  for (const cluster of clustersOf(marks)) {
    if (isMeasured(cluster, measured)) continue

    const shared: Link[] | null = previous && linksBetween(view, previous, cluster)
    const extensions: SheetBox[] = []
    if (previous && shared) {
      drawLinks(view, shared)
      previous = joined(previous, cluster)
    } else {
      const chain = drawChain(view, cluster)
      extensions.push(...chain.extensions)
      previous = { ...cluster, side: chain.side }
    }
    const own = linksWithin(view, cluster)
    drawLinks(view, own)
    for (const extension of extensions) view.sheet.occupy(extension)
    hasLinks ||= own.length > 0 || (shared !== null && shared.length > 0)
  }
  return hasLinks
}

function clustersOf(marks: readonly PointMark[]): Cluster[] {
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

function heightOf({ z }: PointMark): number {
  return Math.round(z)
}

/**
 * Whether these are outlets of one fixture whose heights already stand at others of its outlets.
 * Otherwise they join `measured`, heights by the id of their fixture.
 */
function isMeasured({ points, heights }: Cluster, measured: Map<string, Set<number>>): boolean {
  const fixture = points[0]!.fixture
  const known = fixture === undefined ? undefined : measured.get(fixture)
  const isOneFixture = points.every((point) => point.fixture === fixture)
  if (known && isOneFixture && heights.every((height) => known.has(height))) return true

  for (const point of points) {
    if (point.fixture === undefined) continue
    const heightsOfFixture = measured.get(point.fixture) ?? new Set()
    measured.set(point.fixture, heightsOfFixture.add(heightOf(point)))
  }
  return false
}

/** A dashed line between two points at the same height. */
interface Link {
  from: number
  to: number
  y: number
}

const LINK_GAP = 0.4
const LEAST_LINK = 0.8

/** Links to the cluster before, one for each height; null when the cluster needs its own chain. */
function linksBetween(view: WallView, previous: Chained, cluster: Cluster): Link[] | null {
  const isNear = (cluster.x0 - previous.x1) * view.scale < SHARING_GAP_MM
  const isAlike =
    cluster.heights.length === previous.heights.length &&
    cluster.heights.every((height, i) => height === previous.heights[i])
  if (previous.side !== 'left' || !isNear || !isAlike) return null

  const edges = (points: readonly PointMark[], height: number, edge: 'x0' | 'x1') =>
    points.filter((point) => heightOf(point) === height).map(({ box }) => box[edge])
  const links = cluster.heights.map((height) => ({
    from: Math.max(...edges(previous.points, height, 'x1')) + LINK_GAP,
    to: Math.min(...edges(cluster.points, height, 'x0')) - LINK_GAP,
    y: view.atZ(height),
  }))
  const others = boxesBeside(view, [...previous.own, ...cluster.own])
  // Frames side by side need no line to stand at one height.
  const visible = links.filter((link) => link.to - link.from >= LEAST_LINK)
  return visible.every((link) => isClear(link, others)) ? visible : null
}

function joined(previous: Chained, cluster: Cluster): Chained {
  return {
    ...previous,
    points: [...previous.points, ...cluster.points],
    own: [...previous.own, ...cluster.own],
    x1: cluster.x1,
  }
}

/** Links between neighbours of one cluster, besides the outlets of one fixture. */
function linksWithin(view: WallView, { points, own }: Cluster): Link[] {
  const others = boxesBeside(view, own)
  const rows = groupBy(points, heightOf)
  return [...rows].flatMap(([height, row]) => {
    const sorted = row.toSorted((a, b) => a.box.x0 - b.box.x0)
    return sorted.slice(1).flatMap((point, i): Link[] => {
      const before = sorted[i]!
      if (point.fixture !== undefined && point.fixture === before.fixture) return []

      const from = before.box.x1 + LINK_GAP
      const link = { from, to: point.box.x0 - LINK_GAP, y: view.atZ(height) }
      return link.to - from >= LEAST_LINK && isClear(link, others) ? [link] : []
    })
  })
}

/** What stands on the sheet besides the points with these places. */
function boxesBeside({ sheet }: WallView, own: readonly SheetBox[]): SheetBox[] {
  return sheet.occupied.filter((box) => !own.some((point) => boxesOverlap(box, point, -0.05)))
}

function isClear(link: Link, others: readonly SheetBox[]): boolean {
  const strip = stripOf(link, 0.1)
  return !others.some((box) => boxesOverlap(box, strip))
}

function stripOf({ from, to, y }: Link, half: number): SheetBox {
  return { x0: from, y0: y - half, x1: to, y1: y + half }
}

function drawLinks({ sheet }: WallView, links: readonly Link[]): void {
  for (const link of links) {
    const { from, to, y } = link
    sheet.line(from, y, to, y, { w: LW.hair, dash: '0.8 0.6', color: INK.gray })
    sheet.occupy(stripOf(link, 0.2))
  }
}

interface ChainPlace {
  side: Chained['side']
  offset: number
}

/** Where a chain may stand beside its cluster, the best places first. */
const CHAIN_PLACES: readonly ChainPlace[] = [
  { side: 'left', offset: 2.6 },
  { side: 'right', offset: 3.4 },
  { side: 'left', offset: 5.4 },
  { side: 'right', offset: 6.2 },
]

/** Tried when the chain would run through something in all of these. */
const FAR_CHAIN_PLACES: readonly ChainPlace[] = [
  { side: 'left', offset: 8.2 },
  { side: 'right', offset: 9 },
  { side: 'left', offset: 11 },
  { side: 'right', offset: 11.8 },
]

const LINE_THROUGH_COST = 10
/** More for a line that would hide in the outline of a door or a box. */
const LINE_ON_EDGE_COST = 3

function lineOf({ x0, x1 }: Cluster, { side, offset }: ChainPlace): number {
  return side === 'left' ? x0 - offset : x1 + offset
}

/** How much a chain in this place would get in the way. */
function costOf(
  { face, atZ }: WallView,
  cluster: Cluster,
  place: ChainPlace,
  others: readonly SheetBox[],
): number {
  const x = lineOf(cluster, place)
  const top = atZ(cluster.heights.at(-1)!)
  const reference = place.side === 'left' ? cluster.x0 : cluster.x1
  const line = { x0: x - 0.3, y0: top - 1.5, x1: x + 0.3, y1: face.y1 - 0.4 }
  const figures = { x0: x - 2.9, y0: top, x1: x - 0.1, y1: face.y1 - 0.4 }
  const [x0, x1] = [Math.min(x, reference), Math.max(x, reference)]
  const span = { x0, y0: top, x1, y1: face.y1 }

  let cost = x - 3 < face.x0 + 0.4 || x + 0.5 > face.x1 - 0.4 ? 25 : 0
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

function bestPlace(view: WallView, cluster: Cluster): ChainPlace {
  const others = boxesBeside(view, cluster.own)
  let best = CHAIN_PLACES[0]!
  let least = Infinity
  for (const [i, place] of [...CHAIN_PLACES, ...FAR_CHAIN_PLACES].entries()) {
    if (i === CHAIN_PLACES.length && least < LINE_THROUGH_COST) break

    const cost = 0.5 * i + costOf(view, cluster, place, others)
    if (cost < least) [best, least] = [place, cost]
  }
  return best
}

/** Draws the cluster's chain; `extensions` are the places of its extension lines. */
function drawChain(
  view: WallView,
  cluster: Cluster,
): { side: Chained['side']; extensions: SheetBox[] } {
  const { sheet, scale, face } = view
  const place = bestPlace(view, cluster)
  const { side, offset } = place
  const outward = side === 'left' ? -1 : 1
  const reference = side === 'left' ? cluster.x0 : cluster.x1
  const starts = cluster.heights.map((height) => outermostEdge(cluster, side, height))
  dimChain(sheet, {
    origin: [reference, face.y1],
    dir: [0, -1],
    side: [outward, 0],
    ticks: [
      { t: 0 },
      ...cluster.heights.map((height, i) => ({
        t: height / scale,
        from: outward * (starts[i]! - reference),
      })),
    ],
    offset,
    scale,
    h: CHAIN_H,
    slide: true,
  })

  const line = lineOf(cluster, place)
  const extensions = cluster.heights.map((height, i) => {
    const [from, to] = [Math.min(starts[i]!, line) - 0.2, Math.max(starts[i]!, line) + 0.2]
    return stripOf({ from, to, y: view.atZ(height) }, 0.25)
  })
  return { side, extensions }
}

/** Where the extension line of a height leaves the points that stand at it. */
function outermostEdge({ points }: Cluster, side: Chained['side'], height: number): number {
  const boxes = points.filter((point) => heightOf(point) === height).map(({ box }) => box)
  return side === 'left'
    ? Math.min(...boxes.map(({ x0 }) => x0))
    : Math.max(...boxes.map(({ x1 }) => x1))
}

// How high the points of a wall stand. Points close to each other make a cluster with one chain at its
// side; a neighbouring cluster at the same heights is joined to it by dashed lines instead.
//
//   ╱ ┌──┐           ┌──┐
//   │ │  │- - - - - -│  │
//  300└──┘           └──┘
//   ╱

import { groupBy } from '../../../room/lists.ts'
import { boxesOverlap, type SheetBox } from '../boxes.ts'
import { dimChain } from '../dimensions.ts'
import { INK, LW } from '../inks.ts'
import { bestPlace, type ChainPlace, extensionStart } from './chain-place.ts'
import type { PointMark } from './label-texts.ts'
import { boxesBeside, type Cluster, clustersOf, heightOf } from './point-clusters.ts'
import { chainLabels } from './ticks.ts'
import { CHAIN_H, type WallView } from './wall-view.ts'

/** The farthest that a cluster is joined to the one before. */
const SHARING_GAP_MM = 600

/** A cluster with a chain at its side, and the clusters that were joined to it. */
interface Chained extends Cluster {
  side: ChainPlace['side']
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
      const chain = drawChain(view, cluster, marks)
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

/** Draws the cluster's chain; `extensions` are the places of its extension lines. */
function drawChain(
  view: WallView,
  cluster: Cluster,
  marks: readonly PointMark[],
): { side: Chained['side']; extensions: SheetBox[] } {
  const { sheet, scale, face } = view
  const { side, line } = bestPlace(view, cluster, marks)
  const outward = side === 'left' ? -1 : 1
  const reference = side === 'left' ? cluster.x0 : cluster.x1
  const starts = cluster.heights.map((height) =>
    extensionStart(marks, cluster, { side, line }, height),
  )
  const measured = new Set(
    cluster.points.filter(({ heightAssumed }) => !heightAssumed).map(heightOf),
  )
  const assumed = new Set(cluster.heights.filter((height) => !measured.has(height)))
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
    offset: outward * (line - reference),
    scale,
    h: CHAIN_H,
    labels: chainLabels([0, ...cluster.heights], assumed, scale),
    slide: true,
    field: face,
    precious: marks.map(({ box }) => box),
  })

  const extensions = cluster.heights.map((height, i) => {
    const [from, to] = [Math.min(starts[i]!, line) - 0.2, Math.max(starts[i]!, line) + 0.2]
    return stripOf({ from, to, y: view.atZ(height) }, 0.25)
  })
  return { side, extensions }
}

// Where the lanes of a line lie beside walls: they grow away from the only wall beside them, and together
// move on past the symbols in their way. Positions are measured along the line and across it.
//
//   ════════════════  wall          the line keeps its distance to the wall
//      ▭ symbol
//   ────────────────  first lane, moved past the symbol
//   ────────────────  second lane

import { leastBy } from '../../../room/lists.ts'
import { inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { type Segment, segmentHitsBox } from '../../base/segments.ts'
import { type DrawnNetwork, endsAndStops, type LaneCable, type Line } from './drawn-network.ts'
import { cornersOf, cross, distance, dot, towards } from './vectors.ts'

/** What lanes along a wall keep off. */
export interface Obstacle {
  box: SheetBox
  /** It moves no lanes of cables that end or stop inside it. */
  soft?: boolean
}

/** How far lanes may lie from their line, against its normal and along it. */
export interface Band {
  below: number
  above: number
}

/** On which side of the line, seen along its normal, the only wall lies; 0 without one or between two. */
export type WallSide = -1 | 0 | 1

/** The line's own axes. */
interface Axis {
  dir: SheetPoint
  normal: SheetPoint
  /** How far the line lies along its normal. */
  at: number
  from: number
  to: number
}

/** Between lanes and the face of a wall. */
const WALL_AIR = 0.8
/** How far along the line an obstacle or a wall may reach and still be beyond its end. */
const BEYOND_END = 0.2

/** The room between the walls beside the line, and between the jambs of the doorways that it passes. */
export function freeBand(line: Line, network: DrawnNetwork, walls: readonly Segment[]): Band {
  const axis = axisOf(line, network)
  const band = { below: Infinity, above: Infinity }
  for (const wall of walls) {
    const part = partBeside(axis, wall)
    if (!part) continue
    const across = part.map((point) => dot(point, axis.normal) - axis.at)
    const [lowest, highest] = [Math.min(...across), Math.max(...across)]
    // A wall on both sides is one that the line goes through, and one closer still is its own.
    if (lowest > WALL_REACH.least) band.above = Math.min(band.above, lowest)
    else if (highest < -WALL_REACH.least) band.below = Math.min(band.below, -highest)
  }
  return {
    below: Math.max(0, band.below - WALL_AIR),
    above: Math.max(0, band.above - WALL_AIR),
  }
}

/** The part of the segment between the ends of the axis; null without one. */
function partBeside({ dir, from, to }: Axis, [a, b]: Segment): Segment | null {
  const [atA, atB] = [dot(a, dir), dot(b, dir)]
  const low = Math.max(from + BEYOND_END, Math.min(atA, atB))
  const high = Math.min(to - BEYOND_END, Math.max(atA, atB))
  if (low > high) return null
  if (Math.abs(atB - atA) < 1e-6) return [a, b]

  const pointAt = (along: number): SheetPoint => {
    const share = (along - atA) / (atB - atA)
    return [a[0] + (b[0] - a[0]) * share, a[1] + (b[1] - a[1]) * share]
  }
  return [pointAt(low), pointAt(high)]
}

const PARALLEL = 0.02
const WALL_REACH = { least: 0.3, most: 8 }
/** How much of a wall must run beside the line; half of a short line is enough. */
const WALL_OVERLAP = 2

export function wallSide(line: Line, network: DrawnNetwork, walls: readonly Segment[]): WallSide {
  const axis = axisOf(line, network)
  const enough = Math.min(WALL_OVERLAP, (axis.to - axis.from) * 0.5)
  const sides = new Set<WallSide>()
  for (const [start, end] of walls) {
    if (distance(start, end) < 1e-6) continue
    if (Math.abs(cross(axis.dir, towards(start, end))) > PARALLEL) continue

    const ends = [dot(start, axis.dir), dot(end, axis.dir)]
    const overlap = Math.min(axis.to, Math.max(...ends)) - Math.max(axis.from, Math.min(...ends))
    const away = dot(start, axis.normal) - axis.at
    const isBeside = Math.abs(away) >= WALL_REACH.least && Math.abs(away) <= WALL_REACH.most
    if (isBeside && overlap >= enough) sides.add(away > 0 ? 1 : -1)
  }
  return sides.size === 1 ? [...sides][0]! : 0
}

/** Air between a bundle and an obstacle: less is in its way, and it moves on to the other. */
const NEAR = 0.4
const CLEAR = 0.5
/** How far obstacles may move a bundle. */
const MOST_MOVED = 9
const MOST_MOVES = 20
/** A cable ends at a soft obstacle that it reaches so closely. */
const AT_OBSTACLE = 0.3

/**
 * How far from the line its first lane lies, away from the wall, so that no obstacle is in the way of a
 * bundle of this width. 0 when there is none or nothing helps.
 */
export function clearObstacles(
  line: Line,
  width: number,
  wall: 1 | -1,
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  obstacles: readonly Obstacle[],
): number {
  if (obstacles.length === 0) return 0

  const axis = axisOf(line, network)
  const away = (point: SheetPoint): number => (axis.at - dot(point, axis.normal)) * wall
  const isBeside = besideLine(line, network)
  const own = line.runs.flatMap(({ cable }) => endsAndStops(cable, network, cables))
  const inTheWay = obstacles.filter((obstacle) => isBeside(obstacle.box) && !isEndOf(own, obstacle))
  const pending = new Set(
    inTheWay.map(({ box }) => {
      const across = cornersOf(box).map(away)
      return { from: Math.min(...across), to: Math.max(...across) }
    }),
  )

  const most = Math.min(MOST_MOVED, reachOfBranches(line, network, away) - CLEAR)
  let moved = 0
  for (let move = 0; move < MOST_MOVES; move++) {
    const hit = [...pending].find(
      ({ from, to }) => from < moved + width + NEAR && to > moved - NEAR,
    )
    if (!hit) break
    if (hit.to + CLEAR > most) pending.delete(hit)
    else moved = hit.to + CLEAR
  }
  return moved
}

/** Whether a cable that ends or stops at these points does so at the obstacle, and need not pass it. */
export function isEndOf(points: readonly SheetPoint[], { box, soft }: Obstacle): boolean {
  const around = inflate(box, AT_OBSTACLE)
  return soft === true && points.some((point) => segmentHitsBox(point, point, around))
}

/** Tells what lies between the ends of the line, and no further from it than `reach`. */
export function besideLine(
  line: Line,
  network: DrawnNetwork,
  reach = Infinity,
): (box: SheetBox) => boolean {
  const { dir, normal, at, from, to } = axisOf(line, network)
  return (box) => {
    const corners = cornersOf(box)
    const along = corners.map((corner) => dot(corner, dir))
    const across = corners.map((corner) => dot(corner, normal) - at)
    const isBetween = Math.max(...along) > from + BEYOND_END && Math.min(...along) < to - BEYOND_END
    return isBetween && Math.min(...across) < reach && Math.max(...across) > -reach
  }
}

function axisOf({ edges }: Line, { nodes }: DrawnNetwork): Axis {
  const { dir, normal, u } = leastBy(edges, ({ u, v }) => -distance(nodes[u]!, nodes[v]!))!
  const along = edges.flatMap((edge) => [dot(nodes[edge.u]!, dir), dot(nodes[edge.v]!, dir)])
  const at = dot(nodes[u]!, normal)
  return { dir, normal, at, from: Math.min(...along), to: Math.max(...along) }
}

/** How far the nearest end lies of what leaves the line away from the wall. */
function reachOfBranches(
  line: Line,
  { nodes, edges }: DrawnNetwork,
  away: (point: SheetPoint) => number,
): number {
  const own = new Set(line.edges.flatMap(({ u, v }) => [u, v]))
  const reaches = edges
    .filter((edge) => edge.line !== line && own.has(edge.u) !== own.has(edge.v))
    .map(({ u, v }) => away(nodes[own.has(u) ? v : u]!))
  return Math.min(...reaches.filter((reach) => reach > 0.1))
}

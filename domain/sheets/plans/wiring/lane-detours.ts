// Leads a lane around the lights and junction boxes that it would cross but does not join, where it could not
// move aside.
//
//           ┌───┐
//   ──○─────┘ ⊗ └─────○──

import type { SheetPoint } from '../../base/boxes.ts'
import type { Segment } from '../../base/segments.ts'
import type { LineRun } from './drawn-network.ts'
import { segDist } from './label-geometry.ts'
import type { LanePart } from './lane-ways.ts'
import type { Fixture } from './line-layout.ts'
import { between, cross, distance, dot, moved, towards } from './vectors.ts'

/** Between a light or box and the cable around it. */
const AIR = 0.4
/** Lanes may graze them. */
const GRAZED = 0.8

/** Between the way around and other lanes of the bundle, or walls. */
const LANE_AIR = 0.45

/**
 * The corners of the way around, in their order. Where other lanes or walls take the room for it, there is none.
 */
export function laneDetours(
  { run, from: a, to: b }: LanePart,
  fixtures: readonly Fixture[],
  walls: readonly Segment[],
): SheetPoint[] {
  const dir = towards(a, b)
  const crossed = fixtures
    .map(({ at, r }) => {
      const way = between(a, at)
      return { along: dot(way, dir), aside: cross(dir, way), r, reach: r + AIR }
    })
    .filter(({ along, aside, r, reach }) => {
      return Math.abs(aside) < GRAZED * r && along > reach && along < distance(a, b) - reach
    })
    .sort((one, other) => one.along - other.along)
  const across: SheetPoint = [-dir[1], dir[0]]
  const others = besideLane(run, across)
  const isPastOthers = (by: number): boolean =>
    run.pinned || !others.some((at) => at * by > 0 && Math.abs(at) < Math.abs(by) + LANE_AIR)
  return crossed.flatMap(({ along, aside, reach }) => {
    const [before, after] = [moved(a, dir, along - reach), moved(a, dir, along + reach)]
    const ways = [aside - reach, aside + reach]
      .filter(isPastOthers)
      .sort((one, other) => Math.abs(one) - Math.abs(other))
      .map((by) => [before, moved(before, across, by), moved(after, across, by), after] as const)
    const isOffWalls = ([, from, to]: (typeof ways)[number]): boolean =>
      walls.every((wall) => segDist(from, to, ...wall) >= LANE_AIR)
    return ways.find(isOffWalls) ?? []
  })
}

/** How far other lanes of its bundle lie from this one. */
function besideLane(run: LineRun, across: SheetPoint): number[] {
  const side = Math.sign(dot(across, run.edges[0]!.normal))
  const others = new Set(run.edges.flatMap(({ runs }) => runs))
  others.delete(run)
  return [...others].map(({ offset }) => (offset - run.offset) * side)
}

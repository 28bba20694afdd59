// Leads a lane around the lights that it would cross but does not feed, where it could not move aside.
//
//           ┌───┐
//   ──○─────┘ ⊗ └─────○──

import { leastBy } from '../../../room/lists.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import type { LanePart } from './lane-ways.ts'
import type { Fixture } from './line-layout.ts'
import { between, cross, distance, dot, moved, towards } from './vectors.ts'

/** Between the light and the cable around it. */
const AIR = 0.4
/** Lanes may graze a light. */
const GRAZED = 0.8

/** The corners of the way around, in their order. In a bundle there is no room for it. */
export function lightDetours(
  { run, from: a, to: b }: LanePart,
  lights: readonly Fixture[],
): SheetPoint[] {
  const isAlone = run.edges.every(({ runs }) => runs.length === 1)
  if (!isAlone && !run.pinned) return []

  const dir = towards(a, b)
  const crossed = lights
    .map(({ at, r }) => {
      const way = between(a, at)
      return { along: dot(way, dir), aside: cross(dir, way), r, reach: r + AIR }
    })
    .filter(({ along, aside, r, reach }) => {
      return Math.abs(aside) < GRAZED * r && along > reach && along < distance(a, b) - reach
    })
    .sort((one, other) => one.along - other.along)
  const across: SheetPoint = [-dir[1], dir[0]]
  return crossed.flatMap(({ along, aside, reach }) => {
    const by = leastBy([aside - reach, aside + reach], Math.abs)!
    const [before, after] = [moved(a, dir, along - reach), moved(a, dir, along + reach)]
    return [before, moved(before, across, by), moved(after, across, by), after]
  })
}

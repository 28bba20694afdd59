// The free place on any wall of a room that is nearest to a point of its plan. Millimetres.

import { distance, type Vec2, wallPoint } from '../../room/geometry.ts'
import type { PlacerWall } from './obstacles.ts'
import { POINT_FROM_CORNER, type RoomPlacer } from './placer.ts'
import type { PointSpec, Spot } from './points.ts'
import { steps } from './socket-rows.ts'

const NOISE = 1e-6

/** `accepts` sees each place that is nearer than the best one so far, with its distance. */
export function nearestSpot(
  placer: RoomPlacer,
  spec: PointSpec,
  target: Vec2,
  heightOn: (wall: PlacerWall) => number,
  accepts: (point: Vec2, away: number, spot: Spot) => boolean = () => true,
): Spot | null {
  let best: Spot | null = null
  let least = Number.POSITIVE_INFINITY
  for (const wall of placer.walls) {
    const z = heightOn(wall)
    for (const u of steps(POINT_FROM_CORNER, wall.length - POINT_FROM_CORNER)) {
      const point = wallPoint(wall, u)
      const away = apart(point, target)
      if (away >= least - NOISE) continue

      const spot = { wallId: wall.id, u, z }
      if (!accepts(point, away, spot) || !placer.isFree(spec, spot)) continue
      best = spot
      least = away
    }
  }
  return best
}

/** Without the noise of fitted walls, which would refuse a place at exactly the least distance. */
export function apart(a: Vec2, b: Vec2): number {
  return Math.round(distance(a, b) * 1e6) / 1e6
}

// Which wall of a room suits furniture, and where on it the free stretch lies. Millimetres.

import { dot } from '../../room/geometry.ts'
import { leastBy } from '../../room/lists.ts'
import type { Obstacle, ObstacleKind } from './clearances.ts'
import type { PlacerWall } from './obstacles.ts'
import type { RoomPlacer } from './placer.ts'

const UPRIGHT: readonly ObstacleKind[] = ['door', 'box', 'riser']
const NOISE = 1e-9

/** The longest stretch of the wall without doors, boxes, risers and windows at this height. */
export function freeSpan(
  placer: RoomPlacer,
  wall: PlacerWall,
  z: number,
): readonly [number, number] | null {
  const taken = placer
    .obstaclesOn(wall.id)
    .filter((obstacle) => interrupts(obstacle, z))
    .sort((a, b) => a.u0 - b.u0)

  const gaps: [number, number][] = []
  let from = 0
  for (const { u0, u1 } of taken) {
    gaps.push([from, Math.min(u0, wall.length)])
    from = Math.max(from, u1)
  }
  gaps.push([from, wall.length])
  return leastBy(
    gaps.filter(([start, end]) => end > start),
    ([start, end]) => start - end,
  )
}

function interrupts({ kind, z0, z1 }: Obstacle, z: number): boolean {
  return z0 <= z && (UPRIGHT.includes(kind) || (kind === 'window' && z <= z1))
}

/** Of the free stretch, else of the wall. */
export function middle(placer: RoomPlacer, wall: PlacerWall, z: number): number {
  const [from, to] = freeSpan(placer, wall, z) ?? [0, wall.length]
  return (from + to) / 2
}

/** The wall that looks at this one; null in a room without such a wall. */
export function opposite(placer: RoomPlacer, wall: PlacerWall): PlacerWall | null {
  const others = placer.walls.filter((other) => dot(other.normal, wall.normal) < -NOISE)
  return leastBy(others, (other) => dot(other.normal, wall.normal), NOISE)
}

/** The walls without doors and windows, the longest first; with windows or all when there are none. */
export function quietWalls(placer: RoomPlacer): PlacerWall[] {
  const without = (...kinds: ObstacleKind[]): PlacerWall[] =>
    placer.walls.filter(
      ({ id }) => !placer.obstaclesOn(id).some((obstacle) => kinds.includes(obstacle.kind)),
    )
  const choices = [without('door', 'window'), without('door'), placer.walls]
  const quiet = choices.find((walls) => walls.length > 0) ?? []
  return [...quiet].sort((a, b) => b.length - a.length)
}

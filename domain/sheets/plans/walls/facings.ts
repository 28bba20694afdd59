// Where walls of two rooms stand back to back: the wall between them is as thick as the gap that the
// flat's plan leaves. Plan millimetres.
//
//    room A   │▨▨▨│
//             │▨▨▨│   room B        lo ─ hi: what B's wall covers of A's
//             │▨▨▨│

import { DOOR_GAP_MM } from '../../../room/door-links.ts'
import { dot, type Polygon, planToWall, rad, wallPoint } from '../../../room/geometry.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import type { BlockRoom, PlanBlock } from '../block.ts'

export interface Facing {
  /** The block room from which the other wall is seen. */
  roomId: string
  wallIndex: number
  lo: number
  hi: number
  gap: number
}

export interface WallGaps {
  /** Two for each pair of walls, one from either side. */
  facings: readonly Facing[]
  /** What fills the gaps, one for each pair of walls. */
  quads: readonly Polygon[]
}

const MOST_TURNED = -Math.cos(rad(3))

/** None in a block of one room. */
export function wallGaps({ apartment, rooms }: PlanBlock): WallGaps {
  const facings: Facing[] = []
  const quads: Polygon[] = []
  if (!apartment) return { facings, quads }

  const walls = rooms.flatMap((room, i) => room.placed.walls.map((wall) => ({ room, i, wall })))
  for (const { room, i, wall } of walls) {
    for (const other of walls) {
      const facing = other.i === i ? null : facingOf(room, wall, other.wall)
      if (!facing) continue
      facings.push(facing)
      if (i < other.i) quads.push(quadOf(wall, facing))
    }
  }
  return { facings, quads }
}

function facingOf({ id }: BlockRoom, wall: PlacedWall, other: PlacedWall): Facing | null {
  if (dot(wall.dir, other.dir) > MOST_TURNED) return null

  const start = planToWall(wall, other.start)
  const gap = -start.v
  if (gap < 1 || gap > DOOR_GAP_MM) return null

  const end = planToWall(wall, other.end).u
  const lo = Math.max(0, Math.min(start.u, end))
  const hi = Math.min(wall.length, Math.max(start.u, end))
  return hi - lo < 1 ? null : { roomId: id, wallIndex: wall.index, lo, hi, gap }
}

function quadOf(wall: PlacedWall, { lo, hi, gap }: Facing): Polygon {
  return [
    wallPoint(wall, lo, -gap),
    wallPoint(wall, hi, -gap),
    wallPoint(wall, hi),
    wallPoint(wall, lo),
  ]
}

/** What stands behind this point of a room's wall; undefined for the street. */
export function facingAt(
  facings: readonly Facing[],
  roomId: string,
  wallIndex: number,
  u: number,
): Facing | undefined {
  return facings.find(
    (facing) =>
      facing.roomId === roomId &&
      facing.wallIndex === wallIndex &&
      facing.lo <= u &&
      u <= facing.hi,
  )
}

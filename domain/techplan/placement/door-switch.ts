// The place of a switch beside a door: on the side of the handle, where a hand finds it. A door that
// leaves no room there has it around the near corner, and behind its hinges only as a last resort.
// Millimetres.

import type { WallElement } from '../../records/room.ts'
import { aroundCorner, type PlacerDoor } from './obstacles.ts'
import type { DoorSwitch } from './placement-room.ts'
import type { RoomPlacer } from './placer.ts'
import type { PointSpec, Spot } from './points.ts'

export const SWITCH: PointSpec = { category: 'switch', type: 'switch' }
export const TWO_WAY: PointSpec = { ...SWITCH, switchKind: 'two_way' }

export const SWITCH_Z = 900
const FROM_DOOR = 200
const FROM_CORNER = 200
const REACH = 300
/** A door farther from the corner than this has its switch on its own wall or none. */
const CORNER_WITHIN = 500
/** A switch so near to the handle serves the door. */
const SERVES_DOOR = 700

export const isSwitch = ({ type }: WallElement): boolean => type === 'switch'

/** Where the switch of a door belongs. */
export function handlePoint(door: PlacerDoor): Spot {
  return besideDoor(door, door.away, FROM_DOOR, SWITCH_Z)
}

/** A place beyond the door's edge on one of its sides. */
export function besideDoor(
  { wallId, u0, u1 }: PlacerDoor,
  side: 1 | -1,
  gap: number,
  z: number,
): Spot {
  return { wallId, u: side === 1 ? u1 + gap : u0 - gap, z }
}

export function hasSwitch(placer: RoomPlacer, door: PlacerDoor): boolean {
  const corner = cornerPlace(placer, door)
  return (
    placer.near(isSwitch, handlePoint(door), SERVES_DOOR) ||
    (corner !== null && placer.near(isSwitch, corner))
  )
}

/** Proposes the switch at the first of its places that is free, and tells where. */
export function switchAtDoor(
  placer: RoomPlacer,
  door: PlacerDoor,
  spec: PointSpec,
  reason: string,
): DoorSwitch | null {
  const behind = door.away === 1 ? -1 : 1
  const corner = cornerPlace(placer, door)
  const places = [
    { ...handlePoint(door), dir: door.away },
    ...(corner ? [{ ...corner, dir: door.away }] : []),
    { ...besideDoor(door, behind, FROM_DOOR, SWITCH_Z), dir: behind },
  ] as const
  for (const place of places) {
    const u = placer.place(spec, { ...place, maxShift: REACH }, reason)
    if (u !== null) return { door, wallId: place.wallId, u, away: place.dir }
  }
  return null
}

/** Around the corner on the side of the handle; null when the door is not near that corner. */
export function cornerPlace(placer: RoomPlacer, { wallId, u0, u1, away }: PlacerDoor): Spot | null {
  const wall = placer.wall(wallId)
  const next = aroundCorner(placer.walls, wallId, away)
  const toCorner = away === 1 ? (wall?.length ?? 0) - u1 : u0
  if (!next || toCorner > CORNER_WITHIN) return null
  return { wallId: next.id, u: away === 1 ? FROM_CORNER : next.length - FROM_CORNER, z: SWITCH_Z }
}

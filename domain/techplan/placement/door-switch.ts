// The place of a switch beside a door: on the side of the handle, where a hand finds it. Millimetres.
//
//        ┌────────── third: around the corner, when the door leaves no room on its own wall
//        │  first
//   ─────┘ ▪ ╲    ▪ ──── second: behind the hinges
//             ╲

import type { WallElement } from '../../records/room.ts'
import { aroundCorner, type PlacerDoor } from './obstacles.ts'
import type { DoorSwitch } from './placement-room.ts'
import type { Place, PointSpec, RoomPlacer, Spot } from './placer.ts'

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
  const places: (Place & Pick<DoorSwitch, 'away'>)[] = [
    { ...handlePoint(door), away: door.away },
    { ...besideDoor(door, behind, FROM_DOOR, SWITCH_Z), away: behind },
  ]
  const corner = cornerPlace(placer, door)
  if (corner) places.push({ ...corner, away: door.away })

  for (const place of places) {
    const { wallId, away } = place
    const u = placer.place(spec, { ...place, dir: away, maxShift: REACH }, reason)
    if (u !== null) return { door, wallId, u, away }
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

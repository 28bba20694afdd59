// The place of a switch beside a door: on the side of the handle, where a hand finds it, and behind the
// hinges only when there is no room. Millimetres.

import type { Doorway } from '../../design/doorways.ts'
import type { WallElement } from '../../records/room.ts'
import type { DoorSwitch } from './placement-room.ts'
import type { RoomPlacer } from './placer.ts'
import type { PointSpec, Spot } from './points.ts'

export const SWITCH: PointSpec = { category: 'switch', type: 'switch' }
export const TWO_WAY: PointSpec = { ...SWITCH, switchKind: 'two_way' }

export const SWITCH_Z = 900
const FROM_DOOR = 200
const REACH = 300
/** A switch so near to the handle serves the door. */
const SERVES_DOOR = 700

export const isSwitch = ({ type }: WallElement): boolean => type === 'switch'

/** Where the switch of a door belongs. */
export function handlePoint(door: Doorway): Spot {
  return besideDoor(door, door.away, FROM_DOOR, SWITCH_Z)
}

/** A place beyond the door's edge on one of its sides. */
export function besideDoor(
  { wallId, u0, u1 }: Doorway,
  side: 1 | -1,
  gap: number,
  z: number,
): Spot {
  return { wallId, u: side === 1 ? u1 + gap : u0 - gap, z }
}

export function hasSwitch(placer: RoomPlacer, door: Doorway): boolean {
  return placer.near(isSwitch, handlePoint(door), SERVES_DOOR)
}

/** Proposes the switch at the first of its places that is free, and tells where. */
export function switchAtDoor(
  placer: RoomPlacer,
  door: Doorway,
  spec: PointSpec,
  reason: string,
): DoorSwitch | null {
  const behind = door.away === 1 ? -1 : 1
  const places = [
    { ...handlePoint(door), dir: door.away },
    { ...besideDoor(door, behind, FROM_DOOR, SWITCH_Z), dir: behind },
  ] as const
  for (const place of places) {
    const u = placer.place(spec, { ...place, maxShift: REACH }, reason)
    if (u !== null) return { door, u }
  }
  return null
}

// By which doors people come in: into the flat, and into each of its rooms.

import type { RoomKind } from '../../records/room.ts'
import { leastBy } from '../../room/lists.ts'
import type { PlacerDoor } from './obstacles.ts'

const HALLS: readonly (RoomKind | null)[] = ['hall', 'corridor']
const OUTSIDE: readonly (RoomKind | null)[] = [null, 'balcony']

/** The widest door of a hall that leads to no other room; an opening only where there is no such door. */
export function entranceOf(doors: readonly PlacerDoor[]): PlacerDoor | null {
  const outer = doors.filter(({ behind }) => behind === null)
  return widest(outer.filter(({ isOpening }) => !isOpening)) ?? widest(outer)
}

/** From a hall where there is one behind a door, else from another room. */
export function wayInto(doors: readonly PlacerDoor[]): PlacerDoor | null {
  return (
    widest(doors.filter(({ behind }) => HALLS.includes(behind))) ??
    widest(doors.filter(({ behind }) => !OUTSIDE.includes(behind))) ??
    widest(doors)
  )
}

function widest(doors: readonly PlacerDoor[]): PlacerDoor | null {
  return leastBy(doors, ({ u0, u1 }) => u0 - u1)
}

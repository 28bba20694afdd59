// Over which switch the box of a room's lights hangs. Millimetres.

import { leastBy } from '../../room/lists.ts'
import type { Doorway } from '../doorways.ts'
import { ceilingAt, hungOn, SAME_MM, type WiringPoint, type WiringRoom, wallOf } from './points.ts'

const SWITCH_FROM_DOOR = 200
const SWITCH_ELEVATION = 900

/**
 * The switch of the group at the door by which people come in. Where the group has none, one is made
 * up beside the door: the room's lights need a box, and the crew a place for the switch.
 */
export function entrySwitchAnchor(
  room: WiringRoom,
  points: readonly WiringPoint[],
  door: Doorway | null,
): WiringPoint | null {
  const switches = points.filter(({ kind }) => kind === 'switch')
  if (switches.length === 0) return madeUpSwitch(room, door)
  if (!door) return switches[0]!

  const { perimeter } = room
  const from = perimeter.placeOf(door.wallId, door.u0)
  const to = perimeter.placeOf(door.wallId, door.u1)
  return leastBy(
    switches,
    ({ wallId, offset }) => perimeter.toStretch(perimeter.placeOf(wallId, offset), from, to),
    SAME_MM,
  )
}

function madeUpSwitch(room: WiringRoom, door: Doorway | null): WiringPoint | null {
  const wall = (door && wallOf(room, door.wallId)) ?? room.placed.walls[0]
  if (!wall) return null

  const offset = door ? besideDoor(door, wall.length) : SWITCH_FROM_DOOR
  return {
    id: `sw:${room.pr}`,
    pr: room.pr,
    roomId: room.roomId,
    wallId: wall.wallId,
    offset: Math.round(hungOn(wall, offset)),
    elevation: SWITCH_ELEVATION,
    kind: 'switch',
    ceilingMm: ceilingAt(room.room, wall.wallId),
  }
}

/** On the side of the door with more wall. */
function besideDoor({ u0, u1 }: Doorway, wallLength: number): number {
  const moreAfter = u0 <= wallLength - u1 + SAME_MM
  return moreAfter ? u1 + SWITCH_FROM_DOOR : u0 - SWITCH_FROM_DOOR
}

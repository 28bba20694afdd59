// The doors that two rooms of a flat share. Mostly only one room has such a door in its record, but on
// the other side of the wall it is a doorway all the same: nothing stands in it, and its light switch
// hangs beside it. Millimetres along the walls.

import { flatLayout } from '../../design/flat-layout.ts'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { analysisOf } from '../../design/room-analysis.ts'
import { roomKindOf } from '../../estimate/room-kind.ts'
import type { RoomKind } from '../../records/room.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { leastBy } from '../../room/lists.ts'
import { doorOf, type PlacerDoor } from './obstacles.ts'

/** Shared doors as each room sees them, by its measured id; none for rooms without a place on the plan. */
export function flatDoorways(
  rooms: readonly DesignRoom[],
): ReadonlyMap<string, readonly PlacerDoor[]> {
  const layout = flatLayout(rooms)
  const placed = new Map(layout?.placed.map(({ roomId, room }) => [roomId, room]))
  const doorways = new Map<string, PlacerDoor[]>(rooms.map(({ room }) => [room.id, []]))
  for (const { roomIds, wallIds, offsets, elementIds } of layout?.doors ?? []) {
    const [own, behind] = [placed.get(roomIds[0])!, placed.get(roomIds[1])!]
    const resolved = analysisOf(own).elements.find(({ element }) => element.id === elementIds[0])
    if (!resolved || !acceptedElement(resolved.element)) continue

    const door = doorOf(resolved, roomKindOf(behind))
    const half = resolved.width / 2
    doorways.get(own.id)?.push(door)
    doorways.get(behind.id)?.push({
      ...door,
      wallId: wallIds[1],
      u0: offsets[1] - half,
      u1: offsets[1] + half,
      away: door.away === 1 ? -1 : 1,
      to: roomKindOf(own),
    })
  }
  return doorways
}

/**
 * The door by which one comes in: the widest, but not one to a balcony, and in the room by which one enters
 * the flat the one that leads out of it. A balcony that nobody put on the plan shows itself by its door: it
 * leads nowhere from a room with another one to the hall.
 */
export function mainDoorOf(
  kind: RoomKind,
  doors: readonly PlacerDoor[],
  rooms: readonly DesignRoom[],
): PlacerDoor | null {
  const isFirst = isEntry(kind, rooms)
  const outward = isFirst ? doors.filter(({ hasLeaf, to }) => hasLeaf && to === null) : []
  const fromHall = !isFirst && doors.some(({ to }) => to === 'hall' || to === 'corridor')
  const inward = doors.filter(({ to }) => to !== 'balcony' && !(fromHall && to === null))
  const likely = [outward, inward].find((choices) => choices.length > 0) ?? doors
  return leastBy(likely, ({ u0, u1 }) => u0 - u1)
}

/** The hall, or a corridor in a flat without one. */
function isEntry(kind: RoomKind, rooms: readonly DesignRoom[]): boolean {
  if (kind !== 'corridor') return kind === 'hall'
  return !rooms.some(({ room }) => roomKindOf(room) === 'hall')
}

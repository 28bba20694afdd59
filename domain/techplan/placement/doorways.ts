// The doors that two rooms of a flat share. Mostly only one room has such a door in its record, but on
// the other side of the wall it is a doorway all the same: nothing stands in it, and its light switch
// hangs beside it. Millimetres along the walls.

import { flatLayout } from '../../design/flat-layout.ts'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { roomKindOf } from '../../estimate/room-kind.ts'
import { analysisOf } from '../../room/analysis.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { doorOf, type PlacerDoor } from './obstacles.ts'

/** Shared doors as each room sees them, by its measured id; none for rooms without a place on the plan. */
export function flatDoorways(
  rooms: readonly DesignRoom[],
): ReadonlyMap<string, readonly PlacerDoor[]> {
  const layout = flatLayout(rooms)
  const placed = new Map(layout?.placed.map(({ roomId, room }) => [roomId, room]))
  const kindOf = (roomId: string) => roomKindOf(placed.get(roomId)!)
  const doorways = new Map<string, PlacerDoor[]>(rooms.map(({ room }) => [room.id, []]))
  for (const { roomIds, wallIds, offsets, elementIds } of layout?.doors ?? []) {
    const resolved = analysisOf(placed.get(roomIds[0])!).elements.find(
      ({ element }) => element.id === elementIds[0],
    )
    if (!resolved || !acceptedElement(resolved.element)) continue

    const door = doorOf(resolved, kindOf(roomIds[1]))
    const half = resolved.width / 2
    doorways.get(roomIds[0])?.push(door)
    doorways.get(roomIds[1])?.push({
      ...door,
      behind: kindOf(roomIds[0]),
      wallId: wallIds[1],
      u0: offsets[1] - half,
      u1: offsets[1] + half,
      away: door.away === 1 ? -1 : 1,
    })
  }
  return doorways
}

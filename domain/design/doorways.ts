// The doors of a flat as each of its rooms sees them. Mostly only one of two rooms has their door in its
// record, but on the other side of the wall it is a doorway all the same: nothing stands in it, people
// come in by it, and its light switch hangs beside it. Millimetres along the walls.

import { doorHingeAtStart } from '../drawing/element-marks.ts'
import { roomKindOf } from '../estimate/room-kind.ts'
import type { RoomKind } from '../records/room.ts'
import { analysisOf, type RoomAnalysis } from '../room/analysis.ts'
import type { ResolvedElement } from '../room/elements.ts'
import { acceptedElement, DOORWAY_TYPES } from '../room/kinds.ts'
import { flatLayout } from './flat-layout.ts'
import type { DesignRoom } from './project-rooms.ts'

export interface Doorway {
  wallId: string
  /** Where it starts and ends along the wall. */
  u0: number
  u1: number
  /** The same above the floor. */
  z0: number
  z1: number
  /** Along the wall away from the door, on the side of its handle. */
  away: 1 | -1
  isOpening: boolean
  /** The room that it leads to on the flat's plan; null for none. */
  behind: RoomKind | null
}

/** The doors of each room by its measured id: those of its record, then those that only other rooms have. */
export function flatDoorways(
  rooms: readonly DesignRoom[],
): ReadonlyMap<string, readonly Doorway[]> {
  const shared = sharedDoorways(rooms)
  return new Map(
    rooms.map(({ room }) => [room.id, roomDoorways(analysisOf(room), shared.get(room.id))]),
  )
}

export function roomDoorways(
  { elements }: Pick<RoomAnalysis, 'elements'>,
  shared: readonly Doorway[] = [],
): Doorway[] {
  const own = elements
    .filter(({ element }) => DOORWAY_TYPES.includes(element.type) && acceptedElement(element))
    .map((resolved) => {
      const door = doorwayOf(resolved, null)
      return { ...door, behind: shared.find((other) => isSame(other, door))?.behind ?? null }
    })
  return [...own, ...shared.filter((door) => !own.some((other) => isSame(other, door)))]
}

/** The doors that join rooms on the flat's plan, on the walls of both. */
function sharedDoorways(rooms: readonly DesignRoom[]): Map<string, Doorway[]> {
  const layout = flatLayout(rooms)
  const placed = new Map(layout?.placed.map(({ roomId, room }) => [roomId, room]))
  const kindOf = (roomId: string) => roomKindOf(placed.get(roomId)!)
  const doorways = new Map<string, Doorway[]>(rooms.map(({ room }) => [room.id, []]))
  for (const { roomIds, wallIds, offsets, elementIds } of layout?.doors ?? []) {
    const resolved = analysisOf(placed.get(roomIds[0])!).elements.find(
      ({ element }) => element.id === elementIds[0],
    )
    if (!resolved || !acceptedElement(resolved.element)) continue

    const door = doorwayOf(resolved, kindOf(roomIds[1]))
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

function doorwayOf(resolved: ResolvedElement, behind: RoomKind | null): Doorway {
  const { element, wall, offset, width, elevation, height } = resolved
  return {
    wallId: wall.wallId,
    u0: offset,
    u1: offset + width,
    z0: elevation,
    z1: elevation + height,
    away: doorHingeAtStart(resolved) ? 1 : -1,
    isOpening: element.type === 'opening',
    behind,
  }
}

function isSame(a: Doorway, b: Doorway): boolean {
  return a.wallId === b.wallId && a.u0 < b.u1 && b.u0 < a.u1
}

// Which of a project's rooms a record means. The project gives each room an id of its own beside the
// id that the measured room carries, and stored places name a room by either.

import type { Room } from '../records/room.ts'
import type { TechPlanPlace } from '../records/tech-plan.ts'

/** What engineering reads of a project's room. */
export interface DesignRoom {
  id: string
  room: Room
}

/** The room with this project id, or else the one whose measured room has it; null for neither. */
export function findProjectRoom<Entry extends DesignRoom>(
  rooms: readonly Entry[],
  roomId: string,
): Entry | null {
  return (
    rooms.find((entry) => entry.id === roomId) ??
    rooms.find((entry) => entry.room.id === roomId) ??
    null
  )
}

/**
 * The place with its room by the project's id. Null when nobody marked it, and when its room or wall
 * was deleted since: then the usual place holds again.
 */
export function markedPlace<Place extends TechPlanPlace>(
  rooms: readonly DesignRoom[],
  place: Place | null | undefined,
): Place | null {
  const home = place && findProjectRoom(rooms, place.roomId)
  const isThere = home?.room.walls.some(({ id }) => id === place?.wallId)
  return place && home && isThere ? { ...place, roomId: home.id } : null
}

// Walls as elevations, in one line each, for tests.

import type { Room, WallElement } from '../../../records/room.ts'
import { analyzeRoom } from '../../../room/analysis.ts'
import { hall } from '../../../room/test-rooms.ts'
import { type WallElevation, wallElevationData } from './wall-data.ts'

/** The first wall of a room, 4 m long unless `fields` say otherwise. */
export function wallWith(
  elements: readonly (Partial<WallElement> & Pick<WallElement, 'type'>)[],
  fields: Partial<Room> = {},
): WallElevation {
  return wallsOf(hall(elements, fields))[0]!
}

export function wallsOf(room: Room): WallElevation[] {
  const { solved, elements } = analyzeRoom(room)
  return solved.walls.map((wall) => wallElevationData(room, wall, wall.index + 1, elements, false))
}

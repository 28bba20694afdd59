// A doorway that a crew measured from one of its two rooms stands in the wall of the other, too, where
// nobody may look for a cable. Without the flat's plan nobody knows where.

import type { Room, WallElement } from '../../records/room.ts'
import { analysisOf } from '../../room/analysis.ts'
import type { DoorLink } from '../../room/door-links.ts'
import { apartmentLayout } from '../../room/layout.ts'
import type { SheetRoom } from '../plans/flat-blocks.ts'

/** The rooms with such doorways as openings. */
export function withNeighbourDoors(entries: readonly SheetRoom[]): SheetRoom[] {
  const rooms = entries.map(({ room }) => room)
  const solved = new Map(rooms.map((room) => [room.id, analysisOf(room).solved]))
  const { doors } = apartmentLayout(rooms, { solved })
  return entries.map((entry) => {
    const { elements = [] } = entry.room
    const openings = doors.flatMap((link) => openingBehind(link, entry.room, rooms))
    if (openings.length === 0) return entry
    return { ...entry, room: { ...entry.room, elements: [...elements, ...openings] } }
  })
}

function openingBehind(
  { roomIds, wallIds, offsets, elementIds, width }: DoorLink,
  { id, elements = [] }: Room,
  rooms: readonly Room[],
): WallElement[] {
  const isMeasuredHere = elements.some((element) => elementIds.includes(element.id))
  if (roomIds[1] !== id || isMeasuredHere) return []

  const neighbour = rooms.find((room) => room.id === roomIds[0])
  const door = neighbour?.elements?.find((element) => element.id === elementIds[0])
  if (!door) return []

  const offset = Math.max(0, Math.round(offsets[1] - width / 2))
  return [{ ...door, id: `${door.id}-behind`, type: 'opening', wallId: wallIds[1], offset }]
}

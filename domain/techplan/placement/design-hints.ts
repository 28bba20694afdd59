// What a designer's project says about each room, as plain texts. Only files that someone applied to a
// room speak about it: nobody has vouched for the others.

import type { DesignRoom } from '../../design/project-rooms.ts'
import { designPlaces, designRoomSources, matchDesignRooms } from '../../readings/places.ts'
import { designRoomNotes } from '../../readings/room-notes.ts'
import type { DesignRefView } from '../../records/design-files.ts'

/** By project-room id; rooms without hints are left out. */
export function designHintsByRoom(
  refs: readonly DesignRefView[],
  rooms: readonly DesignRoom[],
): Record<string, string[]> {
  if (refs.every(({ appliedRooms }) => appliedRooms.length === 0)) return {}

  const matches = matchDesignRooms(designPlaces(refs), rooms)
  const hints = rooms.map(({ id }): [string, string[]] => {
    const applied = refs.filter(({ appliedRooms }) => appliedRooms.includes(id))
    const sources = designRoomSources(refs, id, matches).filter(({ refId }) =>
      applied.some((ref) => ref.id === refId),
    )
    const { extras, notes } = designRoomNotes(sources)
    return [id, [...extras, ...notes]]
  })
  return Object.fromEntries(hints.filter(([, texts]) => texts.length > 0))
}

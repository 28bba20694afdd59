// Which rooms of a project a design speaks about.
// A file is uploaded for one room, or for the whole flat; rooms read in files of the second kind are
// gathered into places, one for each name, and places are matched to rooms.

import type { DesignRoom } from '../design/project-rooms.ts'
import { roomKindOf } from '../estimate/room-kind.ts'
import { foldName } from '../language/stems.ts'
import { DESIGN_PDF, type DesignRefView } from '../records/design-files.ts'
import type { RoomKind } from '../records/room.ts'
import { groupBy } from '../room/lists.ts'
import { type DesignSource, designFileSources, readPages } from './design-files.ts'
import { DESIGN_ROOM_KIND_LABELS } from './labels.ts'

/** A room that files about the whole flat show. */
export interface DesignPlace {
  /** The same in every reading of the room: "name:кухня". A room without a name has one reading. */
  key: string
  title: string
  roomName: string | null
  roomKind: RoomKind | null
  sources: DesignSource[]
}

export interface DesignPlaceMatch {
  place: DesignPlace
  /** The project room's id. */
  roomId: string | null
}

/**
 * Rooms of like use, which a designer and a crew may name differently. An official floor plan tells
 * toilets from bathrooms; a designer may call either a «санузел».
 */
export const DESIGN_KIND_GROUPS: Record<RoomKind, RoomKind | null> = {
  kitchen: 'kitchen',
  bathroom: 'bathroom',
  toilet: 'bathroom',
  bedroom: 'living',
  living: 'living',
  hall: 'hall',
  corridor: 'hall',
  balcony: 'balcony',
  other: null,
}

/** In the order in which the rooms are first read. */
export function designPlaces(refs: readonly DesignRefView[]): DesignPlace[] {
  const places = new Map<string, DesignPlace>()

  for (const ref of refs) {
    if (ref.roomId !== null) continue
    for (const { page, reading } of readPages(ref)) {
      reading.rooms.forEach((room, index) => {
        const source = { refId: ref.id, page, room }
        const key = room.roomName
          ? `name:${foldName(room.roomName)}`
          : `ref:${ref.id}:${page}:${index + 1}`
        const place = places.get(key)
        if (place) {
          place.sources.push(source)
          place.roomKind ??= room.roomKind
        } else {
          const { roomKind } = room
          const roomName = room.roomName || null
          const title = roomName ?? titleWithoutName(ref, page, roomKind)
          places.set(key, { key, title, roomName, roomKind, sources: [source] })
        }
      })
    }
  }
  return [...places.values()]
}

/** "Санузел — проект.pdf, стр. 3" */
function titleWithoutName(
  { fileName, contentType }: DesignRefView,
  page: number,
  kind: RoomKind | null,
): string {
  const room = kind ? DESIGN_ROOM_KIND_LABELS[kind] : 'Без названия'
  const file = contentType === DESIGN_PDF ? `${fileName}, стр. ${page}` : fileName
  return `${room} — ${file}`
}

/**
 * One match for each place, in order; a room goes to one place at most. Equal names match first, then
 * a place and a room that are the only ones of their kind, then the only ones of like use.
 */
export function matchDesignRooms(
  places: readonly DesignPlace[],
  rooms: readonly DesignRoom[],
): DesignPlaceMatch[] {
  const matches = places.map((place): DesignPlaceMatch => ({ place, roomId: null }))
  const free = new Set(rooms)
  const match = (found: DesignPlaceMatch, room: DesignRoom) => {
    found.roomId = room.id
    free.delete(room)
  }

  const named = groupBy(rooms, ({ room }) => foldName(room.name))
  for (const found of matches) {
    const { roomName } = found.place
    const room = roomName ? named.get(foldName(roomName))?.shift() : undefined
    if (room) match(found, room)
  }

  // One pair leaves nothing of its kind, so counting once before each pass is enough.
  const matchOnlyOnes = (keyOf: (kind: RoomKind) => RoomKind | null) => {
    const open = matches.filter(({ roomId }) => roomId === null)
    const openPlaces = groupBy(open, ({ place }) => keyOf(kindOfPlace(place)))
    const openRooms = groupBy(free, ({ room }) => keyOf(roomKindOf(room)))
    for (const [key, found] of openPlaces) {
      const candidates = openRooms.get(key)
      if (key !== null && found.length === 1 && candidates?.length === 1)
        match(found[0], candidates[0])
    }
  }
  matchOnlyOnes((kind) => (kind === 'other' ? null : kind))
  matchOnlyOnes((kind) => DESIGN_KIND_GROUPS[kind])

  return matches
}

function kindOfPlace({ roomName, roomKind }: DesignPlace): RoomKind {
  return roomKind ?? roomKindOf({ name: roomName ?? '' })
}

/** All that the design says about a room: its own files first, then what is matched to it. */
export function designRoomSources(
  refs: readonly DesignRefView[],
  roomId: string,
  matches: readonly DesignPlaceMatch[] = [],
): DesignSource[] {
  return [
    ...refs.filter((ref) => ref.roomId === roomId).flatMap(designFileSources),
    ...matches.filter((match) => match.roomId === roomId).flatMap(({ place }) => place.sources),
  ]
}

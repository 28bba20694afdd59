// Which measured room is which place of the flat's official floor plan, and how their areas compare.
// The plan's sizes never become measurements. Areas are square metres.

import { roundQuantity, roundTo } from '../estimate/money.ts'
import { roomKindOf } from '../estimate/room-kind.ts'
import { foldName } from '../language/stems.ts'
import { formatNumberRu } from '../language/words.ts'
import { BTI_AREA_TOLERANCE, type RoomBtiLink } from '../records/floor-plan.ts'
import type { Room, RoomKind } from '../records/room.ts'
import { analyzeRoom } from '../room/analysis.ts'
import { computeQuantity } from '../room/quantities.ts'
import type { BtiPlace } from './floor-plan-places.ts'

/**
 * `bti.name` is compared with the title of a place, number included. Rooms are tracked by object
 * identity while matching, so two refs to one room would count as two rooms.
 */
export interface BtiRoomRef {
  id: string
  room: Room
  bti?: RoomBtiLink | undefined
}

/**
 * `roomId` is null when no room was found for the place.
 */
export interface BtiMatch {
  place: BtiPlace
  roomId: string | null
}

/**
 * `measuredM2` is rounded for display, while `diff` and `off` come from the unrounded area.
 */
export interface BtiAreaCheck {
  roomId: string
  roomName: string
  place: BtiPlace
  planM2: number
  measuredM2: number
  approximate: boolean
  /** Measured less plan, as a part of the plan. */
  diff: number
  /** The difference is more than measuring explains. */
  off: boolean
}

/** Rooms of like use, which a plan and a crew may name differently. */
const KIND_GROUPS: Record<RoomKind, string | null> = {
  kitchen: 'kitchen',
  bathroom: 'bathroom',
  toilet: 'toilet',
  bedroom: 'living',
  living: 'living',
  hall: 'hall',
  corridor: 'hall',
  balcony: 'balcony',
  other: null,
}

/** Above this relative difference two areas can't be the same room. */
const MATCH_AREA_TOLERANCE = 0.2

/** One match for each place, in order; a room goes to one place at most. */
export function matchBtiRooms(
  places: readonly BtiPlace[],
  rooms: readonly BtiRoomRef[],
): BtiMatch[] {
  // A fresh area cache for each call, so a room changed between calls is analysed again.
  return matchRooms(places, rooms, floorAreas()).map(({ place, room }) => ({
    place,
    roomId: room?.id ?? null,
  }))
}

/** The places that the project has no room for yet. */
export function btiRoomsToAdd(
  places: readonly BtiPlace[],
  rooms: readonly BtiRoomRef[],
): BtiPlace[] {
  return matchBtiRooms(places, rooms).flatMap(({ place, roomId }) => (roomId ? [] : [place]))
}

export function btiAreaChecks(
  places: readonly BtiPlace[],
  rooms: readonly BtiRoomRef[],
): BtiAreaCheck[] {
  // Matching and comparing share this cache, so a room analysed for its area in `matchRooms` isn't
  // analysed again below.
  const areaOf = floorAreas()

  return matchRooms(places, rooms, areaOf).flatMap(({ place, room }) => {
    // A balcony can be matched, but its area is never compared.
    const area = room && place.kind !== 'balcony' ? areaOf(room) : null
    if (!room || !area || place.areaM2 === null) return []

    // Positive when the room measures larger: 10.62 against 10 gives 0.062. The 1e-9 below keeps
    // floating-point error from marking a difference equal to the tolerance as off.
    const diff = (area.m2 - place.areaM2) / place.areaM2
    return [
      {
        roomId: room.id,
        roomName: room.room.name,
        place,
        planM2: place.areaM2,
        measuredM2: roundQuantity(area.m2),
        approximate: area.approximate,
        diff,
        off: Math.abs(diff) > BTI_AREA_TOLERANCE + 1e-9,
      },
    ]
  })
}

/** "Кухня: по плану 10 м², по замерам 10,6 м² (+6%) — проверьте замеры" */
export function btiCheckText(check: BtiAreaCheck): string {
  const percent = Math.round(check.diff * 100)
  // The sign follows the rounded percentage, so 0.003 reads "±0%". The minus is typographic, which
  // is why the number itself is written through `Math.abs`.
  const sign = percent > 0 ? '+' : percent < 0 ? '−' : '±'
  const measured = `${check.approximate ? '≈ ' : ''}${btiArea(check.measuredM2)}`

  return (
    `${check.roomName}: по плану ${btiArea(check.planM2)}, по замерам ${measured} ` +
    `(${sign}${Math.abs(percent)}%) — ${check.off ? 'проверьте замеры' : 'сходится'}`
  )
}

export function btiArea(areaM2: number): string {
  return `${formatNumberRu(roundTo(areaM2, 1))} м²`
}

interface FloorArea {
  m2: number
  approximate: boolean
}

/** Floor areas of measured rooms; each room is analysed once, and only when it is asked for. */
function floorAreas(): (ref: BtiRoomRef) => FloorArea | null {
  // Null is stored too, for a room without an area; undefined means that the room wasn't asked for
  // yet.
  const known = new Map<BtiRoomRef, FloorArea | null>()

  return (ref) => {
    let area = known.get(ref)
    if (area === undefined) {
      area = floorArea(ref.room)
      known.set(ref, area)
    }
    return area
  }
}

/**
 * Null for a room without walls, and for an area that can't be computed or isn't above zero.
 */
function floorArea(room: Room): FloorArea | null {
  if (room.walls.length === 0) return null

  const query = { formula: 'floor_area', roomId: room.id } as const
  const { value, approximate } = computeQuantity(analyzeRoom(room), query)
  return value !== null && value > 0 ? { m2: value, approximate } : null
}

interface Pairing {
  place: BtiPlace
  room: BtiRoomRef | null
}

/**
 * Goes from the surest evidence to the weakest: the link, the name, the only one of a group, the
 * nearest area. Each pass sees only what the earlier ones left, so changing their order changes
 * the matches.
 */
function matchRooms(
  places: readonly BtiPlace[],
  rooms: readonly BtiRoomRef[],
  areaOf: (ref: BtiRoomRef) => FloorArea | null,
): Pairing[] {
  const pairings: Pairing[] = places.map((place) => ({ place, room: null }))
  // A set keeps the order of `rooms`, so of several fitting rooms the earliest is taken.
  const free = new Set(rooms)
  const open = () => pairings.filter(({ room }) => room === null)
  const pair = (pairing: Pairing, room: BtiRoomRef | undefined) => {
    // The area pass relies on this guard: a place or a room can stand in several candidates, and
    // only the first of them may count.
    if (!room || pairing.room || !free.has(room)) return
    pairing.room = room
    free.delete(room)
  }
  const firstFree = (fitting: (ref: BtiRoomRef) => boolean) => [...free].find(fitting)

  for (const pairing of pairings) {
    const title = foldName(pairing.place.title)
    pair(
      pairing,
      firstFree(({ bti }) => bti !== undefined && foldName(bti.name) === title),
    )
  }
  for (const pairing of open()) {
    // The bare name counts as well as the numbered title, so a room "Комната" can match the place
    // "Комната 1".
    const names = [pairing.place.title, pairing.place.name].map(foldName)
    pair(
      pairing,
      firstFree(({ room }) => names.includes(foldName(room.name))),
    )
  }
  for (const pairing of open()) {
    const group = KIND_GROUPS[pairing.place.kind]
    if (group === null) continue
    // Counted afresh for each place. A bedroom and a living room share a group, so together they
    // are two and are left to the area pass.
    const samePlaces = open().filter(({ place }) => KIND_GROUPS[place.kind] === group)
    const sameRooms = [...free].filter((ref) => groupOfRoom(ref) === group)
    if (samePlaces.length === 1 && sameRooms.length === 1) pair(pairing, sameRooms[0])
  }

  // Candidates of all open places are collected before any is paired, so the order of the places
  // doesn't decide. With places of 10 and 11 m² and one room of 10.8, the second place gets it:
  // 1.8% off against 8%.
  const candidates = open().flatMap((pairing) =>
    areaCandidates(pairing.place, free, areaOf).map((found) => ({ ...found, pairing })),
  )
  candidates.sort((a, b) => a.difference - b.difference)
  for (const { pairing, room } of candidates) pair(pairing, room)

  return pairings
}

/**
 * The free rooms of the same group whose area is near enough, measured as a part of the plan's
 * area: for 10 m², 11.5 is kept (0.15) and 12.5 is dropped (0.25).
 */
function areaCandidates(
  { kind, areaM2 }: BtiPlace,
  rooms: Iterable<BtiRoomRef>,
  areaOf: (ref: BtiRoomRef) => FloorArea | null,
): { room: BtiRoomRef; difference: number }[] {
  const group = KIND_GROUPS[kind]
  if (group === null || areaM2 === null) return []

  return [...rooms].flatMap((room) => {
    // The group is checked first, so rooms of other groups aren't analysed at all. A room without
    // an area gets an infinite difference and drops out.
    const area = groupOfRoom(room) === group ? areaOf(room) : null
    const difference = area ? Math.abs(area.m2 - areaM2) / areaM2 : Number.POSITIVE_INFINITY
    return difference <= MATCH_AREA_TOLERANCE ? [{ room, difference }] : []
  })
}

function groupOfRoom({ room }: BtiRoomRef): string | null {
  return KIND_GROUPS[roomKindOf(room)]
}

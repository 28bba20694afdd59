// What a room is for: its own kind, or a guess from its Russian name.

import { hasStem, normText, type Stem } from '../language/stems.ts'
import type { Room, RoomKind } from '../records/room.ts'

/** The first row that matches wins: «Гостиная-кухня» is a kitchen. */
const KIND_BY_NAME: readonly (readonly [RoomKind, readonly Stem[]])[] = [
  ['bathroom', ['ванн', 'сануз', 'с/у', 'душев']],
  ['toilet', ['туалет', 'уборн', 'wc']],
  ['kitchen', ['кухн', 'кухон']],
  ['corridor', ['коридор']],
  ['hall', ['прихож', 'холл', 'тамбур']],
  ['balcony', ['балкон', 'лоджи']],
  ['bedroom', ['спальн', 'детск']],
  ['living', ['гостин', 'зал', 'кабинет']],
]

const DRY_KINDS: readonly RoomKind[] = ['bedroom', 'living', 'other']

export function roomKindOf(room: Pick<Room, 'kind' | 'name'>): RoomKind {
  if (room.kind) return room.kind

  const name = normText(room.name)
  return KIND_BY_NAME.find(([, stems]) => hasStem(name, stems))?.[0] ?? 'other'
}

export function isDryRoom(room: Pick<Room, 'kind' | 'name'>): boolean {
  return DRY_KINDS.includes(roomKindOf(room))
}

/** Whether the room's record calls it a bathroom or a toilet; names don't count here. */
export function isWetRoom(room: Pick<Room, 'kind'>): boolean {
  return room.kind === 'bathroom' || room.kind === 'toilet'
}

/** Whether trunk cables may cross the middle of the room instead of keeping to its walls. */
export function isTransitRoom({ room }: { room: Pick<Room, 'kind' | 'name'> }): boolean {
  const kind = roomKindOf(room)
  return kind === 'corridor' || kind === 'hall'
}

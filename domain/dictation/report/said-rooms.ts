// Which rooms the words of a clause name.

import type { ReportClause } from './clause.ts'
import type { ClauseWords } from './clause-words.ts'
import { conceptsOf } from './concepts.ts'
import { type RoomProfile, roomsNamed, spokenKind } from './rooms.ts'
import { ASIDE_WORDS, OTHER_ROOM } from './words.ts'

/** "Поставили ванну" is done in a room, and names none. */
const BATH = /^ванн[аыуе]$/

export function readRooms(
  words: ClauseWords,
  clause: ReportClause,
  rooms: readonly RoomProfile[],
): void {
  for (const index of words.indexes) {
    const word = words.word(index)
    if (!words.isFree(index) || word.length < 3) continue

    const near = numberNear(words, index)
    const candidates = mayNameRoom(word) ? roomsNamed(word, near?.value, rooms) : []
    if (candidates.length === 0) {
      if (isLackingRoom(word, words.word(index - 1))) clause.denies = true
      continue
    }

    words.use(index)
    const numbered = candidates.filter((room) => near && room.number === near.value)
    if (near && numbered.length > 0) words.marks[near.index] = 'room'
    // "Во второй спальне", when no bedroom has a number.
    else if (near && near.index < index && words.token(near.index)?.t === 'ord')
      clause.denies = true
    const plain = candidates.filter((room) => room.number === null)
    const chosen = numbered.length > 0 ? numbered : plain.length > 0 ? plain : candidates
    addRooms(
      clause,
      chosen.map(({ id }) => id),
    )
  }
}

/** "Обои в детской", "обои гостиная", when the project has none; "дверь с балкона" is of another room. */
function isLackingRoom(word: string, before: string): boolean {
  if (/^(?:в|во|на)$/.test(before)) return spokenKind(word) !== undefined || OTHER_ROOM.test(word)
  return spokenKind(word) !== undefined && !BATH.test(word) && !ASIDE_WORDS.has(before)
}

/** "Залил" sounds like the room "Зал" but tells of a screed. */
function mayNameRoom(word: string): boolean {
  return !/л[аи]?$/.test(word) || spokenKind(word) !== undefined || conceptsOf(word).length === 0
}

/** The number beside a room's word: "комната 2", "вторая комната", "комната номер 2". */
function numberNear(
  words: ClauseWords,
  index: number,
): { index: number; value: number } | undefined {
  const places = [index - 1, index + 1]
  if (words.word(index + 1) === 'номер') places.push(index + 2)
  for (const place of places) {
    const token = words.token(place)
    const isNumber = token?.t === 'ord' || (token?.t === 'num' && token.int)
    if (isNumber && words.isFree(place)) return { index: place, value: token.value }
  }
  return undefined
}

/** A second word narrows the rooms ("большая ванная") or names more ("кухня коридор"). */
function addRooms(clause: ReportClause, ids: string[]): void {
  const both = clause.rooms?.filter((id) => ids.includes(id)) ?? []
  clause.rooms = both.length > 0 ? both : [...new Set([...(clause.rooms ?? []), ...ids])]
}

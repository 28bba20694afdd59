// What the AI's answers about pages of designs and of engineering drawings have in common: an object
// with a page kind, a list of rooms and a summary.

import { type Drop, type Dropped, dropCounter, isGiven, isObj } from './raw-values.ts'

export type CheckedAnswer<Reading> =
  | { ok: true; reading: Reading; dropped: Dropped }
  /** The answer can't be used; a short Russian text says why. */
  | { ok: false; problem: string }

interface AnswerRules<Room, Reading> {
  /** Null leaves the room out. */
  checkRoom: (raw: Record<string, unknown>, drop: Drop) => Room | null
  /** The reading of the whole page, with the rooms that passed. */
  readPage: (raw: Record<string, unknown>, rooms: Room[], drop: Drop) => Reading
}

export function checkAnswer<Room, Reading>(
  raw: unknown,
  { checkRoom, readPage }: AnswerRules<Room, Reading>,
): CheckedAnswer<Reading> {
  if (!isObj(raw)) return refused('ответ — не JSON-объект')
  if (![raw.pageKind, raw.rooms, raw.summary].some(isGiven))
    return refused('нет полей pageKind, rooms, summary')

  const rawRooms = raw.rooms ?? []
  if (!Array.isArray(rawRooms)) return refused('rooms: ожидался список')

  const { dropped, drop } = dropCounter()
  const rooms: Room[] = []
  for (const rawRoom of rawRooms) {
    if (!isObj(rawRoom)) {
      drop('rooms')
      continue
    }
    const room = checkRoom(rawRoom, drop)
    if (room !== null) rooms.push(room)
  }

  const paths = Object.keys(dropped)
  if (rooms.length === 0 && paths.length > 0)
    return refused(`ни одного помещения по схеме (${paths.join(', ')})`)

  return { ok: true, reading: readPage(raw, rooms, drop), dropped }
}

function refused(problem: string): { ok: false; problem: string } {
  return { ok: false, problem }
}

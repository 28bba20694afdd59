// The rules for the lengths of walls. Each reads one kind of statement and answers whether it did.
// A statement with a bad value is read too, and leaves a problem.

import { MILLIMETRES_FROM } from './element-sizes.ts'
import { setWallHeight } from './height-rules.ts'
import { isShort, type LengthReading, roomMm } from './length-reader.ts'
import { isCounted } from './numbers.ts'
import { LENGTH_NOT_HEARD, type Reader, WALL_NOT_NAMED } from './reader.ts'
import { isAside, readWallName } from './wall-name.ts'
import { AT_WALL, HEIGHT_WORDS, WALL_WORDS } from './words.ts'

const SEVERAL_WALLS = new Set(['стены', 'стен'])
const OTHER_WALL = new Set(['другой', 'соседней', 'следующей', 'противоположной'])

/** Doors and radiators are shorter: "две двери, первая 80, вторая 90" measures no walls. */
const LONGEST_THING_MM = 2000

/** "стены 1 и 3 по 4 метра", "стены 1 3 по 4", "1, 2 стены по 3" */
export function severalWalls(r: Reader): boolean {
  const start = r.pos
  const wallWord = r.takeWord(WALL_WORDS)
  const walls: number[] = []
  for (let wall = r.number(); wall !== undefined; wall = r.number()) {
    walls.push(wall)
    if (!r.takeSeparator('и', ',') && wallWord !== 'стены') break
  }
  if (!wallWord) r.takeWord(SEVERAL_WALLS)
  if (walls.length < 2 || r.word() !== 'по') return r.decline(start)

  r.pos++
  const length = r.length()
  if (!length) return r.decline(start)
  if (!walls.every((wall) => r.wallNumberOk(start, wall))) return true
  const mm = r.roomLength(start, length)
  if (mm === undefined) return true

  const text = r.textFrom(start)
  for (const wall of walls) {
    r.speakOfWall(wall)
    r.command({ kind: 'wallLength', wall, mm, text })
  }
  return true
}

/** "стена 1 3 метра 20", "третья 2,5", "3 стена 4 метра", "стена 2 метра", "стена 3" */
export function wall(r: Reader): boolean {
  const start = r.pos
  if (isAside(r)) return false

  const ofLength = r.word() === 'длина'
  if (ofLength || r.word() === 'следующая') r.pos++
  const onWall = r.takeWord(AT_WALL) !== undefined || r.wordIn(AT_WALL, -1)
  r.takeOneMore()
  const name = readWallName(r, ofLength || onWall)
  if (!name) return r.decline(start)

  const { number, wallWord } = name
  const named = number !== undefined && wallWord
  const beforeHeight = r.pos
  if (named && r.takeNextWord(HEIGHT_WORDS)) {
    const height = r.roomLengthAfterName(false)
    // "На стене 2, высота 30 от пола, розетка" is the socket's height.
    const isOfWall = height && !isShort(height) && !r.isDistance()
    if (isOfWall) return setWallHeight(r, start, number, height)
    r.pos = beforeHeight
  }
  // "На стене 2 окна" has two windows for one and is wall 2 for another; "на стене 2 бра" is wall 2.
  const mayCount = name.bareNumber && number !== 1 && !isCounted(1, r.word())
  if (mayCount && r.isCount(-1)) return leaveWallOpen(r)

  // "Стена 3 20" is wall 3 with 20 cm for one and the next wall with 3.20 for another.
  const isShared = name.bareNumber === true && r.restOfMetresFollows()
  r.skipFillers()
  const afterName = r.pos
  const length = r.roomLengthAfterName(named)
  if (!length || isOfThing(r, length, onWall && wallWord)) {
    r.pos = afterName
    if (!named) return r.decline(start)
    if (r.wallNumberOk(start, number)) r.referToWall(start, number)
    return true
  }
  if (!wallWord && (r.pairFollows() || isOfOtherRow(r, length))) return r.decline(start)
  if (isShared || (number === undefined && mayHideNumber(r, length))) {
    r.loseWall()
    return r.problem(start, LENGTH_NOT_HEARD)
  }
  return setWallLength(r, start, number, length)
}

function setWallLength(
  r: Reader,
  start: number,
  number: number | undefined,
  length: LengthReading,
): true {
  if (number === undefined && r.wallUnclear) return r.problem(start, WALL_NOT_NAMED)

  const wall = number ?? (r.context ?? 0) + 1
  if (!r.wallNumberOk(start, wall)) return true
  const mm = r.roomLength(start, length)
  if (mm === undefined) return true

  r.speakOfWall(wall)
  r.beginRow('walls')
  return r.command({ kind: 'wallLength', wall, mm, text: r.textFrom(start) })
}

/**
 * Whether the number of the wall may be run together with its length: "стена 13 метра" is wall 1
 * with 3 metres, and "стена 1320" wall 1 with 3.20 or the first wall with 1.32. "Стена 1500" ends
 * in two zeros, which nobody says of centimetres.
 */
function mayHideNumber(r: Reader, length: LengthReading): boolean {
  const mm = roomMm(length)
  const digits = r.tok(-1)
  const next = (r.context ?? 0) + 1
  const isFourDigits = digits?.t === 'num' && /^\d\d(?!00)\d\d$/.test(digits.raw)
  return mm >= 10_000 || (isFourDigits && digits.raw.startsWith(String(next)))
}

/**
 * Whether the length just read belongs to a thing on the wall: "60 от пола", "210 на 230", and
 * after "на стене" also a lone "90". A short number with another behind it is no length either.
 */
function isOfThing(r: Reader, length: LengthReading, atWall: boolean): boolean {
  if (r.isDistance() || (atWall && r.pairFollows())) return true
  return isShort(length) && (atWall || r.anotherNumberFollows())
}

/** Whether a bare "вторая" goes on with a row of other things: "первая диагональ 5 12, вторая 5 15". */
function isOfOtherRow(r: Reader, length: LengthReading): boolean {
  const isMillimetres = 'bare' in length && length.bare >= MILLIMETRES_FROM.width
  const asThingMm = isMillimetres ? length.bare : roomMm(length)
  return r.row === 'diagonals' || (r.row === 'things' && asThingMm < LONGEST_THING_MM)
}

/** "на другой стене", "на второй шкаф": nobody knows what follows, or where. Tried last. */
export function otherWall(r: Reader): boolean {
  const start = r.pos
  if (!r.takeWord(AT_WALL)) return false

  if (r.takeWord(OTHER_WALL)) r.takeWord(WALL_WORDS)
  else if (r.word(-1) === 'на' && r.tok()?.t === 'ord') r.pos++
  else return r.decline(start)
  return leaveWallOpen(r)
}

/** Stays unread, and what follows has to name its wall. */
function leaveWallOpen(r: Reader): true {
  r.flushRef()
  r.loseWall()
  return r.leaveUnread()
}

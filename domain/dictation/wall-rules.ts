// The rules for the ceiling and the walls. Each reads one kind of statement and answers whether it
// did. A statement with a bad value is read too, and leaves a problem.

import type { LengthReading } from './length-reader.ts'
import { LENGTH_NOT_HEARD, type Reader, WALL_NOT_NAMED } from './reader.ts'
import { readWallName } from './wall-name.ts'
import { CEILING_WORDS, HEIGHT_OF_WORDS, HEIGHT_WORDS, WALL_WORDS } from './words.ts'

/** Heights between these are a room's even when nobody says whose height it is. */
const ROOM_HEIGHT_MM = { min: 1800, max: 6000 }

const HEIGHT_OF_WALL = new Set(['стены', 'стене', 'стенки'])
const SEVERAL_WALLS = new Set(['стены', 'стен'])
const AT_WALL = new Set(['на', 'в', 'у'])
const OTHER_WALL = new Set(['другой', 'соседней', 'следующей', 'противоположной'])

/** Before a wall or the ceiling: the number behind it is not its own ("от стены 60"). */
const ASIDE = new Set([
  ...['от', 'до', 'к', 'под', 'за', 'вдоль', 'возле', 'около', 'после', 'перед', 'напротив'],
  ...['толщина', 'площадь'],
])

/** "высота стены 2 2,5", "высота второй стены 2,5" */
export function wallHeight(r: Reader): boolean {
  const start = r.pos
  if (!r.takeWord(HEIGHT_WORDS)) return false

  const numberFirst = !r.takeWord(HEIGHT_OF_WALL)
  const wall = r.number()
  if (numberFirst && !r.takeWord(HEIGHT_OF_WALL)) return r.decline(start)
  // "Высота стены 2 70" is 2.70 and names no wall.
  const isHeight = !numberFirst && isRestOfMetres(r)
  r.skipFillers()
  const length = wall === undefined || isHeight ? undefined : r.length()
  if (wall === undefined || !length) return r.decline(start)

  return setWallHeight(r, start, wall, length)
}

function setWallHeight(r: Reader, start: number, wall: number, length: LengthReading): true {
  if (!r.wallNumberOk(start, wall)) return true
  const mm = r.roomLength(start, length)
  if (mm === undefined) return true

  r.speakOfWall(wall)
  return r.command({ kind: 'wallHeight', wall, mm, text: r.textFrom(start) })
}

/** "потолок 2,7", "высота потолка 2 70", "высота 270" */
export function ceiling(r: Reader): boolean {
  const start = r.pos
  const before = r.word(-1)
  const isPlace = before === 'до' || before === 'на'
  if (!isPlace && isAside(r)) return false

  const ofCeiling = r.takeWord(CEILING_WORDS)
  const height = r.takeWord(HEIGHT_WORDS)
  if (!ofCeiling && !height) return false

  const named = ofCeiling !== undefined || r.takeWord(HEIGHT_OF_WORDS) !== undefined
  r.skipFillers()
  const length = r.length() ?? (named ? r.lengthAfterComma() : undefined)
  if (!length || isShort(length)) return r.decline(start)

  const mm = r.roomLength(start, length)
  if (mm === undefined) return true
  const isRoomHeight = mm >= ROOM_HEIGHT_MM.min && mm <= ROOM_HEIGHT_MM.max
  // "До потолка 2,70" may be the height, "до потолка 30" and "на потолке 20" are not.
  if (isPlace && !isRoomHeight) return r.decline(start)
  if (!named && !isRoomHeight) {
    return r.problem(start, 'непонятно, высота чего: скажите «потолок …» или «окно … высота …»')
  }
  return r.command({ kind: 'ceiling', mm, text: r.textFrom(start) })
}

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
  if (r.word() === 'длина' || r.word() === 'следующая') r.pos++
  const onWall = r.takeWord(AT_WALL) !== undefined || r.wordIn(AT_WALL, -1)
  if (r.word() === 'еще') {
    r.pos++
    if (r.int() === 1 && isSpoken(r)) r.pos++
  }

  const name = readWallName(r)
  if (!name) return r.decline(start)
  const { number, wallWord } = name
  const named = number !== undefined && wallWord

  if (named && r.wordIn(HEIGHT_WORDS)) {
    const beforeHeight = r.pos
    r.pos++
    const height = r.length()
    if (height) return setWallHeight(r, start, number, height)
    r.pos = beforeHeight
  }

  // "Стена 3 20" is wall 3 with 20 cm for one and the next wall with 3.20 for another.
  const isUnclear = name.bareNumber === true && isRestOfMetres(r)
  r.skipFillers()
  const afterName = r.pos
  const length = r.length() ?? (named ? r.lengthAfterComma() : undefined)
  if (length && !isOfThing(r, length, { wallWord, onWall })) {
    if (!wallWord && r.pairFollows()) return r.decline(start)
    if (!isUnclear) return setWallLength(r, start, number, length)

    r.wallUnclear = true
    return r.problem(start, LENGTH_NOT_HEARD)
  }

  r.pos = afterName
  return named ? referToWall(r, start, number) : r.decline(start)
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
  return r.command({ kind: 'wallLength', wall, mm, text: r.textFrom(start) })
}

/**
 * Whether the length just read belongs to a thing on the wall: "60 от пола", "210 на 230", and
 * after "на стене" also a lone "90". A short number with another behind it is no length either.
 */
function isOfThing(
  r: Reader,
  length: LengthReading,
  { wallWord, onWall }: { wallWord: boolean; onWall: boolean },
): boolean {
  if (isDistance(r) || (wallWord && r.pairFollows())) return true
  return isShort(length) && ((onWall && wallWord) || r.anotherNumberFollows())
}

/** "на другой стене": whatever follows is on a wall that was not named. Stays unread. */
export function otherWall(r: Reader): boolean {
  const start = r.pos
  if (!r.takeWord(AT_WALL) || !r.takeWord(OTHER_WALL)) return r.decline(start)

  r.takeWord(WALL_WORDS)
  r.flushRef()
  r.wallUnclear = true
  r.leaveUnknown = true
  return true
}

/** A bare number that would be centimetres but rather lacks its metres: "70". */
function isShort(length: LengthReading): boolean {
  return 'bare' in length && length.bare < 100
}

/** Whether a lone "20" or "05" follows a number below 10, as in "3 20". */
function isRestOfMetres(r: Reader): boolean {
  const metres = r.int(-1)
  const rest = r.tok()
  if (metres === undefined || metres >= 10 || rest?.t !== 'num') return false

  return r.peek(() => {
    const length = r.length()
    if (!length || r.tok(-1) !== rest) return false
    return isShort(length) || rest.zeroLed !== undefined
  })
}

/** Whether the wall or ceiling named here only tells where something else is. */
function isAside(r: Reader): boolean {
  const afterNumber = r.tok(-1)?.t === 'ord' || r.tok(-1)?.t === 'num'
  return r.wordIn(ASIDE, afterNumber ? -2 : -1)
}

function isSpoken(r: Reader): boolean {
  const token = r.tok()
  return token?.t === 'num' && token.words
}

/** Whether the length just read says how far a thing is: "60 от пола", "60 от правого угла". */
function isDistance(r: Reader): boolean {
  const opens = r.word() === 'от' || r.word() === 'над'
  return r.unknownDistance() || (opens && r.phraseOfNumberBefore() !== undefined)
}

/** A wall named without a length: elements on it may follow, else its length was not heard. */
function referToWall(r: Reader, start: number, wall: number): true {
  if (!r.wallNumberOk(start, wall)) return true

  r.flushRef()
  r.speakOfWall(wall)
  r.refWall = wall
  r.pendingRef = { text: r.textFrom(start), message: LENGTH_NOT_HEARD }
  return true
}

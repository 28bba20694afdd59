// The rules for the heights of the ceiling and of single walls.

import { isShort, type LengthReading } from './length-reader.ts'
import type { Reader } from './reader.ts'
import { isAside } from './wall-name.ts'
import { CEILING_WORDS, HEIGHT_OF_WORDS, HEIGHT_WORDS } from './words.ts'

/** Heights between these are a room's even when nobody says whose height it is. */
const ROOM_HEIGHT_MM = { min: 1800, max: 6000 }

const HEIGHT_OF_WALL = new Set(['стены', 'стене', 'стенки'])

/** "высота стены 2 2,5", "высота второй стены 2,5" */
export function wallHeight(r: Reader): boolean {
  const start = r.pos
  if (!r.takeWord(HEIGHT_WORDS)) return false

  const numberFirst = !r.takeWord(HEIGHT_OF_WALL)
  const wall = r.number()
  if (numberFirst && !r.takeWord(HEIGHT_OF_WALL)) return r.decline(start)
  // "Высота стены 2 70" is 2.70 and names no wall.
  const isHeight = !numberFirst && r.restOfMetresFollows()
  r.skipFillers()
  const length = wall === undefined || isHeight ? undefined : r.roomLengthAfterName(false)
  if (wall === undefined || !length) return r.decline(start)

  return setWallHeight(r, start, wall, length)
}

export function setWallHeight(r: Reader, start: number, wall: number, length: LengthReading): true {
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
  const height = ofCeiling ? r.takeNextWord(HEIGHT_WORDS) : r.takeWord(HEIGHT_WORDS)
  if (!ofCeiling && !height) return false

  const named = ofCeiling !== undefined || r.takeWord(HEIGHT_OF_WORDS) !== undefined
  r.skipFillers()
  const length = r.roomLengthAfterName(named)
  // "Потолок 70" lacks its metres, "высота 30 от пола" is that of a thing.
  if (!length || (isShort(length) && (named || r.isDistance()))) return r.decline(start)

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

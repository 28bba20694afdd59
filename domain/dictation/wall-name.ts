// The name of a wall in a statement about the wall itself: "стена 3", "3 стена", "третья", "стена".

import type { Reader } from './reader.ts'
import { WALL_WORDS } from './words.ts'

export type WallName = {
  /** Missing in "стена 2 метра". */
  number?: number
  wallWord: boolean
  /** A plain number behind the wall word, which could as well begin the length. */
  bareNumber?: boolean
}

export function readWallName(r: Reader): WallName | undefined {
  const token = r.tok()
  if (token?.t === 'ord') {
    r.pos++
    return { number: token.value, wallWord: r.takeWord(WALL_WORDS) !== undefined }
  }
  if (token?.t === 'num' && token.int && r.wordIn(WALL_WORDS, 1)) {
    r.pos += 2
    r.numberFirst = true
    // "Одна стена" is one more wall, not wall 1.
    return isOneOfMany(token.raw) ? { wallWord: true } : { number: token.value, wallWord: true }
  }
  if (!r.takeWord(WALL_WORDS)) return undefined

  r.numberFirst = false
  const bareNumber = r.tok()?.t === 'num'
  const number = r.number()
  return number === undefined ? { wallWord: true } : { number, wallWord: true, bareNumber }
}

/** Whether the number word means "some wall" and not its number. */
export function isOneOfMany(raw: string): boolean {
  return raw === 'одна' || raw === 'одной' || raw === 'одну'
}

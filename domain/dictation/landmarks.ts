// Things that are named only to say where another thing is: "розетка у двери", "под окном
// батарея", "15 от двери". They must not be drawn as things of their own.

import { fixtureAt } from './element-lead.ts'
import { isCounted } from './numbers.ts'
import type { Reader } from './reader.ts'
import {
  DISTANCE_PREPOSITIONS,
  ELEMENT_WORDS,
  LANDMARK_PREPOSITIONS,
  LANDMARK_WORDS,
  wordSet,
} from './words.ts'

const IT = wordSet('ним ней него нее')
const BESIDES = new Set(['рядом с', 'рядом со', 'слева от', 'справа от'])

/** Steps over a place that says nothing about sizes; false, without moving, when there is none. */
export function readLandmark(r: Reader): boolean {
  const first = r.word()
  const besides = BESIDES.has(`${first} ${r.word(1)}`)
  const at = besides ? 2 : 1
  const isThing = (ahead: number) =>
    r.wordIn(ELEMENT_WORDS, ahead) || r.wordIn(LANDMARK_WORDS, ahead)

  // "Напротив дверь" is opposite of what was told before.
  if (isOppositeOfLast(r, 0)) {
    r.pos++
    return true
  }

  // "между окном и дверью"
  if (first === 'между' && r.tok(2)?.t === 'sep' && isThing(3)) {
    r.pos += 4
    return true
  }

  if (besides || r.wordIn(LANDMARK_PREPOSITIONS)) {
    if (isThing(at)) {
      r.pos += at + 1
      return true
    }
  } else if (first !== 'для') {
    return false
  }

  const fixture = fixtureAt(r, at)
  if (!fixture) return false
  r.pos += at + fixture.words
  return true
}

/** "возле неё", "рядом с ней", "напротив него": the thing spoken of last. */
export function isBesideLast(r: Reader): boolean {
  return r.peek(() => readLandmark(r) && IT.has(r.word(-1) ?? ''))
}

/** "под окном" */
export function isBelowWindow(r: Reader): boolean {
  return r.word() === 'под' && /^(?:окн|подоконник)/.test(r.word(1) ?? '')
}

function isOppositeOfLast(r: Reader, ahead: number): boolean {
  return r.word(ahead) === 'напротив' && isCounted(1, r.word(ahead + 1))
}

/** Whether the thing named here is a landmark by the words before it. */
export function isLandmark(r: Reader): boolean {
  if (isOppositeOfLast(r, -1)) return false
  if (r.wordIn(LANDMARK_PREPOSITIONS, -1) || r.wordIn(DISTANCE_PREPOSITIONS, -1)) return true
  if (r.word(-3) === 'между' && r.tok(-1)?.t === 'sep') return true
  // "Первая стена, где окно, 3 20"
  if (r.word(-1) === 'где') return true
  // "Нет окна" has none, "розетка, нет, выключатель" has a switch.
  if (r.word(-1) === 'нет' && !isCounted(1, r.word())) return true

  // "Третья стена с дверью 3 метра" measures the wall, "с дверью 80 на 200" the door.
  return (
    r.word(-1) === 'с' &&
    r.peek(() => {
      r.pos++
      return r.length() !== undefined && !r.pairFollows()
    })
  )
}

/** Whether the thing just named is said to be missing: "окна нет". */
export function isMissing(r: Reader): boolean {
  return r.word() === 'нет' && !isCounted(1, r.word(-1))
}

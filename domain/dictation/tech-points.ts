// Low-voltage points and LED strips in a spoken text. They can't be dictated, so they have to be
// recognised wherever they are mentioned, in the rules' reading and in the AI's.

import { tokenize } from './numbers.ts'
import { ELEMENT_WORDS, NEAR_WORDS, POINT_WORDS } from './words.ts'

export interface TechPoint {
  type: 'lowvoltage' | 'led'
  words: number
}

const LOW_VOLTAGE_SOCKET =
  /^(?:интернет|телевизионн|антенн|компьютерн|телефонн|слаботочн)|^(?:тв|tv|rj)$/
const LED_STRIP = /^лент(?:а|ы|у|е|ой|очн.*)$/
const LED_LIGHT = /^(?:led|лэд)$|^(?:светодиод|подсветк)/
const LOW_VOLTAGE_DEVICE =
  /^(?:домофон|видеодомофон|камер|видеокамер|датчик|слаботочк|роутер|вайфай|wifi)/
const DEVICE_SECOND_WORD = /^(?:протеч|утечк|видеонаблюд|наблюден|движени|доступа|воды)/

export function isLowVoltageSocketWord(word: string | undefined): boolean {
  return word !== undefined && LOW_VOLTAGE_SOCKET.test(word)
}

/** What may stand behind "розетка для …" and makes it a low-voltage one. */
export function isLowVoltagePurpose(word: string | undefined): boolean {
  return isLowVoltageSocketWord(word) || word?.startsWith('телевиден') === true
}

/** The tech point named at word 0; `wordAt` gives words counted from there. */
export function techPointAt(
  wordAt: (ahead: number) => string | undefined,
  isNumberAt: (ahead: number) => boolean,
): TechPoint | undefined {
  const first = wordAt(0)
  const second = wordAt(1)
  if (first === undefined) return undefined

  const strip = second !== undefined && LED_STRIP.test(second) ? 1 : 0
  if (LED_LIGHT.test(first) || (first === 'лед' && strip)) return { type: 'led', words: 1 + strip }
  if (LED_STRIP.test(first)) return { type: 'led', words: 1 }

  const point = POINT_WORDS.has(first) ? 1 : 0
  const wifi = `${wordAt(point)} ${wordAt(point + 1)}`
  if (wifi === 'wi fi' || wifi === 'вай фай') return { type: 'lowvoltage', words: point + 2 }
  if (point && (second === 'доступа' || second === 'wifi' || second === 'вайфай')) {
    return { type: 'lowvoltage', words: 2 }
  }

  if (isLowVoltageSocketWord(first)) {
    const words = first === 'rj' && isNumberAt(1) ? 2 : 1
    const thing = wordAt(words)
    if (thing !== undefined && (ELEMENT_WORDS.get(thing) === 'socket' || POINT_WORDS.has(thing))) {
      return { type: 'lowvoltage', words: words + 1 }
    }
    // A bare "ТВ" may be the set itself.
    return first === 'тв' || first === 'tv' ? undefined : { type: 'lowvoltage', words }
  }
  if (LOW_VOLTAGE_DEVICE.test(first)) {
    return {
      type: 'lowvoltage',
      words: second !== undefined && DEVICE_SECOND_WORD.test(second) ? 2 : 1,
    }
  }
  return undefined
}

/** Whether the word before a tech point makes it a landmark or the load of a switch. */
export function hidesTechPoint(wordBefore: string | undefined): boolean {
  if (wordBefore === undefined) return false

  const type = ELEMENT_WORDS.get(wordBefore)
  return NEAR_WORDS.has(wordBefore) || type === 'switch' || type === 'light'
}

/** The low-voltage point or LED strip that a text mentions. */
export function techPointMention(text: string): TechPoint['type'] | null {
  const tokens = tokenize(text)
  const wordAt = (index: number) => {
    const token = tokens[index]
    return token?.t === 'word' ? token.w : undefined
  }
  for (let index = 0; index < tokens.length; index++) {
    const point = techPointAt(
      (ahead) => wordAt(index + ahead),
      (ahead) => tokens[index + ahead]?.t === 'num',
    )
    if (point && !hidesTechPoint(wordAt(index - 1))) return point.type

    if (ELEMENT_WORDS.get(wordAt(index) ?? '') === 'socket') {
      const next = wordAt(index + 1)
      const purpose = next === 'под' || next === 'для' ? wordAt(index + 2) : next
      if (isLowVoltagePurpose(purpose)) return 'lowvoltage'
    }
  }
  return null
}

// Which numbers a dictated text may mean. What the AI reads from the text is believed only when
// its numbers are among them, so every way of hearing a length counts: "2 45" is 2.45 m, or 2 and 45.

import { MAX_DICTATED_MM } from './commands.ts'
import { isThreeDigits, type NumberToken, tokenize } from './numbers.ts'
import { GANG_WORDS, INNER_ANGLE_WORDS, RIGHT_ANGLE_WORDS, UNIT_MM, UNIT_WORDS } from './words.ts'

/** Every length in millimetres and every plain number that a text may mean. */
export function dictationNumbers(text: string): { mm: Set<number>; plain: Set<number> } {
  const mm = new Set<number>()
  const plain = new Set<number>()
  const tokens = tokenize(text)

  tokens.forEach((token, index) => {
    const next = tokens[index + 1]
    if (token.t === 'ord') {
      plain.add(token.value)
    } else if (token.t === 'word') {
      if (RIGHT_ANGLE_WORDS.has(token.w)) plain.add(90)
      if (INNER_ANGLE_WORDS.has(token.w)) plain.add(270)
      const gang = GANG_WORDS.get(token.w)
      if (gang !== undefined) plain.add(gang)
      if (token.w === 'метр') {
        mm.add(1000)
        if (next?.t === 'num') addMetresAndRest(mm, 1, next)
      }
    } else if (token.t === 'num') {
      plain.add(token.value)
      addLengths(mm, token.value)

      // "стена 2 45" may arrive as "стена 24 5": two digits may be two numbers.
      const lastDigit = !token.words && /^[1-9]\d$/.test(token.raw) ? token.value % 10 : null
      if (lastDigit !== null) {
        plain.add(Math.floor(token.value / 10)).add(lastDigit)
        addLengths(mm, lastDigit)
      }

      const stepsOver =
        next &&
        ((next.t === 'word' && UNIT_WORDS.has(next.w)) || (next.t === 'sep' && next.w === ','))
      const partner = stepsOver ? tokens[index + 2] : next
      if (partner?.t !== 'num') return

      addMetresAndRest(mm, token.value, partner)
      if (lastDigit !== null) addMetresAndRest(mm, lastDigit, partner)
      const countsThousands = !token.words && token.int && token.value >= 1 && token.value <= 99
      if (countsThousands && isThreeDigits(partner)) mm.add(token.value * 1000 + partner.value)
    }
  })
  return { mm, plain }
}

function addLengths(mm: Set<number>, value: number): void {
  for (const factor of Object.values(UNIT_MM)) {
    const length = Math.round(value * factor)
    if (Math.abs(length - value * factor) < 1e-6 && length <= MAX_DICTATED_MM) mm.add(length)
  }
}

/** "2 45" and the like: metres, then centimetres or millimetres. */
function addMetresAndRest(mm: Set<number>, metres: number, rest: NumberToken): void {
  if (!Number.isInteger(metres) || metres < 0 || metres > 9) return

  const base = metres * 1000
  if (rest.zeroLed !== undefined) mm.add(base + rest.zeroLed * 10)
  if (!Number.isInteger(rest.value)) return

  if (rest.value < 100) mm.add(base + rest.value * 10).add(base + rest.value)
  else if (rest.value <= 999) mm.add(base + rest.value)
}

// What a number of a report measures that is no amount of work: times, sizes, shares, prices, people.

import type { ClauseWords } from './clause-words.ts'
import { unitAfter, unitOf } from './tokens.ts'
import {
  MEASURE_OF,
  OTHER_MEASURE,
  PLACE_LEAD,
  TIME_NOUN,
  TIME_WORDS_AFTER,
  TIME_WORDS_BEFORE,
} from './words.ts'

/** The words that a measure takes, both ends included. */
interface Measured {
  from: number
  to: number
  /** It may tell how much was done, but not exactly: "больше 10 квадратов". */
  isDoubt?: boolean
}

export function otherMeasure(words: ClauseWords, index: number): Measured | undefined {
  const found =
    manAt(words, index) ??
    limitAt(words, index) ??
    timeAt(words, index) ??
    shareAt(words, index) ??
    measureBehind(words, index)
  if (found || unitAfter(words.tokens, index)) return found

  return (
    sizeAt(words, index) ??
    measureBefore(words, index) ??
    payAt(words, index) ??
    moneyAt(words, index)
  )
}

/** "Один положил 3 квадрата", "работал один", "8 квадратов один на кухне" */
function manAt(words: ClauseWords, index: number): Measured | undefined {
  if (words.number(index)?.raw !== 'один') return undefined

  const before = words.word(index - 1)
  const next = words.word(index + 1)
  const isAtPlace = PLACE_LEAD.test(next) && (before === '' || unitOf(before) !== undefined)
  const isMan = /л$/.test(next) || /^(?:работал|был|я)$/.test(before) || isAtPlace
  return isMan ? { from: index, to: index } : undefined
}

/** "Не 12 квадратов", "больше 12 квадратов", "от 5 до 7", "13 квадратов каждый" of who knows how many */
function limitAt(words: ClauseWords, index: number): Measured | undefined {
  const before = words.word(index - 1)
  const last = index + (unitAfter(words.tokens, index)?.tokens ?? 0)
  if (before === 'не') return { from: index - 1, to: last }
  if (/^(?:меньше|больше|менее|более)$/.test(before)) {
    return { from: index - 1, to: last, isDoubt: true }
  }
  if (words.word(last + 1).startsWith('кажд')) return { from: index, to: last + 1, isDoubt: true }
  const isRange = before === 'от' && words.word(index + 1) === 'до'
  return isRange ? { from: index - 1, to: index + 2, isDoubt: true } : undefined
}

/** "В 9", "до 6 вечера", "за 3 часа", "в 9 30" */
function timeAt(words: ClauseWords, index: number): Measured | undefined {
  const before = words.word(index - 1)
  const isFor = /^(?:за|под|для)$/.test(before) && !unitAfter(words.tokens, index)
  if (!TIME_WORDS_BEFORE.has(before) && !isFor) return undefined

  const hasMinutes = words.number(index + 1) && !unitAfter(words.tokens, index + 1)
  return { from: index, to: hasMinutes || isMeasure(words.word(index + 1)) ? index + 1 : index }
}

/** "50%" */
function shareAt(words: ClauseWords, index: number): Measured | undefined {
  const isShare = words.text[words.token(index)?.end ?? -1] === '%'
  return isShare ? { from: index, to: index, isDoubt: true } : undefined
}

/** "50 процентов", "2 слоя", "3 часа" */
function measureBehind(words: ClauseWords, index: number): Measured | undefined {
  const next = words.word(index + 1)
  return isMeasure(next) ? { from: index, to: index + 1, isDoubt: isShare(next) } : undefined
}

/** "Слой 30", "высота 2 70", "стоимость работы 6600", but neither "с утра 3" nor "первый этаж 3" */
function measureBefore(words: ClauseWords, index: number): Measured | undefined {
  const before = words.word(index - 1)
  const isApart = /^(?:утра|вечера)$/.test(before) || words.token(index - 2)?.t === 'ord'
  if (isMeasure(before) && !isApart) {
    const to = centimetresAfter(words, index) ? index + 1 : index
    return { from: index - 1, to, isDoubt: isShare(before) }
  }
  const isOfWord = before !== '' && MEASURE_OF.test(words.word(index - 2))
  return isOfWord ? { from: index, to: index } : undefined
}

function isMeasure(word: string): boolean {
  return TIME_WORDS_AFTER.has(word) || OTHER_MEASURE.test(word)
}

/** A part of the work or of the day, so it may tell how much was done. */
function isShare(word: string): boolean {
  return /^(?:процент|дня$|дней$)/.test(word)
}

/** "6600 за работу", "5 от окна", but not "7 за 2 дня" */
function payAt(words: ClauseWords, index: number): Measured | undefined {
  const next = words.word(index + 1)
  const isPay = next === 'за' && !words.number(index + 2) && !TIME_NOUN.test(words.word(index + 2))
  return isPay || next === 'от' ? { from: index, to: index } : undefined
}

/** "6600", "10 тысяч" and "10 000" without a unit: no day's work is as much of anything. */
function moneyAt(words: ClauseWords, index: number): Measured | undefined {
  let to = index
  while (/^(?:тысяч|\d{3}$)/.test(words.number(to + 1)?.raw ?? '')) to++
  const isMoney = to > index || (words.number(index)?.value ?? 0) >= 1000
  if (!isMoney || unitAfter(words.tokens, to)) return undefined

  const hasAmount = words.indexes.some((at) => words.number(at) && unitAfter(words.tokens, at))
  return { from: index, to, isDoubt: !hasAmount }
}

/** "Плитка 60 на 60" has a size, "3 20 на 2 70" or "3 на 2 метра" an area that nobody worked out. */
function sizeAt(words: ClauseWords, index: number): Measured | undefined {
  const by = centimetresAfter(words, index) ? index + 2 : index + 1
  if (words.word(by) !== 'на' || !words.number(by + 1)) return undefined

  const to = centimetresAfter(words, by + 1) ? by + 2 : by + 1
  const isTile = to === index + 2 && !unitAfter(words.tokens, to)
  return { from: index, to, isDoubt: !isTile }
}

/** Whether "20" follows a "3" as in 3.20 metres. */
function centimetresAfter(words: ClauseWords, index: number): boolean {
  const { value: metres = 10, int } = words.number(index) ?? {}
  const { value: rest = 0 } = words.number(index + 1) ?? {}
  return (
    int === true && metres < 10 && rest >= 10 && rest < 100 && !unitAfter(words.tokens, index + 1)
  )
}

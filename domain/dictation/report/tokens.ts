// The tokens of a dictated report before they are read: units behind numbers, wall numbers, and
// the clauses between separators.

import { MAX_DICTATED_WALL } from '../commands.ts'
import { isCounted, type Token } from '../numbers.ts'
import { HARD_BREAKS, TIME_WORDS_AFTER, WALL_NUMBER_LEADS } from './words.ts'

/** What a token was taken for. A marked token is never read as anything else. */
export type Mark =
  | 'used'
  | 'wall'
  /** A separator inside a list of walls, which parts no clauses. */
  | 'glue'
  /** Counts walls: "две стены". */
  | 'count'
  /** Belongs to a room's name: "комната 2". */
  | 'room'
export type Marks = (Mark | undefined)[]

/** A clause's tokens; `to` is exclusive. A soft clause may belong to the one before it. */
export interface ClauseSpan {
  from: number
  to: number
  soft: boolean
}

export type SpokenUnit =
  'м²' | 'м' | 'м³' | 'шт' | 'точка' | 'мешок' | 'рулон' | 'лист' | 'упак.' | 'ведро' | 'кг' | 'л'

/** Spells out signs and abbreviations without changing the text's length. */
export function prepare(text: string): string {
  return text
    .replaceAll('²', '2')
    .replaceAll('³', '3')
    .replace(/(^|[^\p{L}])(кв|пог|шт|п|м)\./giu, '$1$2 ')
}

export function wordAt(tokens: readonly Token[], index: number): string {
  const token = tokens[index]
  return token?.t === 'word' ? token.w : ''
}

/** The unit behind a number and how many tokens it takes: "12 квадратных метров", "12 м2". */
export function unitAfter(
  tokens: readonly Token[],
  index: number,
): { unit: SpokenUnit; tokens: number } | undefined {
  const first = wordAt(tokens, index + 1)
  const second = wordAt(tokens, index + 2)
  const metre = second === 'м' || second.startsWith('метр') ? 2 : 1

  if (/^(?:квадрат|кв$|квм$)/.test(first)) return { unit: 'м²', tokens: metre }
  if (first === 'м' || first.startsWith('метр')) {
    const power = powerOf(tokens, index + 1)
    if (power) return { unit: power, tokens: 2 }
    if (second.startsWith('квадрат')) return { unit: 'м²', tokens: 2 }
    return { unit: 'м', tokens: isRunning(second) ? 2 : 1 }
  }
  if (isRunning(first) || first === 'пм') return { unit: 'м', tokens: metre }
  if (first === 'п' && second === 'м') return { unit: 'м', tokens: 2 }

  const unit = PIECES.find(([pattern]) => pattern.test(first))?.[1]
  return unit && { unit, tokens: 1 }
}

const PIECES: [RegExp, SpokenUnit][] = [
  [/^куб/, 'м³'],
  [/^(?:шт$|штук)/, 'шт'],
  [/^(?:точк|точек$)/, 'точка'],
  [/^(?:мешк|мешок$)/, 'мешок'],
  [/^рулон/, 'рулон'],
  [/^лист/, 'лист'],
  [/^(?:упаков|пач(?:к|ек$)|короб(?:к|ок$))/, 'упак.'],
  [/^вед(?:ро|ра|ер)/, 'ведро'],
  [/^(?:кг$|кило)/, 'кг'],
  [/^(?:литр|л$)/, 'л'],
]

function isRunning(word: string): boolean {
  return word.startsWith('погон') || word === 'пог'
}

/** The 2 or 3 that is written right against its "м". */
function powerOf(tokens: readonly Token[], index: number): SpokenUnit | undefined {
  const power = tokens[index + 1]
  if (power?.t !== 'num' || power.start !== tokens[index]?.end) return undefined
  return power.value === 2 ? 'м²' : power.value === 3 ? 'м³' : undefined
}

export function isWallWord(word: string): boolean {
  return word.startsWith('стен') && !word.startsWith('стенд')
}

/**
 * The walls named at each wall word, by its index: "стены 1 и 3", "первую и вторую стены".
 * Marks the tokens that it takes.
 */
export function markWalls(tokens: readonly Token[], marks: Marks): Map<number, number[]> {
  const walls = new Map<number, number[]>()
  tokens.forEach((_, index) => {
    if (!isWallWord(wordAt(tokens, index))) return

    const named = wallsAfter(tokens, marks, index)
    const before = tokens[index - 1]
    if (before?.t === 'num' && named.length === 0) marks[index - 1] = 'count'
    named.push(...wallsBefore(tokens, marks, index))
    walls.set(index, sortedUnique(named))
  })
  return walls
}

function wallsAfter(tokens: readonly Token[], marks: Marks, wallWord: number): number[] {
  const walls: number[] = []
  // "Стены 1 2 3" lists walls, in "стена 1 12" the 12 may be the quantity.
  const isPlural = wordAt(tokens, wallWord) === 'стены'
  let index = wallWord + 1
  while (WALL_NUMBER_LEADS.has(wordAt(tokens, index))) marks[index++] = 'used'

  // "Штукатурка стен 12" gives a quantity, "штукатурка стен 1 и 3" walls.
  const isGenitive = wordAt(tokens, wallWord) === 'стен' && index === wallWord + 1
  if (isGenitive && plainWallNumber(tokens, index + 2) === undefined) return walls

  for (;;) {
    const wall = plainWallNumber(tokens, index)
    if (wall === undefined) return walls

    if (tokens[index - 1]?.t === 'sep') marks[index - 1] = 'glue'
    marks[index] = 'wall'
    walls.push(wall)
    if (isListSeparator(tokens[index + 1])) index += 2
    else if (isPlural && (plainWallNumber(tokens, index + 1) ?? 0) > wall) index++
    else return walls
  }
}

function wallsBefore(tokens: readonly Token[], marks: Marks, wallWord: number): number[] {
  const walls: number[] = []
  let index = wallWord - 1
  while (tokens[index]?.t === 'ord') {
    const wall = wallNumber(tokens[index])
    if (wall === undefined) return walls

    if (tokens[index + 1]?.t === 'sep') marks[index + 1] = 'glue'
    marks[index] = 'wall'
    walls.push(wall)
    index -= isListSeparator(tokens[index - 1]) ? 2 : 1
  }
  return walls
}

function wallNumber(token: Token | undefined): number | undefined {
  const isNumber = token?.t === 'ord' || (token?.t === 'num' && token.int)
  return isNumber && token.value >= 1 && token.value <= MAX_DICTATED_WALL ? token.value : undefined
}

/** A wall number that counts nothing: no "2 метра", "2 часа" or "5 розеток". */
function plainWallNumber(tokens: readonly Token[], index: number): number | undefined {
  const wall = wallNumber(tokens[index])
  const next = wordAt(tokens, index + 1)
  const counts = tokens[index]?.t === 'num' && (TIME_WORDS_AFTER.has(next) || isCounted(wall, next))
  return counts || unitAfter(tokens, index) ? undefined : wall
}

function isListSeparator(token: Token | undefined): boolean {
  return token?.t === 'sep' && (token.w === ',' || token.w === 'и')
}

export function sortedUnique(numbers: Iterable<number>): number[] {
  return [...new Set(numbers)].sort((a, b) => a - b)
}

export function splitClauses(tokens: readonly Token[], marks: Marks): ClauseSpan[] {
  const clauses: ClauseSpan[] = []
  let from = 0
  let hardBreak = false
  for (let index = 0; index <= tokens.length; index++) {
    const token = tokens[index]
    if (token && (token.t !== 'sep' || marks[index] === 'glue')) continue

    if (index > from) {
      clauses.push({ from, to: index, soft: clauses.length > 0 && !hardBreak })
      hardBreak = false
    }
    if (token?.t === 'sep' && HARD_BREAKS.has(token.w)) hardBreak = true
    from = index + 1
  }
  return clauses
}

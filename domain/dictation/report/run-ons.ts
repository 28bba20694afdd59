// A recogniser writes no commas: "штукатурка 12 квадратов шпаклёвка 10 квадратов" arrives as one
// clause. It is parted where a second work begins, if both works have something of their own said
// about them (a number, walls, or that they are done), and where something is taken back.

import type { Token } from '../numbers.ts'
import { conceptsOf, surfacesOf, type WorkProfile } from './concepts.ts'
import type { EstimateProfile } from './estimate.ts'
import { namesSomeRoom, type RoomProfile } from './rooms.ts'
import {
  type ClauseSpan,
  isWallWord,
  type Marks,
  sortedUnique,
  unitAfter,
  wordAt,
} from './tokens.ts'
import {
  CORRECTION_LEADS,
  OTHER_MEASURE,
  TIME_WORDS_AFTER,
  TIME_WORDS_BEFORE,
  WHOLE_WORD,
} from './words.ts'

/** A word that names a work or its surface, or a piece of data about it; `to` is exclusive. */
interface Data {
  kind: 'data'
  from: number
  to: number
}
/** `start` is where a work's words begin with its verb, when that stands right before its word or is it. */
type Piece =
  Data | { kind: 'work'; key: string; start: number | undefined } | { kind: Place; key: string }
type Place = 'surface' | 'room'

export function partRunOns(
  clauses: readonly ClauseSpan[],
  tokens: readonly Token[],
  marks: Marks,
  { works, rooms }: Pick<EstimateProfile, 'works' | 'rooms'>,
): ClauseSpan[] {
  return clauses.flatMap((clause) => {
    const parts: ClauseSpan[] = []
    let { from, soft } = clause
    const cuts = [
      ...cutsOf(piecesOf(clause, tokens, marks, rooms), works),
      ...turnsIn(clause, tokens),
    ]
    for (const cut of sortedUnique(cuts)) {
      parts.push({ from, to: cut, soft })
      from = cut
      soft = true
    }
    return [...parts, { from, to: clause.to, soft }]
  })
}

function cutsOf(pieces: readonly Piece[], works: readonly WorkProfile[]): number[] {
  // "12 квадратов штукатурки 10 квадратов шпаклёвки": each work has its data before it.
  const told = pieces.filter(isTold)
  const dataLeads = told[0]?.kind === 'data' && told.at(-1)?.kind === 'work'
  const cuts: number[] = []
  let work: string | undefined
  let places: Partial<Record<Place, string>> = {}
  let data: Data | undefined
  pieces.forEach((piece, index) => {
    if (piece.kind === 'data') {
      data = piece
      return
    }
    const after = pieces.slice(index + 1).find(isTold)
    const hasOwnData = dataLeads || after?.kind === 'data'
    // "Стены 20 квадратов потолок 15 квадратов" parts one work by surfaces, or by rooms.
    const known = piece.kind === 'work' ? work : places[piece.kind]
    const isOther =
      known !== undefined &&
      (piece.kind === 'work' ? areTwoWorks(known, piece.key, works) : known !== piece.key)
    if (data && hasOwnData && isOther) cuts.push(dataLeads ? data.from : data.to)
    // "Штукатурили кухню клеили обои"
    else if (isOther && piece.kind === 'work' && piece.start !== undefined) cuts.push(piece.start)

    if (piece.kind === 'work') {
      work = piece.key
      places = {}
    } else places[piece.kind] = piece.key
    if (piece.kind === 'work' || isOther) data = undefined
  })
  return cuts
}

function isTold({ kind }: Piece): boolean {
  return kind === 'work' || kind === 'data'
}

/** Where "12 квадратов нет 14" takes back, or "завтра" begins; "материала нет" takes back nothing. */
function turnsIn({ from, to }: ClauseSpan, tokens: readonly Token[]): number[] {
  const cuts: number[] = []
  for (let index = from + 1; index < to - 1; index++) {
    const word = wordAt(tokens, index)
    const next = wordAt(tokens, index + 1)
    const says = next === '' || next === 'в' || next === 'на' || isWallWord(next)
    if (CORRECTION_LEADS.has(word) && (word !== 'нет' || says)) cuts.push(index)
    if (word === 'завтра' || (word === 'то' && next === 'есть')) cuts.push(index)
  }
  return cuts
}

/** Whether the estimate has a work for each word and none for both: no "демонтаж плитки". */
function areTwoWorks(one: string, other: string, works: readonly WorkProfile[]): boolean {
  const has = (key: string) => works.some(({ main }) => main.has(key))
  return (
    one !== other &&
    has(one) &&
    has(other) &&
    !works.some(({ main }) => main.has(one) && main.has(other))
  )
}

function piecesOf(
  { from, to }: ClauseSpan,
  tokens: readonly Token[],
  marks: Marks,
  rooms: readonly RoomProfile[],
): Piece[] {
  const pieces: Piece[] = []
  for (let index = from; index < to; index++) {
    const token = tokens[index]
    const word = wordAt(tokens, index)
    const concept = conceptsOf(word).find(({ weight, cost }) => weight === 1 && cost === 1)
    const isPurpose = /^(?:под|для|из|перед|после)$/.test(wordAt(tokens, index - 1))

    const [surface] = surfacesOf(word)
    if (concept && !isPurpose) {
      pieces.push({ kind: 'work', key: concept.key, start: startWithVerb(tokens, index) })
    } else if (surface) pieces.push({ kind: 'surface', key: surface })
    else if (word.length > 2 && namesSomeRoom(word, rooms)) pieces.push({ kind: 'room', key: word })
    else if (marks[index] === 'wall' || /^(?:тоже|столько)$/.test(word) || WHOLE_WORD.test(word)) {
      pieces.push({ kind: 'data', from: index, to: index + 1 })
    } else if (token?.t === 'num' && !marks[index] && !measuresNoWork(tokens, index)) {
      const end = index + 1 + (unitAfter(tokens, index)?.tokens ?? 0)
      pieces.push({ kind: 'data', from: index, to: end })
      index = end - 1
    }
  }
  return pieces
}

/** Where a work's words begin, when its verb stands right before it or is it. */
function startWithVerb(tokens: readonly Token[], index: number): number | undefined {
  if (isVerb(wordAt(tokens, index))) return index
  if (!isVerb(wordAt(tokens, index - 1))) return undefined
  // In "штукатурку закончили обои начали" each verb stands behind its work.
  return isVerb(wordAt(tokens, index + 1)) ? index : index - 1
}

function isVerb(word: string): boolean {
  return /л[аои]?$/.test(word)
}

function measuresNoWork(tokens: readonly Token[], index: number): boolean {
  return (
    TIME_WORDS_BEFORE.has(wordAt(tokens, index - 1)) ||
    TIME_WORDS_AFTER.has(wordAt(tokens, index + 1)) ||
    OTHER_MEASURE.test(wordAt(tokens, index + 1))
  )
}

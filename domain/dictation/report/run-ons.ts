// A recogniser writes no commas: "штукатурка 12 квадратов шпаклёвка 10 квадратов" arrives as one
// clause. It is parted where a second work begins, if both works have something of their own said
// about them (a number, walls, or that they are done), and where something is taken back.

import type { Token } from '../numbers.ts'
import { conceptsOf, surfacesOf, type WorkProfile } from './concepts.ts'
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
type Piece = Data | { kind: 'work' | 'surface'; key: string }

export function partRunOns(
  clauses: readonly ClauseSpan[],
  tokens: readonly Token[],
  marks: Marks,
  works: readonly WorkProfile[],
): ClauseSpan[] {
  return clauses.flatMap((clause) => {
    const parts: ClauseSpan[] = []
    let { from, soft } = clause
    const cuts = [...cutsOf(piecesOf(clause, tokens, marks), works), ...turnsIn(clause, tokens)]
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
  const told = pieces.filter(({ kind }) => kind !== 'surface')
  const dataLeads = told[0]?.kind === 'data' && told.at(-1)?.kind === 'work'
  const cuts: number[] = []
  let work: string | undefined
  let surface: string | undefined
  let data: Data | undefined
  pieces.forEach((piece, index) => {
    if (piece.kind === 'data') {
      data = piece
      return
    }
    const after = pieces.slice(index + 1).find(({ kind }) => kind !== 'surface')
    const hasOwnData = dataLeads || after?.kind === 'data'
    // "Стены 20 квадратов потолок 15 квадратов" parts one work by surfaces.
    const isOther =
      piece.kind === 'work'
        ? work !== undefined && areTwoWorks(work, piece.key, works)
        : surface !== undefined && surface !== piece.key
    if (data && hasOwnData && isOther) cuts.push(dataLeads ? data.from : data.to)

    if (piece.kind === 'surface') surface = piece.key
    else {
      work = piece.key
      surface = undefined
    }
    if (piece.kind === 'work' || isOther) data = undefined
  })
  return cuts
}

/** Where "12 квадратов нет 14" takes back, or "завтра" begins; "материала нет" takes back nothing. */
function turnsIn({ from, to }: ClauseSpan, tokens: readonly Token[]): number[] {
  const cuts: number[] = []
  for (let index = from + 1; index < to - 1; index++) {
    const word = wordAt(tokens, index)
    const next = wordAt(tokens, index + 1)
    const says = next === '' || next === 'в' || next === 'на' || isWallWord(next)
    if (CORRECTION_LEADS.has(word) && (word !== 'нет' || says)) cuts.push(index)
    if (word === 'завтра') cuts.push(index)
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

function piecesOf({ from, to }: ClauseSpan, tokens: readonly Token[], marks: Marks): Piece[] {
  const pieces: Piece[] = []
  for (let index = from; index < to; index++) {
    const token = tokens[index]
    const word = wordAt(tokens, index)
    const concept = conceptsOf(word).find(({ weight, cost }) => weight === 1 && cost === 1)
    const isPurpose = /^(?:под|для|из|перед|после)$/.test(wordAt(tokens, index - 1))

    const [surface] = surfacesOf(word)
    if (concept && !isPurpose) pieces.push({ kind: 'work', key: concept.key })
    else if (surface) pieces.push({ kind: 'surface', key: surface })
    else if (marks[index] === 'wall' || WHOLE_WORD.test(word)) {
      pieces.push({ kind: 'data', from: index, to: index + 1 })
    } else if (token?.t === 'num' && !marks[index] && !measuresNoWork(tokens, index)) {
      const end = index + 1 + (unitAfter(tokens, index)?.tokens ?? 0)
      pieces.push({ kind: 'data', from: index, to: end })
      index = end - 1
    }
  }
  return pieces
}

function measuresNoWork(tokens: readonly Token[], index: number): boolean {
  return (
    TIME_WORDS_BEFORE.has(wordAt(tokens, index - 1)) ||
    TIME_WORDS_AFTER.has(wordAt(tokens, index + 1)) ||
    OTHER_MEASURE.test(wordAt(tokens, index + 1))
  )
}

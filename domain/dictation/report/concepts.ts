// Which works a word speaks of, in dictation and in the names of the estimate's works alike.

import type { ProjectWork } from '../../records/reports.ts'
import { spokenTokens } from '../numbers.ts'
import { prepare } from './tokens.ts'
import {
  ASIDE_WORDS,
  type ConceptRow,
  FORMULA_SURFACES,
  REPORT_STOP_WORDS,
  SURFACE_CONCEPTS,
  type Surface,
  WORK_CONCEPTS,
} from './words.ts'

const HINT_WEIGHT = 0.5
/** Of a word behind a preposition: it tells like works apart and names none. */
export const ASIDE_WEIGHT = 0.1
const FALLBACK_LETTERS = 5

/** A work's word in the genitive: "плитки", "обоев", "ламината". */
export function isOfWork(word: string): boolean {
  return /(?:[кц]и|ии|[ое]в|[ое]к|[стн]а|ля)$/.test(word) && conceptsOf(word).length > 0
}

/** Whether an unknown word may name a thing: it is no verb, adjective or adverb. */
export function mayBeNoun(word: string): boolean {
  return !/(?:л[аои]?(?:с[ья])?|о|[ыоие]й|[ая]я|[ую]ю|[ыи][хем])$/.test(word)
}

/** A work as its name tells of it. */
export interface WorkProfile {
  work: ProjectWork
  /** Concept to what it costs when a clause lacks it. */
  main: ReadonlyMap<string, number>
  /** Concepts that only tell it apart from its like: "по маякам", "под кабель". */
  asides: ReadonlySet<string>
  surfaces: ReadonlySet<Surface>
  /** The surface that the quantity implies, when the name tells none. */
  hinted: Surface | null
}

export interface ConceptMatch {
  key: string
  weight: number
  cost: number
}

export function conceptsOf(word: string): ConceptMatch[] {
  return WORK_CONCEPTS.flatMap((row) => {
    if (names(row, word)) return [{ key: row.key, weight: row.weight, cost: row.cost }]
    const isHint = row.weak?.test(word)
    return isHint ? [{ key: row.key, weight: HINT_WEIGHT, cost: row.cost }] : []
  })
}

export function surfacesOf(word: string): Surface[] {
  return SURFACE_CONCEPTS.filter((row) => names(row, word)).map(({ key }) => key)
}

function names({ stems, forms }: ConceptRow, word: string): boolean {
  const root = word.replace(VERB_PREFIX, '')
  return (
    forms.includes(word) || stems.some((stem) => word.startsWith(stem) || root.startsWith(stem))
  )
}

/** "Отшлифовали" and "прокрасили" are the work that their root names. */
const VERB_PREFIX = /^(?:вы|до|за|на|об|от|пере|по|под|при|про)(?=[а-я]+л[аои]?$)/

/** Whether a word names no work or surface, and is worth a question. */
export function isUnknown(word: string): boolean {
  const isNamed = conceptsOf(word).length + surfacesOf(word).length > 0
  return word !== '' && !isNamed && !REPORT_STOP_WORDS.has(word)
}

/** The key by which an unknown word may still find a work that is named with it. */
export function fallbackKey(word: string): string | undefined {
  const counts = word.length >= FALLBACK_LETTERS && !REPORT_STOP_WORDS.has(word)
  return counts ? `w:${word.slice(0, FALLBACK_LETTERS)}` : undefined
}

export function workInfo(work: ProjectWork): WorkProfile {
  const main = new Map<string, number>()
  const named = new Set<string>()
  const surfaces = new Set<Surface>()
  let isAside = false
  for (const token of spokenTokens(prepare(work.name))) {
    if (token.t !== 'word') continue

    if (ASIDE_WORDS.has(token.w)) isAside = true
    const concepts = conceptsOf(token.w)
    const places = surfacesOf(token.w)
    for (const surface of places) surfaces.add(surface)
    const key = concepts.length + places.length > 0 ? undefined : fallbackKey(token.w)
    for (const { key: name, cost } of key ? [{ key, cost: 1 }] : concepts) {
      main.set(name, Math.max(main.get(name) ?? 0, cost))
      if (!isAside) named.add(name)
    }
  }
  const asides = new Set(named.size > 0 ? [...main.keys()].filter((key) => !named.has(key)) : [])
  const hinted = surfaces.size === 0 && work.formula ? FORMULA_SURFACES[work.formula] : null
  return { work, main, asides, surfaces, hinted }
}

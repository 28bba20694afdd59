// Which works a word speaks of, in dictation and in the names of the estimate's works alike.

import type { ProjectWork } from '../../records/reports.ts'
import { spokenTokens } from '../numbers.ts'
import { prepare } from './tokens.ts'
import {
  type ConceptRow,
  FORMULA_SURFACES,
  REPORT_STOP_WORDS,
  SURFACE_CONCEPTS,
  type Surface,
  WORK_CONCEPTS,
} from './words.ts'

const HINT_WEIGHT = 0.5
const FALLBACK_LETTERS = 5

/** A work as its name tells of it. */
export interface WorkProfile {
  work: ProjectWork
  /** Concept to what it costs when a clause lacks it. */
  main: ReadonlyMap<string, number>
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
    const isHint = row.weakStems.some((stem) => word.startsWith(stem))
    return isHint ? [{ key: row.key, weight: HINT_WEIGHT, cost: row.cost }] : []
  })
}

export function surfacesOf(word: string): Surface[] {
  return SURFACE_CONCEPTS.filter((row) => names(row, word)).map(({ key }) => key)
}

function names({ stems, forms }: ConceptRow, word: string): boolean {
  return forms.includes(word) || stems.some((stem) => word.startsWith(stem))
}

/** The key by which an unknown word may still find a work that is named with it. */
export function fallbackKey(word: string): string | undefined {
  const counts = word.length >= FALLBACK_LETTERS && !REPORT_STOP_WORDS.has(word)
  return counts ? `w:${word.slice(0, FALLBACK_LETTERS)}` : undefined
}

export function workInfo(work: ProjectWork): WorkProfile {
  const main = new Map<string, number>()
  const surfaces = new Set<Surface>()
  for (const token of spokenTokens(prepare(work.name))) {
    if (token.t !== 'word') continue

    const concepts = conceptsOf(token.w)
    const named = surfacesOf(token.w)
    for (const surface of named) surfaces.add(surface)
    for (const { key, cost } of concepts) main.set(key, Math.max(main.get(key) ?? 0, cost))
    if (concepts.length + named.length > 0) continue

    const key = fallbackKey(token.w)
    if (key) main.set(key, 1)
  }
  const hinted = surfaces.size === 0 && work.formula ? FORMULA_SURFACES[work.formula] : null
  return { work, main, surfaces, hinted }
}

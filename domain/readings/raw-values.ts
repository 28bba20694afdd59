// Values and lists of an AI's answer, which may hold anything. A value that can't be used is left out and
// counted under the path of its field, so that the service sees what the AI gets wrong.
// Outside text is compared with known values and never used to look something up in an object.

import { normText } from '../language/stems.ts'
import { cutText } from '../language/words.ts'
import type { DesignConfidence } from '../records/design-readings.ts'

/** Counts one loss under a path such as "walls.tile". */
export type Drop = (path: string) => void

/** Losses by path, in the order in which each path was first counted. */
export type Dropped = Record<string, number>

export function dropCounter(): { dropped: Dropped; drop: Drop } {
  const dropped: Dropped = {}
  const drop = (path: string) => {
    dropped[path] = (dropped[path] ?? 0) + 1
  }
  return { dropped, drop }
}

export function dropMany(path: string, count: number, drop: Drop): void {
  for (let i = 0; i < count; i++) drop(path)
}

export function isObj(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function isGiven(value: unknown): boolean {
  return value !== undefined && value !== null
}

/** A text trimmed and in lower case; any other value as it is. */
export function lower(value: unknown): unknown {
  return typeof value === 'string' ? value.trim().toLowerCase() : value
}

/** The text with single spaces, at most `limit` long; null for anything else and for blank texts. */
export function text(value: unknown, limit: number): string | null {
  if (typeof value !== 'string') return null
  return cutText(value.replace(/\s+/g, ' ').trim(), limit).trim() || null
}

/** A number, or a text such as "1 200,5 мм". */
export function readNumber(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? value : null
  if (typeof value !== 'string') return null

  const digits = value.replace(/мм|mm/gi, '').replace(/\s+/g, '').replace(',', '.')
  return /^\d+(\.\d+)?$/.test(digits) ? readNumber(Number(digits)) : null
}

/** To the nearest whole number, halves up, and never −0. */
export function roundWhole(value: number): number {
  return Math.round(value) + 0
}

/** Which of the known values a text is, whatever its case. */
export function knownValue<Value extends string>(
  value: unknown,
  known: readonly Value[],
): Value | null {
  const name = lower(value)
  return known.find((option) => option === name) ?? null
}

/** The same; a value that is given but unknown is counted. */
export function checkKnown<Value extends string>(
  value: unknown,
  known: readonly Value[],
  path: string,
  drop: Drop,
): Value | null {
  const found = knownValue(value, known)
  if (found === null && isGiven(value)) drop(path)
  return found
}

/** Only exactly "sure" is sure. */
export function confidenceOf(value: unknown, drop: Drop): DesignConfidence {
  if (value === 'sure') return 'sure'
  if (isGiven(value) && value !== 'guess') drop('confidence')
  return 'guess'
}

/** The texts without those that repeat an earlier one in other letters: "Ёлка" and "елка". */
export function distinctTexts(texts: readonly string[]): string[] {
  const known = new Set<string>()
  return texts.filter((text) => {
    const folded = normText(text)
    const isNew = !known.has(folded)
    known.add(folded)
    return isNew
  })
}

/** The entries of a list; something else than a list counts as one loss. */
export function checkList(raw: unknown, path: string, drop: Drop): unknown[] {
  if (Array.isArray(raw)) return raw
  if (isGiven(raw)) drop(path)
  return []
}

/** As many items as there is room for; each further one is a loss. */
export function firstOf<Item>(
  items: readonly Item[],
  most: number,
  path: string,
  drop: Drop,
): Item[] {
  dropMany(path, Math.max(0, items.length - most), drop)
  return items.slice(0, most)
}

// Finds the brigade's own catalog work for a work that is named in free Russian text.
// Words are compared by their beginnings, so that endings do not matter.

import { normText } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'

/** The least similarity at which a catalog work counts as a match. */
export const MATCH_THRESHOLD = 0.6

const STOP_WORDS = new Set(['для', 'под', 'над', 'при', 'или', 'без', 'все', 'всех'])

/** From 0 (nothing in common) to 1 (the same words). */
export function nameSimilarity(name: string, other: string): number {
  const words = wordsOf(name)
  const pool = wordsOf(other)
  if (words.length === 0 || pool.length === 0) return 0

  const total = words.length + pool.length
  let pairs = 0
  for (const word of words) {
    const found = pool.findIndex((candidate) => wordsMatch(word, candidate))
    if (found < 0) continue
    pool.splice(found, 1)
    pairs += 1
  }
  return (2 * pairs) / total
}

/** The most similar work of the catalog; of equally similar ones the shortest name. */
export function matchCatalogItem<Item extends Pick<CatalogItem, 'kind' | 'name'>>(
  name: string,
  items: readonly Item[],
): Item | null {
  let best: Item | null = null
  let bestScore = 0
  for (const item of items) {
    if (item.kind !== 'work') continue
    const score = nameSimilarity(name, item.name)
    if (score < MATCH_THRESHOLD) continue
    const better =
      !best || score > bestScore || (score === bestScore && item.name.length < best.name.length)
    if (!better) continue
    best = item
    bestScore = score
  }
  return best
}

function wordsOf(name: string): string[] {
  return normText(name)
    .split(/[^a-zа-я0-9]+/)
    .filter((word) => word.length >= 3 && !STOP_WORDS.has(word))
}

function wordsMatch(a: string, b: string): boolean {
  if (a === b) return true
  const shorter = Math.min(a.length, b.length)
  let common = 0
  while (common < shorter && a[common] === b[common]) common += 1
  return common >= 4 && common >= shorter - 2
}

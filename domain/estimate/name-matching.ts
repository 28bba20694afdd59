// Finds the brigade's own catalog work for a work that is named in free Russian text.
// Words are compared by their beginnings, so that endings do not matter.

import { normText } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'

/** The least similarity at which a catalog work counts as a match. */
export const MATCH_THRESHOLD = 0.6

const STOP_WORDS = new Set(['для', 'под', 'над', 'при', 'или', 'без', 'все', 'всех'])

/** From 0 (nothing in common) to 1 (the same words). */
export function nameSimilarity(name: string, other: string): number {
  return similarityOf(wordsOf(name), wordsOf(other))
}

function similarityOf(words: readonly string[], others: readonly string[]): number {
  if (words.length === 0 || others.length === 0) return 0

  const pool = [...others]
  for (const word of words) {
    const found = pool.findIndex((candidate) => wordsMatch(word, candidate))
    if (found >= 0) pool.splice(found, 1)
  }
  const pairs = others.length - pool.length
  return (2 * pairs) / (words.length + others.length)
}

type NamedItem = Pick<CatalogItem, 'kind' | 'name'>

/** The most similar work of the catalog; of equally similar ones the shortest name. */
export function matchCatalogItem<Item extends NamedItem>(
  name: string,
  items: readonly Item[],
): Item | null {
  return catalogMatcher(items)(name)
}

/** The same for many names: the catalog is taken apart once. */
export function catalogMatcher<Item extends NamedItem>(
  items: readonly Item[],
): (name: string) => Item | null {
  const works = items
    .filter(({ kind }) => kind === 'work')
    .map((item) => ({ item, words: wordsOf(item.name) }))

  return (name) => {
    const words = wordsOf(name)
    let best: Item | null = null
    let bestScore = 0
    for (const work of works) {
      const score = similarityOf(words, work.words)
      if (score < MATCH_THRESHOLD) continue
      const better =
        !best ||
        score > bestScore ||
        (score === bestScore && work.item.name.length < best.name.length)
      if (!better) continue
      best = work.item
      bestScore = score
    }
    return best
  }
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

// Which catalog item a new name is a typo of: «Штукатрка стен» is «Штукатурка стен».

import { catalogItemKey } from '../../estimate/catalog.ts'
import { normalizeUnit } from '../../estimate/units.ts'
import { normText } from '../../language/stems.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import { groupBy } from '../../room/lists.ts'
import { editDistance } from './edit-distance.ts'
import { haveTypoShape, leastDistance, type TypoKey, typoKey } from './typo-shape.ts'

/** A typo changes less than this share of the shorter name. */
export const NAME_TYPO_SHARE = 0.3

const MAX_DISTANCE = 3
/** A word that alone holds all the changes has at least this many letters, and so many changes. */
const LONG_WORD = 5
const MAX_WORD_DISTANCE = 2

type NamedItem = Pick<CatalogItem, 'name' | 'unit'>

export interface SimilarItem<Item> {
  item: Item
  sameUnit: boolean
  /** Letters that differ. */
  distance: number
}

/** How many letters of a name may be mistyped, by the length of the shorter key. */
export function nameTypoLimit(length: number): number {
  if (length < 8) return 1
  return length <= 20 ? 2 : 3
}

/** The name's words alone, folded. */
export function similarNameKey(name: string): string {
  return normText(name)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()
}

/** The item that the row's name is a typo of, or null; also for an exact duplicate. */
export function similarCatalogItem<Item extends NamedItem>(
  row: NamedItem,
  items: readonly Item[],
): SimilarItem<Item> | null {
  return similarItemFinder(items)(row)
}

interface KeyedItem<Item> {
  item: Item
  key: TypoKey
  unit: string
}

/** Finds similar items for many rows of one catalog. */
export function similarItemFinder<Item extends NamedItem>(
  items: readonly Item[],
): (row: NamedItem) => SimilarItem<Item> | null {
  const duplicates = new Set(items.map(({ name, unit }) => catalogItemKey(name, unit)))
  const keyed = items.map((item): KeyedItem<Item> => {
    return { item, key: typoKey(similarNameKey(item.name)), unit: unitText(item.unit) }
  })
  const byNumbers = groupBy(keyed, ({ key }) => key.numbers)
  const found = new Map<string, SimilarItem<Item> | null>()

  return (row) => {
    const rowKey = catalogItemKey(row.name, row.unit)
    const known = found.get(rowKey)
    if (known !== undefined) return known

    const key = typoKey(similarNameKey(row.name))
    const candidates = duplicates.has(rowKey) ? [] : (byNumbers.get(key.numbers) ?? [])
    const similar = mostSimilar(key, unitText(row.unit), candidates)
    found.set(rowKey, similar)
    return similar
  }
}

function unitText(unit: string): string {
  return normalizeUnit(unit).toLowerCase()
}

/** One in the row's unit before all others, then the one with the fewest changes. */
function mostSimilar<Item>(
  key: TypoKey,
  unit: string,
  candidates: readonly KeyedItem<Item>[],
): SimilarItem<Item> | null {
  let best: SimilarItem<Item> | null = null
  for (const candidate of candidates) {
    const distance = typoDistance(key, candidate.key)
    if (distance === null) continue
    const sameUnit = candidate.unit === unit
    const better =
      !best ||
      (sameUnit && !best.sameUnit) ||
      (sameUnit === best.sameUnit && distance < best.distance)
    if (better) best = { item: candidate.item, sameUnit, distance }
  }
  return best
}

/** How many letters a typo changes; null when the names are no typos of each other. */
function typoDistance(a: TypoKey, b: TypoKey): number | null {
  const shorter = Math.min(a.length, b.length)
  if (shorter === 0 || Math.abs(a.length - b.length) > MAX_DISTANCE) return null
  if (leastDistance(a, b) > MAX_DISTANCE || !haveTypoShape(a, b)) return null

  const distance = editDistance(a.text, b.text, MAX_DISTANCE)
  if (distance >= NAME_TYPO_SHARE * shorter || distance > MAX_DISTANCE) return null
  return distance <= nameTypoLimit(shorter) || changesOneLongWord(a, b) ? distance : null
}

function changesOneLongWord(a: TypoKey, b: TypoKey): boolean {
  if (a.words.length !== b.words.length) return false
  const changed = a.words.flatMap((word, i): [string, string][] =>
    word === b.words[i] ? [] : [[word, b.words[i]!]],
  )
  const [pair] = changed
  if (!pair || changed.length > 1) return false
  const shorter = Math.min(...pair.map((word) => [...word].length))
  return shorter >= LONG_WORD && editDistance(...pair, MAX_WORD_DISTANCE) <= MAX_WORD_DISTANCE
}

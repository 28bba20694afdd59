// Finding works and materials of the brigade's catalog again: by id, and by what they are called.

import { foldName } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'

/** The catalog's works by id, without its materials. Lines outside the catalog ask for null. */
export function catalogWorks<Item extends Pick<CatalogItem, 'id' | 'kind'>>(
  catalog: readonly Item[],
): ReadonlyMap<string | null, Item> {
  return new Map(catalog.filter(({ kind }) => kind === 'work').map((item) => [item.id, item]))
}

/**
 * The key under which two entries of works or materials count as the same: "шпаклевка стен|м2".
 * The unit is only lower-cased.
 */
export function catalogItemKey(name: string, unit: string): string {
  return `${foldName(name)}|${unit.toLowerCase()}`
}

import type { CatalogItem } from '../records/catalog.ts'

/** The catalog's works by id, without its materials. Lines outside the catalog ask for null. */
export function catalogWorks<Item extends Pick<CatalogItem, 'id' | 'kind'>>(
  catalog: readonly Item[],
): ReadonlyMap<string | null, Item> {
  return new Map(catalog.filter(({ kind }) => kind === 'work').map((item) => [item.id, item]))
}

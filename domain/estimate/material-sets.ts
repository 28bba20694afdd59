// Materials that come along with another one: a leak-protection set has its valves, and some laminates
// have their underlay.

import { matchesStems, normText } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'
import type { MaterialDef } from './default-materials.ts'

type Named = Pick<CatalogItem, 'name'>

/**
 * What holds the material already, of all that one work uses; null where it is bought by itself. Only
 * the first one of `uses` can hold others: it is what the work is about.
 */
export function setWith<Use extends { material: MaterialDef }>(
  use: Use,
  uses: readonly Use[],
  itemFor: (use: Use) => Named | undefined,
): Named | null {
  const [main] = uses
  const { inSet } = use.material
  if (!main || !inSet || use === main) return null

  const item = itemFor(main)
  return item && matchesStems(normText(item.name), { match: inSet }) ? item : null
}

// The catalog material for each use of a material, looked up once for a whole draft: many rooms take
// the same ones.

import { bestMaterial, type FoldedMaterial, foldMaterials } from '../../estimate/packs.ts'
import type { MaterialUse } from '../../estimate/tech-lines.ts'
import { tileFormat } from '../../estimate/tiles.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import { findAdhesive, type MaterialChoice } from '../adhesives.ts'
import { findTile } from '../tile-formats.ts'

/** A fitting material, and what to check about it; null when the catalog has none. */
export type ChooseMaterial = (use: MaterialUse) => MaterialChoice | null

export function materialChooser(catalog: readonly CatalogItem[]): ChooseMaterial {
  const materials = foldMaterials(catalog)
  const chosen = new Map<string, MaterialChoice | null>()

  return (use) => {
    const { material, adhesiveClass, tileSize } = use
    const key = [material.key, adhesiveClass, tileSize && tileFormat(tileSize)].join('|')
    const known = chosen.get(key)
    if (known !== undefined) return known

    const choice = choose(use, materials)
    chosen.set(key, choice)
    return choice
  }
}

function choose(
  { material, adhesiveClass, tileSize }: MaterialUse,
  materials: readonly FoldedMaterial[],
): MaterialChoice | null {
  if (adhesiveClass) return findAdhesive(adhesiveClass, materials)
  if (tileSize) return findTile(material, tileSize, materials)
  const fit = bestMaterial(material, materials)
  return fit && { fit, hint: null }
}

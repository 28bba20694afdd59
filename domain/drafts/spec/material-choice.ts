// The catalog material for each use of a material, looked up once for a whole draft: many rooms take
// the same ones.

import { bestMaterial, foldMaterials } from '../../estimate/packs.ts'
import type { MaterialUse } from '../../estimate/tech-lines.ts'
import { matchesStems, normText } from '../../language/stems.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import { type AdhesiveChoice, findAdhesive } from '../adhesives.ts'

/** A fitting material, and what to check about it; null when the catalog has none. */
export type ChooseMaterial = (use: MaterialUse) => AdhesiveChoice | null

function ratingHint({ rating }: MaterialUse['material'], name: string): string | null {
  if (!rating || matchesStems(normText(name), rating)) return null
  return `Проверьте номинал «${name}»: нужен ${rating.text}`
}

export function materialChooser(catalog: readonly CatalogItem[]): ChooseMaterial {
  const materials = foldMaterials(catalog)
  const chosen = new Map<string, AdhesiveChoice | null>()

  return ({ material, adhesiveClass }) => {
    const key = [material.key, material.prefer, material.rating?.text, adhesiveClass].join('|')
    const known = chosen.get(key)
    if (known !== undefined) return known

    const fit = adhesiveClass ? null : bestMaterial(material, materials)
    const choice = adhesiveClass
      ? findAdhesive(adhesiveClass, materials)
      : fit && { fit, hint: ratingHint(material, fit.item.name) }
    chosen.set(key, choice)
    return choice
  }
}

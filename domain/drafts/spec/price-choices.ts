// What a price list offers for each work and material, chosen once for all drafts from it: a screen drafts
// again after each change of a finish. Items are never changed in place, but lists may be.

import type { CatalogItem } from '../../records/catalog.ts'
import { type MatchWork, operationMatcher } from '../operation-matching.ts'
import { type ChooseMaterial, materialChooser } from './material-choice.ts'

export interface PriceChoices {
  matchWork: MatchWork
  chooseMaterial: ChooseMaterial
}

interface KnownChoices extends PriceChoices {
  items: readonly CatalogItem[]
}

const choices = new WeakMap<readonly CatalogItem[], KnownChoices>()

export function priceChoices(catalog: readonly CatalogItem[]): PriceChoices {
  const known = choices.get(catalog)
  const isSame =
    known?.items.length === catalog.length && catalog.every((item, i) => item === known.items[i])
  if (known && isSame) return known

  const items = [...catalog]
  const made = { items, matchWork: operationMatcher(items), chooseMaterial: materialChooser(items) }
  choices.set(catalog, made)
  return made
}

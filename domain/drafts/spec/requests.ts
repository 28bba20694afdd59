// What the user chose of a draft, as the service takes it: lines to add, works and materials to create.

import { applyNormInput } from '../../estimate/norm-suggestions.ts'
import type { ApplyTechcardsBody, CatalogImportBody, NewWorkInput } from '../../records/catalog.ts'
import type { EstimateLineInput } from '../../records/estimates.ts'
import type { MissingMaterial } from './draft-op.ts'
import type { NewWork } from './new-works.ts'
import type { SpecDraft } from './spec-draft.ts'

/** Prices in minor units, by the key of a work or material; keys may be missing. */
export type ChosenPrices = Readonly<Record<string, number>>

/** The lines of the chosen operations. */
export function specDraftLines(
  draft: Pick<SpecDraft, 'rooms'>,
  chosen: ReadonlySet<string>,
): EstimateLineInput[] {
  return draft.rooms.flatMap(({ ops }) =>
    ops.flatMap(({ key, line }) => {
      if (!line || !chosen.has(key)) return []
      const { tradeHint: _, ...input } = line
      return [{ ...input, quantity: line.formula ? null : line.quantity }]
    }),
  )
}

/** `cityKeys`: the works whose price is the city's, not the user's own. */
export function applyTechcardsBody(
  works: readonly NewWork[],
  prices: ChosenPrices,
  cityKeys: ReadonlySet<string> = new Set(),
): ApplyTechcardsBody {
  return {
    works: works.map((work): NewWorkInput => {
      const { name, unit, category, trade, stage, outputPerDay, pauseDays, defaultFormula } = work
      return {
        name,
        unit,
        ...priceOf(work, prices, cityKeys),
        category,
        trade,
        stage,
        outputPerDay,
        pauseDays,
        defaultFormula,
        norms: work.norms.map(applyNormInput),
      }
    }),
  }
}

/** What the catalog lacks for works that it has. New works bring their own materials along. */
export function specDraftNewMaterials(draft: Pick<SpecDraft, 'rooms'>): MissingMaterial[] {
  const missing = new Map<string, MissingMaterial>()
  for (const { item, materialsMissing } of draft.rooms.flatMap(({ ops }) => ops)) {
    if (!item) continue
    for (const material of materialsMissing) {
      if (!missing.has(material.key)) missing.set(material.key, material)
    }
  }
  return [...missing.values()]
}

export function newMaterialsImportBody(
  materials: readonly MissingMaterial[],
  prices: ChosenPrices = {},
  cityKeys: ReadonlySet<string> = new Set(),
): CatalogImportBody {
  return {
    items: materials.map((material) => {
      const { name, unit, packSize, packUnit } = material
      const price = priceOf(material, prices, cityKeys)
      return { kind: 'material', name, unit, ...price, packSize, packUnit }
    }),
  }
}

function priceOf(
  { key, price }: Pick<NewWork, 'key' | 'price'>,
  prices: ChosenPrices,
  cityKeys: ReadonlySet<string>,
): Pick<NewWorkInput, 'price' | 'priceSource'> {
  const chosen = Object.hasOwn(prices, key) ? prices[key] : undefined
  return {
    price: Math.max(0, Math.round(chosen ?? price)),
    ...(chosen && cityKeys.has(key) && { priceSource: 'city' }),
  }
}

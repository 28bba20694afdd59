// Norms proposed for catalog works that never had any, and the request that applies them.
// A material that another work of the catalog carries by itself is not proposed twice: with a
// work "Грунтовка стен" in the catalog, plastering no longer takes the primer along.

import type { ApplyNormInput, ApplyNormsBody, CatalogItem } from '../records/catalog.ts'
import type { WorkStage } from '../records/norms.ts'
import type { Trade } from '../records/trades.ts'
import type { MaterialDef, NewMaterial } from './default-materials.ts'
import type { DefaultWorkNorm, WorkMaterial } from './default-work-norms.ts'
import { setWith } from './material-sets.ts'
import { matchDefaultWorkNorm } from './norms.ts'
import { findMaterial, type MaterialFit, type PackedItem } from './packs.ts'
import { guessTrade } from './trades.ts'

export interface PricedNewMaterial extends NewMaterial {
  price: number
}

/** One default material proposed for a work. */
export interface SuggestedNorm {
  key: string
  label: string
  /** The fitting material of the catalog; without one, `newMaterial` is to be created. */
  materialItemId: string | null
  materialName: string
  perUnit: number
  reservePct: number
  baseUnit: string
  /** A pack read from the material's name, to be stored with it. */
  materialPack: MaterialFit['pack']
  newMaterial: PricedNewMaterial | null
}

export interface NormSuggestion {
  itemId: string
  name: string
  unit: string
  normKey: string
  normLabel: string
  stage: WorkStage
  outputPerDay: number
  pauseDays: number
  trade: Trade | null
  norms: SuggestedNorm[]
}

export type SuggestionItem = PackedItem & Pick<CatalogItem, 'id' | 'trade' | 'normsSource'>

type FindFit = (material: MaterialDef) => MaterialFit<SuggestionItem> | null

export function suggestNorms(catalog: readonly SuggestionItem[]): NormSuggestion[] {
  const matched = catalog.flatMap((item) => {
    const norm = item.kind === 'work' ? matchDefaultWorkNorm(item.name, item.unit) : null
    return norm ? [{ item, norm }] : []
  })
  const carriedAlone = new Set(
    matched.flatMap(({ norm: { materials } }) =>
      materials.length === 1 ? materials.map(({ material }) => material.key) : [],
    ),
  )
  const findFit = rememberedFits(catalog)

  return matched
    .filter(({ item }) => item.normsSource === null)
    .map(({ item, norm }) => ({
      itemId: item.id,
      name: item.name,
      unit: item.unit,
      normKey: norm.key,
      normLabel: norm.label,
      stage: norm.stage,
      outputPerDay: norm.outputPerDay,
      pauseDays: norm.pauseDays,
      trade: item.trade ?? guessTrade(item.name, norm.stage),
      norms: suggestedMaterials(norm, carriedAlone, findFit),
    }))
}

/** Looks each default material up once. */
function rememberedFits(catalog: readonly SuggestionItem[]): FindFit {
  const fits = new Map<string, MaterialFit<SuggestionItem> | null>()
  return (material) => {
    const known = fits.get(material.key)
    if (known !== undefined) return known
    const fit = findMaterial(material, catalog)
    fits.set(material.key, fit)
    return fit
  }
}

function suggestedMaterials(
  norm: DefaultWorkNorm,
  carriedAlone: ReadonlySet<string>,
  findFit: FindFit,
): SuggestedNorm[] {
  const used = new Set<string>()
  return norm.materials.flatMap((entry, index) => {
    // The first material is what the work is about.
    if (index > 0 && carriedAlone.has(entry.material.key)) return []
    if (setWith(entry, norm.materials, ({ material }) => findFit(material)?.item)) return []
    const fit = findFit(entry.material)
    if (fit && used.has(fit.item.id)) return []
    if (fit) used.add(fit.item.id)
    return [suggestedNorm(entry, fit)]
  })
}

/** The material as a norm: the catalog's own where one fits, else one to create. */
export function suggestedNorm(
  { material, perUnit, reservePct }: WorkMaterial,
  fit: MaterialFit<Pick<CatalogItem, 'id'> & PackedItem> | null,
): SuggestedNorm {
  return {
    key: material.key,
    label: material.label,
    materialItemId: fit?.item.id ?? null,
    materialName: fit?.item.name ?? material.newMaterial.name,
    perUnit,
    reservePct,
    baseUnit: material.baseUnit,
    materialPack: fit?.pack ?? null,
    newMaterial: fit ? null : { ...material.newMaterial, price: 0 },
  }
}

/** The materials that applying the suggestions would add to the catalog, each once. */
export function suggestedNewMaterials(
  suggestions: readonly NormSuggestion[],
): (PricedNewMaterial & { key: string })[] {
  const materials = new Map<string, PricedNewMaterial & { key: string }>()
  for (const { key, newMaterial } of suggestions.flatMap(({ norms }) => norms)) {
    if (newMaterial && !materials.has(key)) materials.set(key, { key, ...newMaterial })
  }
  return [...materials.values()]
}

export function applyNormsBody(suggestions: readonly NormSuggestion[]): ApplyNormsBody {
  return {
    items: suggestions.map(({ itemId, stage, trade, outputPerDay, pauseDays, norms }) => ({
      itemId,
      stage,
      ...(trade ? { trade } : {}),
      outputPerDay,
      pauseDays,
      norms: norms.map(applyNormInput),
    })),
  }
}

export function applyNormInput(norm: SuggestedNorm): ApplyNormInput {
  const { materialItemId, materialPack, materialName, baseUnit, perUnit, reservePct } = norm
  if (materialItemId !== null) {
    return { materialItemId, ...(materialPack ? { materialPack } : {}), perUnit, reservePct }
  }
  const newMaterial = norm.newMaterial ?? {
    name: materialName,
    unit: baseUnit,
    price: 0,
    packSize: null,
    packUnit: null,
  }
  return { newMaterial, perUnit, reservePct }
}

// Which catalog material can stand for a default one. Names often tell the size of a pack that
// the catalog does not: "Штукатурка гипсовая, 30 кг" in bags serves norms in kilograms.

import { spellOut } from '../language/short-words.ts'
import { hasStem, normText, stemRuleTest } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'
import type { MaterialDef } from './default-materials.ts'
import { roundTo } from './money.ts'
import { PACK_UNITS, type PackUnit, parsePack, parseSides } from './pack-sizes.ts'
import { withUsualName } from './product-names.ts'
import { normalizeUnit } from './units.ts'

export type PackedItem = Pick<CatalogItem, 'kind' | 'name' | 'unit' | 'packSize' | 'packUnit'>

export interface MaterialFit<Item extends PackedItem = CatalogItem> {
  item: Item
  /** The pack read from the name or the unit; null when the item itself already speaks in the base unit. */
  pack: { packSize: number; packUnit: PackUnit } | null
}

/** Other words for what is counted in packs. */
const PACK_WORDS = /^(?:шт|пач|кор)/

/** Whether norms in the base unit can be bought as this item. */
export function unitFit<Item extends PackedItem>(
  item: Item,
  baseUnit: string,
): MaterialFit<Item> | null {
  if (item.packSize !== null && item.packSize > 0) {
    return normalizeUnit(item.packUnit ?? item.unit) === baseUnit ? { item, pack: null } : null
  }
  const unit = normalizeUnit(item.unit)
  if (unit === baseUnit || (baseUnit === 'упак.' && PACK_WORDS.test(unit))) {
    return { item, pack: null }
  }

  const readings = [parsePack(item.name), parsePack(item.unit), parseSides(item.name)]
  const reading = readings.find((pack) => pack?.unit === baseUnit)
  if (!reading) return null
  return { item, pack: { packSize: reading.size, packUnit: reading.unit } }
}

/** The catalog material that fits best: most preferred words, then the shortest name. */
export function findMaterial<Item extends PackedItem>(
  material: MaterialDef,
  catalog: readonly Item[],
): MaterialFit<Item> | null {
  return bestMaterial(material, foldMaterials(catalog))
}

/** A catalog material with its name folded once for many searches. */
export interface FoldedMaterial<Item extends PackedItem = CatalogItem> {
  item: Item
  name: string
}

/** The names of each version of an item, folded once for all drafts. */
const foldedNames = new WeakMap<PackedItem, string>()

export function foldMaterials<Item extends PackedItem>(
  catalog: readonly Item[],
): FoldedMaterial<Item>[] {
  return catalog
    .filter(({ kind }) => kind === 'material')
    .map((item) => ({ item, name: foldedNameOf(item) }))
}

function foldedNameOf(item: PackedItem): string {
  const name = foldedNames.get(item) ?? withUsualName(spellOut(normText(item.name)))
  foldedNames.set(item, name)
  return name
}

/** All that fit, in the catalog's order. */
export function fittingMaterials<Item extends PackedItem>(
  material: MaterialDef,
  catalog: readonly FoldedMaterial<Item>[],
): MaterialFit<Item>[] {
  const matches = stemRuleTest(material)
  return catalog
    .filter(({ name }) => matches(name))
    .flatMap(({ item }) => fitOf(item, material) ?? [])
}

function fitOf<Item extends PackedItem>(
  item: Item,
  material: MaterialDef,
): MaterialFit<Item> | null {
  const fit = unitFit(item, material.baseUnit)
  if (fit) return fit
  const packUnit = PACK_UNITS.find((unit) => unit === material.baseUnit)
  const packSize = sizeByWeight(item, material) ?? usualSize(item, material)
  return packUnit && packSize ? { item, pack: { packSize, packUnit } } : null
}

/** Of a pack whose name tells its weight alone. */
function sizeByWeight(item: PackedItem, { kgPerUnit }: MaterialDef): number | null {
  const pack = kgPerUnit ? unitFit(item, 'кг')?.pack : null
  return kgPerUnit && pack ? roundTo(pack.packSize / kgPerUnit, 3) : null
}

/** Of sheets, rolls and lengths, where neither the item nor its name tells it; bags differ too much. */
function usualSize(item: PackedItem, { newMaterial }: MaterialDef): number | null {
  const { unit, packSize } = newMaterial
  const isUsual = ['шт', 'лист', 'рулон'].includes(unit) && normalizeUnit(item.unit) === unit
  return isUsual && item.packSize === null ? packSize : null
}

/** The same as `findMaterial` in a folded catalog. */
export function bestMaterial<Item extends PackedItem>(
  material: MaterialDef,
  catalog: readonly FoldedMaterial<Item>[],
): MaterialFit<Item> | null {
  const [best] = fittingMaterials(material, catalog)
    .map((fit) => ({ fit, preferred: preferredStems(material, foldedNameOf(fit.item)) }))
    .sort((a, b) => b.preferred - a.preferred || byNameLength(a.fit.item, b.fit.item))
  return best?.fit ?? null
}

function preferredStems({ prefer = [] }: MaterialDef, name: string): number {
  return prefer.filter((stem) => hasStem(name, [stem])).length
}

/** The shorter name first, then in Russian order. */
export function byNameLength(a: Pick<CatalogItem, 'name'>, b: Pick<CatalogItem, 'name'>): number {
  return a.name.length - b.name.length || a.name.localeCompare(b.name, 'ru')
}

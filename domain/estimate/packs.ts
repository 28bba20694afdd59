// Which catalog material can stand for a default one. Names often tell the size of a pack that
// the catalog does not: "Штукатурка гипсовая, 30 кг" in bags serves norms in kilograms.

import { spellOut } from '../language/short-words.ts'
import { hasStem, normText, stemRuleTest } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'
import type { MaterialDef } from './default-materials.ts'
import { roundTo } from './money.ts'
import { normalizeUnit } from './units.ts'

export const PACK_UNITS = ['кг', 'л', 'м²', 'м', 'шт'] as const
export type PackUnit = (typeof PACK_UNITS)[number]

export interface PackReading {
  size: number
  unit: PackUnit
}

export type PackedItem = Pick<CatalogItem, 'kind' | 'name' | 'unit' | 'packSize' | 'packUnit'>

export interface MaterialFit<Item extends PackedItem = CatalogItem> {
  item: Item
  /** The pack read from the name; null when the item itself already speaks in the base unit. */
  pack: { packSize: number; packUnit: PackUnit } | null
}

const NUMBER = /(?<![\d.,])(\d+(?:[.,]\d+)?)/.source
const TOKEN =
  /(кг|kg|килограмм[а-я]*|мл|ml|литр[а-я]*|л|l|гр|г|g|кв\.?\s*м|м2|м²|m2|m²|метр[а-я]*|(?:пог|п)\.?\s*м|м|m|шт|штук[а-я]*|pcs)/
    .source
const PACK = new RegExp(`${NUMBER}\\s*${TOKEN}(?![a-zа-я0-9²]| ?/ ?м)`, 'g')

/** "3×" before a number: it is the second factor of a size, not a pack. */
const FACTOR_BEFORE = /\d\s*[×xх*]\s*$/

/** What a unit token means, by its beginning; anything else is metres. */
const TOKEN_UNITS: readonly (readonly [start: RegExp, unit: PackUnit, factor: number])[] = [
  [/^(?:кг|kg|килограмм)/, 'кг', 1],
  [/^(?:мл|ml)/, 'л', 0.001],
  [/^(?:л|l)/, 'л', 1],
  [/^(?:г|g)/, 'кг', 0.001],
  [/^(?:кв|м2|м²|m2|m²)/, 'м²', 1],
  [/^(?:шт|pcs)/, 'шт', 1],
]

/** The first pack size that a material's name tells. */
export function parsePack(name: string): PackReading | null {
  const folded = normText(name)
  for (const { 1: number = '', 2: token = '', index } of folded.matchAll(PACK)) {
    if (FACTOR_BEFORE.test(folded.slice(0, index))) continue
    const [, unit, factor] = TOKEN_UNITS.find(([start]) => start.test(token)) ?? [null, 'м', 1]
    const size = roundTo(Number(number.replace(',', '.')) * factor, 3)
    if (size > 0) return { size, unit }
  }
  return null
}

/** Each two sides that stand together: «1,06×10 м», «12,5×1200×2500 мм». */
const SIDES =
  /(?<![\d.,])(\d+(?:[.,]\d+)?(?: ?м(?= ?[×xх*]))?) ?[×xх*] ?(?=(\d+(?:[.,]\d+)?(?: ?м(?![а-я]))?))/g
const LEAST_SHEET_M = 0.5
const LONGEST_ROLL_M = 50

/** What the sides in a name make, in metres or millimetres: the area of a sheet or a roll, or a length. */
function parseSides(name: string): PackReading | null {
  for (const [, first = '', second = ''] of normText(name).matchAll(SIDES)) {
    const unitsInMetre = /[.,м]/.test(first) || second.endsWith('м') ? 1 : 1000
    const [short = 0, long = 0] = [first, second]
      .map((side) => Number.parseFloat(side.replace(',', '.')) / unitsInMetre)
      .sort((a, b) => a - b)
    if (long < LEAST_SHEET_M || long > LONGEST_ROLL_M) continue
    return short < LEAST_SHEET_M
      ? { size: roundTo(long, 3), unit: 'м' }
      : { size: roundTo(short * long, 3), unit: 'м²' }
  }
  return null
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

  const reading = [parsePack(item.name), parseSides(item.name)].find(
    (pack) => pack?.unit === baseUnit,
  )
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

export function foldMaterials<Item extends PackedItem>(
  catalog: readonly Item[],
): FoldedMaterial<Item>[] {
  return catalog
    .filter(({ kind }) => kind === 'material')
    .map((item) => ({ item, name: spellOut(normText(item.name)) }))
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
  return unitFit(item, material.baseUnit) ?? weightFit(item, material) ?? pieceFit(item, material)
}

/** Sheets, rolls and lengths whose size nobody writes down are taken for the usual ones. */
function pieceFit<Item extends PackedItem>(
  item: Item,
  { baseUnit, newMaterial }: MaterialDef,
): MaterialFit<Item> | null {
  const { unit, packSize, packUnit } = newMaterial
  const isUsual = ['шт', 'лист', 'рулон'].includes(unit) && normalizeUnit(item.unit) === unit
  if (!isUsual || item.packSize !== null || packSize === null || packUnit !== baseUnit) return null
  return { item, pack: { packSize, packUnit: baseUnit as PackUnit } }
}

/** A pack whose name tells its weight alone. */
function weightFit<Item extends PackedItem>(
  item: Item,
  { baseUnit, kgPerUnit }: MaterialDef,
): MaterialFit<Item> | null {
  const pack = kgPerUnit ? unitFit(item, 'кг')?.pack : null
  if (!kgPerUnit || !pack) return null
  return {
    item,
    pack: { packSize: roundTo(pack.packSize / kgPerUnit, 3), packUnit: baseUnit as PackUnit },
  }
}

/** The same as `findMaterial` in a folded catalog. */
export function bestMaterial<Item extends PackedItem>(
  material: MaterialDef,
  catalog: readonly FoldedMaterial<Item>[],
): MaterialFit<Item> | null {
  const [best] = fittingMaterials(material, catalog)
    .map((fit) => ({ fit, preferred: preferredStems(material, spellOut(normText(fit.item.name))) }))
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

// What one work or material costs in a city, named by its key. Prices are whole minor units of the
// city's currency, for the unit of the table: a bag stays a bag.

import { panelModules } from '../../design/electrical/panel-materials.ts'
import { PANEL_SIZES } from '../../design/power-panel.ts'
import { normalizeUnit } from '../../estimate/units.ts'
import { normText } from '../../language/stems.ts'
import { CITY_PACKS } from './cities.ts'
import { CITY_MATERIAL_PRICES } from './materials.ts'
import type { CityKey, CityPrice, CityPriceMethod } from './price.ts'
import { CITY_PRICE_REFS, type PriceRef } from './sources.ts'
import { CITY_WORK_PRICES, type CityWorkRow } from './works.ts'

export interface CityPriceHit {
  city: CityKey
  price: number
  method: CityPriceMethod
  /** Year-month-day. */
  asOf: string
  refs: PriceRef[]
}

/** By a technology operation; the works of a spec draft carry these fields. */
export function cityWorkPrice(
  city: CityKey,
  work: { opKey: string; name: string; unit: string },
): CityPriceHit | null {
  const row = workRowOf(work.opKey, work.name)
  return row && pricedUnit(row.unit) === pricedUnit(work.unit)
    ? hitOf(city, row.prices[city])
    : null
}

/** Points are pieces here, modules are not. */
function pricedUnit(unit: string): string {
  const canonical = normalizeUnit(unit)
  if (canonical === 'точка') return 'шт'
  return normText(canonical).startsWith('мод') ? 'модуль' : canonical
}

/** By a material's key and its unit of sale; the name may tell its size. */
export function cityMaterialPrice(
  city: CityKey,
  material: { key: string; unit: string; name?: string },
): CityPriceHit | null {
  const row = CITY_MATERIAL_PRICES.find(({ key }) => key === material.key)
  if (!row || normalizeUnit(row.unit) !== normalizeUnit(material.unit)) return null
  const source = row.prices[city]
  const price = source.price * sizeFactor(material.key, material.name ?? '')
  return hitOf(city, { ...source, price })
}

/** The table has the smallest housing of a panel: larger ones cost as much more as they hold. */
export function sizeFactor(materialKey: string, name: string): number {
  const modules = materialKey === 'panel_box' ? panelModules(name) : null
  return modules ? modules / PANEL_SIZES[0]! : 1
}

function hitOf(city: CityKey, price: CityPrice): CityPriceHit {
  return {
    city,
    price: minorUnits(price.price),
    method: price.method,
    asOf: price.asOf ?? CITY_PACKS[city].asOf,
    refs: price.refs.flatMap((key) => CITY_PRICE_REFS[key] ?? []),
  }
}

export function minorUnits(amount: number): number {
  return Math.round(amount * 100)
}

/** The row that prices an operation: the one that names it, else the one for its key. */
export function workRowOf(opKey: string, opName: string): CityWorkRow | null {
  const name = normText(opName).trim()
  return rowWith(opKey, name) ?? rowWith(opKey, undefined)
}

function rowWith(key: string, name: string | undefined): CityWorkRow | null {
  const row = CITY_WORK_PRICES.find(({ ops }) =>
    ops.some((op) => op.key === key && (op.name && normText(op.name).trim()) === name),
  )
  return row ?? null
}

// Cleans the rows that an AI reads from photos of a price list, for the user to check and add to the
// catalog. Rows that cannot be used are dropped: without a name, or without a price in any form.

import * as v from 'valibot'
import { catalogItemKey } from '../../estimate/catalog.ts'
import { guessFormula } from '../../estimate/formula-guess.ts'
import { normalizeUnit } from '../../estimate/units.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import type { LineKind } from '../../records/estimates.ts'
import { Money } from '../../records/money.ts'
import type { PricePhotoRow } from '../../records/price-photos.ts'
import { PRICE_PHOTO_MAX_ROWS } from '../../records/price-review.ts'
import { sectionSnapper } from '../names/sections.ts'
import { cleanPriceText, priceOptionsOf } from './price-text.ts'

const MAX_NAME_LENGTH = 300
const MAX_UNIT_LENGTH = 20

/** One line of a price list as the AI gives it. */
export interface PriceRowReading {
  kind: LineKind
  name: string
  unit: string
  /** In major units. */
  price: number | null
  priceText?: string | null
  category?: string | null
  photo: number
}

export interface PriceRowOptions {
  /** The brigade's catalog. */
  existing: readonly Pick<CatalogItem, 'name' | 'unit'>[]
  /** The brigade's section titles. */
  sections?: readonly string[]
  /** How many photos were read. */
  photos: number
}

/** The name without its number in the list: «1.2. Грунтовка», «№ 12 Штукатурка стен». */
export function cleanItemName(name: string): string {
  return name
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/^№\s*\d{1,3}[.)]?\s+/, '')
    .replace(/^\d{1,3}(?:\.\d{1,3})*[.)]\s+/, '')
    .trim()
}

export function normalizePriceRows(
  readings: readonly PriceRowReading[],
  { existing, sections = [], photos }: PriceRowOptions,
): PricePhotoRow[] {
  const inCatalog = new Set(existing.map(({ name, unit }) => catalogItemKey(name, unit)))
  const snapSection = sectionSnapper(sections)
  const seen = new Set<string>()
  const rows: PricePhotoRow[] = []

  for (const reading of readings) {
    if (rows.length === PRICE_PHOTO_MAX_ROWS) break
    const name = cleanItemName(reading.name).slice(0, MAX_NAME_LENGTH).trim()
    const price = priceOf(reading)
    if (!name || !price) continue

    const unit = cleanUnit(reading.unit)
    const key = catalogItemKey(name, unit)
    rows.push({
      kind: reading.kind,
      name,
      unit,
      ...price,
      category: snapSection(reading.category),
      defaultFormula: reading.kind === 'work' && unit ? guessFormula(name, unit) : null,
      duplicate: inCatalog.has(key) ? 'catalog' : seen.has(key) ? 'repeat' : null,
      photo: Math.min(Math.max(1, Math.trunc(reading.photo) || 1), Math.max(1, photos)),
    })
    seen.add(key)
  }
  return rows
}

/** One number, or a text with what it may mean; null for a row that names no usable price. */
function priceOf({
  price,
  priceText,
}: PriceRowReading): Pick<PricePhotoRow, 'price' | 'priceText' | 'priceOptions'> | null {
  if (price === null) {
    const text = cleanPriceText(priceText)
    return text ? { price: null, priceText: text, priceOptions: priceOptionsOf(text) } : null
  }
  const amount = Math.round(price * 100)
  if (!(price > 0) || !v.is(Money, amount)) return null
  return { price: amount, priceText: null, priceOptions: [] }
}

/** "за 1 м2" is "м²"; a unit with an amount of its own, "1,5 л" or "100 кг", stays whole. */
function cleanUnit(unit: string): string {
  const bare = unit
    .replace(/^\s*(?:за|на)\s+/i, '')
    .replace(/^\s*1\s*(?=[^\d\s.,/])/, '')
    .replace(/[,;:]+\s*$/, '')
  return normalizeUnit(bare).slice(0, MAX_UNIT_LENGTH)
}

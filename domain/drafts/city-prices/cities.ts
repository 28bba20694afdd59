// The two cities with reference prices, and how their amounts are rounded and dated.

import { monthTitle } from '../../contract/months.ts'
import { roundTo } from '../../estimate/money.ts'
import type { Currency } from '../../records/money.ts'
import { CITY_KEYS, type CityKey } from './price.ts'

export interface CityPack {
  city: CityKey
  currency: Currency
  name: string
  genitive: string
  dative: string
  /** Date of the city's prices, besides those that carry their own. */
  asOf: string
}

export const CITY_PACKS: Readonly<Record<CityKey, CityPack>> = {
  bishkek: {
    city: 'bishkek',
    currency: 'KGS',
    name: 'Бишкек',
    genitive: 'Бишкека',
    dative: 'Бишкеку',
    asOf: '2026-10-04',
  },
  almaty: {
    city: 'almaty',
    currency: 'KZT',
    name: 'Алматы',
    genitive: 'Алматы',
    dative: 'Алматы',
    asOf: '2026-10-04',
  },
}

/** The city whose prices serve a brigade with this currency. */
export function cityOfCurrency(currency: Currency): CityKey | null {
  return CITY_KEYS.find((city) => CITY_PACKS[city].currency === currency) ?? null
}

export function cityPackOf(currency: Currency): CityPack | null {
  const city = cityOfCurrency(currency)
  return city && CITY_PACKS[city]
}

/** "октябрь 2026" for "2026-10-04"; a text that is no date stays as it is. */
export function cityPriceMonth(date: string): string {
  const title = monthTitle(date)
  return title === date ? date : title.toLowerCase()
}

/** What prices from an amount on are rounded to, in major units; the largest amount first. */
type Steps = readonly (readonly [from: number, step: number])[]

const TENGE_STEPS: Steps = [
  [1000, 50],
  [100, 5],
  [0, 1],
]
const OTHER_STEPS: Steps = [
  [200, 10],
  [20, 1],
  [0, 0.1],
]

/** An amount in major units as a price list would write it; never below one step. */
export function roundCityPrice(amount: number, currency: Currency): number {
  const steps = currency === 'KZT' ? TENGE_STEPS : OTHER_STEPS
  const step = steps.find(([from]) => amount >= from)?.[1] ?? 1
  const rounded = Math.max(step, Math.round(amount / step) * step)
  return roundTo(rounded, 1) // 3 × 0.1 is a little more than 0.3
}

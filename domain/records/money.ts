// Countries, their currencies and money.

import * as v from 'valibot'
import { intBetween } from './fields.ts'

/** The brigade's country. */
export const Region = v.picklist(['KZ', 'KG', 'RU'])
export type Region = v.InferOutput<typeof Region>

export const Currency = v.picklist(['KZT', 'KGS', 'RUB'])
export type Currency = v.InferOutput<typeof Currency>

/** Minor units (hundredths). The currency always stands beside the amount. */
export const Money = intBetween(0, 1_000_000_000_000)
export type Money = v.InferOutput<typeof Money>

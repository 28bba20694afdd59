// A price list that the service's AI reads from photos into rows for the catalog.

import * as v from 'valibot'
import { LineKind, QuantityFormula } from './estimates.ts'
import { PositiveInt, textUpTo } from './fields.ts'
import { Currency, Money } from './money.ts'
import { PRICE_PHOTO_MAX_ROWS } from './price-review.ts'
import { PHOTO_MAX_BYTES } from './sync.ts'

/** The largest photo, in bytes. */
export const PRICE_PHOTO_MAX_BYTES = PHOTO_MAX_BYTES
/** The largest upload of all photos together, in bytes. */
export const PRICE_PHOTO_BODY_LIMIT = 31_457_280
/** The field of the upload that carries the photos. */
export const PRICE_PHOTO_FIELD = 'photos'
export const PRICE_TEXT_MAX_LENGTH = 60
export const PRICE_OPTIONS_MAX = 3

/** The row repeats an item of the catalog, or an earlier row of the same reading. */
export const PricePhotoDuplicate = v.picklist(['catalog', 'repeat'])
export type PricePhotoDuplicate = v.InferOutput<typeof PricePhotoDuplicate>

export const PricePhotoRow = v.object({
  kind: LineKind,
  name: textUpTo(300),
  unit: textUpTo(20),
  price: v.nullable(Money),
  /** The price as written, where it is not one number. */
  priceText: v.optional(v.nullable(textUpTo(PRICE_TEXT_MAX_LENGTH)), null),
  /** Prices that `priceText` may mean. */
  priceOptions: v.optional(v.pipe(v.array(Money), v.maxLength(PRICE_OPTIONS_MAX)), []),
  category: v.nullable(textUpTo(100)),
  defaultFormula: v.nullable(QuantityFormula),
  duplicate: v.nullable(PricePhotoDuplicate),
  /** The photo that the row stands on, from 1. */
  photo: PositiveInt,
})
export type PricePhotoRow = v.InferOutput<typeof PricePhotoRow>

export const PricePhotoUnreadable = v.object({
  text: textUpTo(300),
  reason: textUpTo(300),
  photo: v.nullable(PositiveInt),
})
export type PricePhotoUnreadable = v.InferOutput<typeof PricePhotoUnreadable>

export const PricePhotoResponse = v.object({
  rows: v.pipe(v.array(PricePhotoRow), v.maxLength(PRICE_PHOTO_MAX_ROWS)),
  unreadable: v.array(PricePhotoUnreadable),
  currency: v.nullable(Currency),
  /** The AI model that read the photos. */
  model: v.string(),
})
export type PricePhotoResponse = v.InferOutput<typeof PricePhotoResponse>

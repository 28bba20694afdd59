// How much of a price list read by AI from photos the user kept, edited or removed.

import * as v from 'valibot'
import { intBetween, textUpTo, trimmedBetween } from './fields.ts'

export const PRICE_PHOTO_MAX_FILES = 5
export const PRICE_PHOTO_MAX_ROWS = 500
/**
 * Limits the list of edits, not the counters: 300 rows may count as edited while `edits` holds
 * 100, so the counters cannot be rebuilt from it.
 */
export const PRICE_PHOTO_REVIEW_MAX_EDITS = 100
export const PRICE_PHOTO_EDIT_MAX_LENGTH = 300

export const PricePhotoEditField = v.picklist(['name', 'unit', 'price'])
export type PricePhotoEditField = v.InferOutput<typeof PricePhotoEditField>

/**
 * Both values are text even when the field is 'price', and either may be empty.
 */
export const PricePhotoEdit = v.object({
  field: PricePhotoEditField,
  ai: textUpTo(PRICE_PHOTO_EDIT_MAX_LENGTH),
  final: textUpTo(PRICE_PHOTO_EDIT_MAX_LENGTH),
})
export type PricePhotoEdit = v.InferOutput<typeof PricePhotoEdit>

const Rows = intBetween(0, PRICE_PHOTO_MAX_ROWS)

const Counters = v.object({
  model: trimmedBetween(1, 100),
  photos: intBetween(1, PRICE_PHOTO_MAX_FILES),
  rowsRead: Rows,
  rowsUnreadable: Rows,
  rowsNoPrice: v.optional(Rows, 0),
  /** Rows without a price that were added with one filled in. */
  addedFilled: v.optional(Rows, 0),
  addedUnchanged: Rows,
  addedEdited: Rows,
  nameEdited: Rows,
  unitEdited: Rows,
  priceEdited: Rows,
  duplicates: Rows,
  removed: Rows,
  edits: v.pipe(v.array(PricePhotoEdit), v.maxLength(PRICE_PHOTO_REVIEW_MAX_EDITS)),
})
type Counters = v.InferOutput<typeof Counters>

/**
 * Shared by three checks; the field to which the issue is forwarded tells them apart.
 */
const TOO_MANY_EDITS = 'Исправленных полей больше, чем исправленных строк.'

/**
 * Rows without a price stay out of the main sum. With 40 read and 5 unpriced, the other 35 must be
 * accounted for, say 20 unchanged, 8 edited, 4 duplicates and 3 removed; `addedFilled` is held to
 * the 5 instead. Each edit counter is compared with `addedEdited` separately, since one row can
 * have several fields corrected: 8 names and 8 prices over 8 edited rows pass.
 */
export const PricePhotoReview = v.pipe(
  Counters,
  v.forward(
    v.check(
      (r: Counters) =>
        r.addedUnchanged + r.addedEdited + r.duplicates + r.removed === r.rowsRead - r.rowsNoPrice,
      'Добавлено, повторы и убрано в сумме — не столько, сколько строк с ценой прочитано.',
    ),
    ['rowsRead'],
  ),
  v.forward(
    v.check(
      (r: Counters) => r.addedFilled <= r.rowsNoPrice,
      'Добавленных строк без цены больше, чем строк без цены.',
    ),
    ['addedFilled'],
  ),
  v.forward(
    v.check((r: Counters) => r.nameEdited <= r.addedEdited, TOO_MANY_EDITS),
    ['nameEdited'],
  ),
  v.forward(
    v.check((r: Counters) => r.unitEdited <= r.addedEdited, TOO_MANY_EDITS),
    ['unitEdited'],
  ),
  v.forward(
    v.check((r: Counters) => r.priceEdited <= r.addedEdited, TOO_MANY_EDITS),
    ['priceEdited'],
  ),
)
/**
 * The type after parsing, where `rowsNoPrice` and `addedFilled` are always numbers, 0 if omitted.
 */
export type PricePhotoReview = v.InferOutput<typeof PricePhotoReview>

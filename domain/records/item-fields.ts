// The fields that catalog items, estimate lines and reported works share.

import * as v from 'valibot'
import { EntityId, numberBetween, positiveUpTo, trimmedBetween, trimmedUpTo } from './fields.ts'
import { MaterialNorm } from './norms.ts'

/** The most material norms on one work or estimate line. */
export const MAX_ITEM_NORMS = 50

export const ITEM_NAME_MAX = 300
export const ItemName = trimmedBetween(1, ITEM_NAME_MAX)
export const ItemUnit = trimmedBetween(1, 20)
/** Also of the arithmetic behind a material's quantity. */
export const ITEM_NOTE_MAX = 2000
export const ItemNote = trimmedUpTo(ITEM_NOTE_MAX)
export const ItemCategory = trimmedUpTo(100)
/** Units of a work that one worker does in a day. */
export const OutputPerDay = positiveUpTo(100_000)
export const PauseDays = numberBetween(0, 365)
export const PackSize = positiveUpTo(1_000_000)

/** A norm as a client sends it. */
export const NormInput = v.object({ ...MaterialNorm.entries, materialItemId: EntityId })
export const NormInputs = v.pipe(v.array(NormInput), v.maxLength(MAX_ITEM_NORMS))

// What the AI cost in a month, and how much of what it read from price lists and designs was kept.

import * as v from 'valibot'
import { DesignField } from '../design-outcomes.ts'
import { EntityId, Int, Timestamp } from '../fields.ts'
import { Region } from '../money.ts'
import { PricePhotoEdit } from '../price-review.ts'

/** The most corrections of price lists shown for a brigade. */
export const ADMIN_PHOTO_REVIEW_RECENT_EDITS = 20
/** The most dismissed design proposals shown for a brigade. */
export const ADMIN_DESIGN_RECENT_DISMISSED = 20

/** YYYY-MM */
const Month = v.pipe(v.string(), v.regex(/^\d{4}-\d{2}$/))

const AiUse = v.object({
  calls: Int,
  failed: Int,
  photos: Int,
  inputTokens: Int,
  outputTokens: Int,
  /** Millionths of a US dollar. */
  costMicroUsd: Int,
  /** Calls of a model whose price is unknown. */
  unpricedCalls: Int,
  /** Calls whose tokens the provider did not tell. */
  noUsageCalls: Int,
  dictationCalls: Int,
  dictationCostMicroUsd: Int,
})

export const AdminAiSpend = v.object({ month: Month, ...AiUse.entries })
export type AdminAiSpend = v.InferOutput<typeof AdminAiSpend>

/** US dollars for a million tokens, sent and received. */
export const AdminAiTariff = v.object({ inUsdPerM: v.number(), outUsdPerM: v.number() })
export type AdminAiTariff = v.InferOutput<typeof AdminAiTariff>

export const AdminPhotoReviews = v.object({
  month: Month,
  reviews: Int,
  rowsRead: Int,
  rowsUnreadable: Int,
  rowsNoPrice: Int,
  addedFilled: Int,
  addedUnchanged: Int,
  addedEdited: Int,
  nameEdited: Int,
  unitEdited: Int,
  priceEdited: Int,
  duplicates: Int,
  removed: Int,
})
export type AdminPhotoReviews = v.InferOutput<typeof AdminPhotoReviews>

export const AdminPhotoReviewEdit = v.object({ ...PricePhotoEdit.entries, createdAt: Timestamp })
export type AdminPhotoReviewEdit = v.InferOutput<typeof AdminPhotoReviewEdit>

/** Proposals of one field: how sure the AI was, and what users did. */
export const AdminDesignField = v.object({
  field: DesignField,
  sureApplied: Int,
  sureDismissed: Int,
  guessApplied: Int,
  guessDismissed: Int,
})
export type AdminDesignField = v.InferOutput<typeof AdminDesignField>

export const AdminDesignModel = v.object({
  model: v.nullable(v.string()),
  files: Int,
  pagesRead: Int,
})
export type AdminDesignModel = v.InferOutput<typeof AdminDesignModel>

export const AdminDesignCount = v.object({ key: v.string(), count: Int })
export type AdminDesignCount = v.InferOutput<typeof AdminDesignCount>

export const AdminDesignReviews = v.object({
  month: Month,
  images: Int,
  pdfs: Int,
  pdfPages: Int,
  pagesRead: Int,
  pagesOther: Int,
  pagesEmpty: Int,
  pagesFailed: Int,
  models: v.array(AdminDesignModel),
  rooms: Int,
  fields: v.array(AdminDesignField),
  calls: Int,
  failed: Int,
  errors: v.array(AdminDesignCount),
  /** What was left out of readings, by field. */
  dropped: v.array(AdminDesignCount),
})
export type AdminDesignReviews = v.InferOutput<typeof AdminDesignReviews>

export const AdminDesignDismissed = v.object({
  field: DesignField,
  after: v.string(),
  at: Timestamp,
})
export type AdminDesignDismissed = v.InferOutput<typeof AdminDesignDismissed>

export const AdminAiCostsResponse = v.object({
  generatedAt: Timestamp,
  tariff: v.nullable(AdminAiTariff),
  total: AdminAiSpend,
  /** The brigades that cost the most. */
  top: v.array(v.object({ id: EntityId, name: v.string(), region: Region, ...AiUse.entries })),
  photoReviews: AdminPhotoReviews,
  designReviews: AdminDesignReviews,
})
export type AdminAiCostsResponse = v.InferOutput<typeof AdminAiCostsResponse>

// The brigade's catalog of works and materials, and the requests that change it.

import * as v from 'valibot'
import { LineKind, QuantityFormula } from './estimates.ts'
import { EntityId, Finite, Int, intBetween, positiveUpTo } from './fields.ts'
import {
  ItemCategory,
  ItemName,
  ItemUnit,
  MAX_ITEM_NORMS,
  NormInputs,
  OutputPerDay,
  PackSize,
  PauseDays,
} from './item-fields.ts'
import { Money } from './money.ts'
import { MaterialNorm, NormsSource, OutputSource, WorkStage } from './norms.ts'
import { PricePhotoReview } from './price-review.ts'
import { Trade } from './trades.ts'

/** Typed by hand, taken from the city price tables, or read from a price-list photo. */
export const PriceSource = v.picklist(['manual', 'city', 'photo'])
export type PriceSource = v.InferOutput<typeof PriceSource>

/** A master's pay as a percent of a work's sum. */
export const PayPercent = positiveUpTo(100)
export type PayPercent = v.InferOutput<typeof PayPercent>

/**
 * Looser than CatalogItemInput: names, units and numbers are read without the limits that apply to
 * input, so don't count on those limits for an item that was read. Nullable keys must be present.
 * The two output fields turn into null when left out, while priceSource and payPercent stay
 * undefined, so readers must expect both.
 */
export const CatalogItem = v.object({
  id: v.string(),
  kind: LineKind,
  name: v.string(),
  unit: v.string(),
  price: Money,
  priceSource: v.nullish(PriceSource),
  category: v.nullable(v.string()),
  defaultFormula: v.nullable(QuantityFormula),
  stage: v.nullable(WorkStage),
  outputPerDay: v.nullable(Finite),
  outputSource: v.optional(v.nullable(OutputSource), null),
  outputSamples: v.optional(v.nullable(Int), null),
  pauseDays: v.nullable(Finite),
  trade: v.nullable(Trade),
  payPercent: v.nullish(Finite),
  packSize: v.nullable(Finite),
  packUnit: v.nullable(v.string()),
  norms: v.array(MaterialNorm),
  normsSource: v.nullable(NormsSource),
  updatedAt: v.string(),
})
export type CatalogItem = v.InferOutput<typeof CatalogItem>

/**
 * For the nullish fields, a missing key and null both pass and stay distinct in the result, as
 * there are no defaults. The norms are the exception: they may be left out, but null is refused.
 */
export const CatalogItemInput = v.object({
  kind: LineKind,
  name: ItemName,
  unit: ItemUnit,
  price: Money,
  priceSource: v.nullish(PriceSource),
  category: v.nullish(ItemCategory),
  defaultFormula: v.nullish(QuantityFormula),
  stage: v.nullish(WorkStage),
  outputPerDay: v.nullish(OutputPerDay),
  outputSource: v.nullish(OutputSource),
  outputSamples: v.nullish(intBetween(0, 100_000)),
  pauseDays: v.nullish(PauseDays),
  trade: v.nullish(Trade),
  payPercent: v.nullish(PayPercent),
  packSize: v.nullish(PackSize),
  packUnit: v.nullish(ItemUnit),
  norms: v.optional(NormInputs),
  normsSource: v.nullish(NormsSource),
})
export type CatalogItemInput = v.InferOutput<typeof CatalogItemInput>

export const CatalogResponse = v.object({ items: v.array(CatalogItem) })
export type CatalogResponse = v.InferOutput<typeof CatalogResponse>

export const CatalogItemResponse = v.object({ item: CatalogItem })
export type CatalogItemResponse = v.InferOutput<typeof CatalogItemResponse>

/**
 * Kept apart from the check below so that its callback can name the type it receives.
 */
const ImportFields = v.object({
  items: v.pipe(v.array(CatalogItemInput), v.minLength(1), v.maxLength(2000)),
  photoReview: v.optional(PricePhotoReview),
})
type ImportFields = v.InferOutput<typeof ImportFields>

/**
 * With a photo review, the three added counts must sum to the number of items: 1 unchanged, 1
 * edited and 1 filled need exactly 3 items. Duplicates and removed rows aren't counted. Without a
 * review there is nothing to compare. The issue is forwarded to photoReview.addedUnchanged, as it
 * would otherwise have no path. Valibot skips the check when a field has the wrong type, so the
 * callback can rely on the shape of both.
 */
export const CatalogImportBody = v.pipe(
  ImportFields,
  v.forward(
    v.check(
      ({ items, photoReview: review }: ImportFields) =>
        review === undefined ||
        review.addedUnchanged + review.addedEdited + review.addedFilled === items.length,
      'Добавленных строк с фото — не столько, сколько позиций в загрузке.',
    ),
    ['photoReview', 'addedUnchanged'],
  ),
)
export type CatalogImportBody = v.InferOutput<typeof CatalogImportBody>

export const CatalogImportResponse = v.object({ added: Int, skipped: Int })
export type CatalogImportResponse = v.InferOutput<typeof CatalogImportResponse>

/**
 * Pack size and pack unit are independent here, so one may come without the other; materialPack in
 * ApplyNormInput requires both.
 */
export const NewMaterialInput = v.object({
  name: ItemName,
  unit: ItemUnit,
  price: Money,
  packSize: v.nullish(PackSize),
  packUnit: v.nullish(ItemUnit),
  category: v.nullish(ItemCategory),
})
export type NewMaterialInput = v.InferOutput<typeof NewMaterialInput>

/** A norm for a material of the catalog, or for a new one. */
export const ApplyNormInput = v.pipe(
  v.object({
    materialItemId: v.optional(EntityId),
    newMaterial: v.optional(NewMaterialInput),
    materialPack: v.optional(v.object({ packSize: PackSize, packUnit: ItemUnit })),
    perUnit: MaterialNorm.entries.perUnit,
    reservePct: MaterialNorm.entries.reservePct,
  }),
  v.check(
    ({ materialItemId, newMaterial }) =>
      (materialItemId === undefined) !== (newMaterial === undefined),
    'Укажите материал из справочника или новый материал.',
  ),
)
export type ApplyNormInput = v.InferOutput<typeof ApplyNormInput>

/**
 * The list may be empty but not longer than an item may have norms. Each entry has passed the
 * check above, which compares two tests for undefined: they differ only if exactly one of
 * materialItemId and newMaterial is given.
 */
const ApplyNormInputs = v.pipe(v.array(ApplyNormInput), v.maxLength(MAX_ITEM_NORMS))

/**
 * Every item must state its stage, output and pause, and send norms even if the list is empty;
 * only the trade may be missing. Two entries with the same itemId are not refused here, so the
 * code that applies them has to cope with repeats.
 */
export const ApplyNormsBody = v.object({
  items: v.pipe(
    v.array(
      v.object({
        itemId: EntityId,
        stage: WorkStage,
        trade: v.nullish(Trade),
        outputPerDay: OutputPerDay,
        pauseDays: PauseDays,
        norms: ApplyNormInputs,
      }),
    ),
    v.minLength(1),
    v.maxLength(2000),
  ),
})
export type ApplyNormsBody = v.InferOutput<typeof ApplyNormsBody>

/**
 * Stricter than CatalogItemInput: trade, stage, output, pause and norms are all required. There is
 * no kind, as the entry is a work by definition.
 */
export const NewWorkInput = v.object({
  name: ItemName,
  unit: ItemUnit,
  price: Money,
  priceSource: v.nullish(PriceSource),
  category: v.nullish(ItemCategory),
  trade: Trade,
  stage: WorkStage,
  outputPerDay: OutputPerDay,
  pauseDays: PauseDays,
  defaultFormula: v.nullish(QuantityFormula),
  norms: ApplyNormInputs,
})
export type NewWorkInput = v.InferOutput<typeof NewWorkInput>

/**
 * The limit is 200 works, against 2000 items in the other bulk requests, and each work can bring
 * its own list of norms and new materials.
 */
export const ApplyTechcardsBody = v.object({
  works: v.pipe(v.array(NewWorkInput), v.minLength(1), v.maxLength(200)),
})
export type ApplyTechcardsBody = v.InferOutput<typeof ApplyTechcardsBody>

export const ApplyTechcardsResponse = v.object({ items: v.array(CatalogItem) })
export type ApplyTechcardsResponse = v.InferOutput<typeof ApplyTechcardsResponse>

/**
 * Money alone lets 0 through, so the minimum is added here: a city price of 0 is refused, and 1 is
 * the least accepted.
 */
export const ApplyCityPricesBody = v.object({
  items: v.pipe(
    v.array(v.object({ itemId: EntityId, price: v.pipe(Money, v.minValue(1)) })),
    v.minLength(1),
    v.maxLength(2000),
  ),
})
export type ApplyCityPricesBody = v.InferOutput<typeof ApplyCityPricesBody>

/**
 * Returns whole items beside the two counts, but the schema doesn't tie the length of the list to
 * either count.
 */
export const ApplyCityPricesResponse = v.object({
  items: v.array(CatalogItem),
  updated: Int,
  skipped: Int,
})
export type ApplyCityPricesResponse = v.InferOutput<typeof ApplyCityPricesResponse>

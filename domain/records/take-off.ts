// The list of materials to buy for an estimate.

import * as v from 'valibot'
import { Finite, Int, textUpTo } from './fields.ts'
import { ITEM_NOTE_MAX } from './item-fields.ts'
import { WorkStage } from './norms.ts'

/** What the works of one stage need of a material, in its base unit and with reserve. */
export const StageShare = v.object({
  stage: WorkStage,
  base: v.pipe(v.number(), v.minValue(0)),
})
export type StageShare = v.InferOutput<typeof StageShare>

export const StageSplit = v.pipe(v.array(StageShare), v.maxLength(WorkStage.options.length))
export type StageSplit = v.InferOutput<typeof StageSplit>

/** The part of a material that comes from one work. */
export const MaterialSource = v.object({
  workItemId: v.string(),
  name: v.string(),
  unit: v.string(),
  quantity: Finite,
  perUnit: Finite,
  reservePct: Finite,
  lineIds: v.array(v.string()),
  lineNorms: v.optional(v.boolean()),
  stage: v.optional(WorkStage),
})
export type MaterialSource = v.InferOutput<typeof MaterialSource>

export const MaterialPlanLine = v.object({
  materialItemId: v.string(),
  name: v.string(),
  unit: v.string(),
  price: Int,
  /** Whole packs, whole pieces or tenths. */
  quantity: Finite,
  sum: Int,
  basis: textUpTo(ITEM_NOTE_MAX),
  noPrice: v.boolean(),
  baseUnit: v.string(),
  baseQuantity: Finite,
  sources: v.array(MaterialSource),
  stageSplit: v.optional(StageSplit),
})
export type MaterialPlanLine = v.InferOutput<typeof MaterialPlanLine>

/** A work line that the count leaves out, and why. */
export const MaterialSkip = v.object({
  lineId: v.string(),
  name: v.string(),
  reason: v.picklist(['no_norms', 'no_quantity']),
})
export type MaterialSkip = v.InferOutput<typeof MaterialSkip>

export const MaterialsPlan = v.object({
  lines: v.array(MaterialPlanLine),
  skipped: v.array(MaterialSkip),
})
export type MaterialsPlan = v.InferOutput<typeof MaterialsPlan>

// Estimates: their summaries and their lines.

import * as v from 'valibot'
import {
  EntityId,
  Finite,
  Int,
  numberBetween,
  PositiveInt,
  textUpTo,
  trimmedBetween,
} from './fields.ts'
import { ItemName, ItemNote, ItemUnit, NormInputs } from './item-fields.ts'
import { Money } from './money.ts'
import { MaterialNorm } from './norms.ts'
import { ElementType } from './room.ts'
import { StageSplit } from './take-off.ts'
import { Crew, CrewSize } from './timeline.ts'

/** The most lines in one request that adds lines. */
export const MAX_BULK_LINES = 500

export const LineKind = v.picklist(['work', 'material'])
export type LineKind = v.InferOutput<typeof LineKind>

/** The room quantity from which a line takes its quantity. */
export const QuantityFormula = v.picklist([
  'floor_area',
  'ceiling_area',
  'wall_area_gross',
  'wall_area_net',
  'perimeter',
  'plinth_length',
  'opening_slopes_length',
  'element_count',
])
export type QuantityFormula = v.InferOutput<typeof QuantityFormula>

export const EstimateKind = v.picklist(['base', 'addendum'])
export type EstimateKind = v.InferOutput<typeof EstimateKind>

export const EstimateStatus = v.picklist(['draft', 'sent', 'approved'])
export type EstimateStatus = v.InferOutput<typeof EstimateStatus>

/** Typed by hand, or taken from the material norms. */
export const LineOrigin = v.picklist(['manual', 'norm'])
export type LineOrigin = v.InferOutput<typeof LineOrigin>

export const EstimateSummary = v.object({
  id: v.string(),
  kind: EstimateKind,
  number: Int,
  title: v.string(),
  status: EstimateStatus,
  total: Money,
  lastVersion: v.nullable(
    v.object({ id: v.string(), number: Int, total: Money, sentAt: v.string() }),
  ),
  approvedAt: v.nullable(v.string()),
  approvedBy: v.nullable(v.string()),
  updatedAt: v.string(),
})
export type EstimateSummary = v.InferOutput<typeof EstimateSummary>

const TargetId = textUpTo(100)

/** Where a line belongs. */
export const LineTarget = v.object({
  roomId: v.nullable(TargetId),
  wallId: v.nullable(TargetId),
  elementId: v.nullable(TargetId),
})
export type LineTarget = v.InferOutput<typeof LineTarget>

const Quantity = numberBetween(0, 1_000_000)

/**
 * For a line without a formula whose price is for one layer: which quantities of its room it counts, and
 * how often. Whoever knows nothing of it has a line with a fixed quantity.
 */
export const LineLayers = v.object({
  /** The line's quantity as it was last counted so. Where the line has another, somebody typed it. */
  counted: v.nullable(Quantity),
  surfaces: v.pipe(
    v.array(v.object({ formula: QuantityFormula, layers: PositiveInt })),
    v.minLength(1),
  ),
})
export type LineLayers = v.InferOutput<typeof LineLayers>

export const EstimateLineInput = v.object({
  kind: LineKind,
  name: ItemName,
  unit: ItemUnit,
  price: Money,
  catalogItemId: v.nullish(EntityId),
  roomId: v.nullish(TargetId),
  wallId: v.nullish(TargetId),
  elementId: v.nullish(TargetId),
  formula: v.nullish(QuantityFormula),
  elementType: v.nullish(ElementType),
  quantity: v.nullish(Quantity),
  /** Null for a quantity that was typed. */
  layers: v.nullish(LineLayers),
  note: v.nullish(ItemNote),
  origin: v.optional(LineOrigin),
  basis: v.nullish(ItemNote),
  lineNorms: v.nullish(NormInputs),
})
export type EstimateLineInput = v.InferOutput<typeof EstimateLineInput>

export const EstimateLine = v.object({
  id: v.string(),
  sort: Int,
  kind: LineKind,
  name: v.string(),
  unit: v.string(),
  price: Money,
  catalogItemId: v.nullable(v.string()),
  roomId: v.nullable(v.string()),
  wallId: v.nullable(v.string()),
  elementId: v.nullable(v.string()),
  formula: v.nullable(QuantityFormula),
  elementType: v.nullable(ElementType),
  quantity: v.nullable(Finite),
  layers: v.nullish(LineLayers),
  approximate: v.boolean(),
  /** Why the quantity has no value. */
  missing: v.array(v.string()),
  sum: Money,
  note: v.nullable(v.string()),
  origin: LineOrigin,
  basis: v.nullable(v.string()),
  /** Norms of this line alone. */
  lineNorms: v.nullable(v.array(MaterialNorm)),
  stageSplit: v.nullish(StageSplit),
})
export type EstimateLine = v.InferOutput<typeof EstimateLine>

export const AddLinesBody = v.object({
  lines: v.pipe(v.array(EstimateLineInput), v.minLength(1), v.maxLength(MAX_BULK_LINES)),
})
export type AddLinesBody = v.InferOutput<typeof AddLinesBody>

const EstimateTitle = trimmedBetween(1, 200)

export const CreateEstimateBody = v.object({
  kind: EstimateKind,
  title: v.optional(EstimateTitle),
})
export type CreateEstimateBody = v.InferOutput<typeof CreateEstimateBody>

export const UpdateEstimateBody = v.object({
  title: v.optional(EstimateTitle),
  note: v.nullish(ItemNote),
  crewSize: v.optional(CrewSize),
  crew: v.nullish(Crew),
})
export type UpdateEstimateBody = v.InferOutput<typeof UpdateEstimateBody>

/** The lines in their new order. */
export const ReorderLinesBody = v.object({
  lineIds: v.pipe(v.array(EntityId), v.maxLength(2000)),
})
export type ReorderLinesBody = v.InferOutput<typeof ReorderLinesBody>

// Work stages, and the materials that one unit of a work consumes.

import * as v from 'valibot'
import { numberBetween, positiveUpTo } from './fields.ts'

/** In the order of the work on site. */
export const WorkStage = v.picklist([
  'demolition',
  'rough',
  'walls',
  'screed',
  'tile',
  'finish',
  'floor',
  'install',
  'other',
])
export type WorkStage = v.InferOutput<typeof WorkStage>

/** Null beside a catalog work means that its norms were never set. */
export const NormsSource = v.picklist(['default', 'manual'])
export type NormsSource = v.InferOutput<typeof NormsSource>

export const OutputSource = v.picklist(['default', 'manual', 'learned'])
export type OutputSource = v.InferOutput<typeof OutputSource>

export const MaterialNorm = v.object({
  materialItemId: v.string(),
  /** In the material's pack unit when it has a pack size, else in its own unit. */
  perUnit: positiveUpTo(100_000),
  reservePct: numberBetween(0, 100),
})
export type MaterialNorm = v.InferOutput<typeof MaterialNorm>

// What a test or a curious person can set under /_dev besides the data itself: trouble on the line,
// forced outcomes of a push, and how the stand-in AI behaves. Nothing of it outlives the process.

import { PhotoAnalysisStatus } from '@crew/domain/records/photo-ai'
import { PULL_PAGE_SIZE, SyncEntity } from '@crew/domain/records/sync'
import * as v from 'valibot'

const PositiveInt = v.pipe(v.number(), v.integer(), v.minValue(1))
const Milliseconds = v.pipe(v.number(), v.integer(), v.minValue(0))

const TroubleMode = v.picklist(['offline', 'slow', 'stall', '500', '502', 'bad', '401', '429'])

export const Trouble = v.object({
  mode: TroubleMode,
  /** A text that the path must contain. */
  path: v.optional(v.string(), ''),
  method: v.optional(v.string()),
  /** How many requests it strikes; without a number, all until it is lifted. */
  times: v.optional(PositiveInt),
  /** How late a "slow" answer comes: by default, after the app has given up. */
  ms: v.optional(Milliseconds, 25_000),
})
export type Trouble = v.InferOutput<typeof Trouble>

/** "applied" lets changes through again. */
export const ForcedPush = v.object({
  status: v.picklist(['applied', 'stale', 'rejected']),
  code: v.optional(v.string()),
  entity: v.optional(SyncEntity),
  times: v.optional(PositiveInt),
})
export type ForcedPush = v.InferOutput<typeof ForcedPush>

export const AiSwitches = v.object({
  photo: v.optional(PhotoAnalysisStatus),
  bti: v.optional(PhotoAnalysisStatus),
  voice: v.optional(PhotoAnalysisStatus),
  dictation: v.optional(PhotoAnalysisStatus),
  delayMs: v.optional(Milliseconds),
})
export type AiSwitches = v.InferOutput<typeof AiSwitches>

export const PullSwitch = v.object({ pageSize: PositiveInt })

export interface Switches {
  trouble: Trouble | null
  push: ForcedPush | null
  pullPageSize: number
  ai: AiSwitches
}

export function allSwitchesOff(): Switches {
  return { trouble: null, push: null, pullPageSize: PULL_PAGE_SIZE, ai: {} }
}

/** Counts one use of a switch; null once it is used up. */
export function used<Switch extends { times?: number | undefined }>(forced: Switch): Switch | null {
  if (forced.times === undefined) return forced
  return forced.times > 1 ? { ...forced, times: forced.times - 1 } : null
}

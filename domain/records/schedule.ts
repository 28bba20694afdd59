// When the phases of a project are planned, and how its stages are handed over and accepted.

import * as v from 'valibot'
import { Finite, Int, IsoDate, Percent, trimmedBetween } from './fields.ts'
import { Money } from './money.ts'
import { PurchasePhase } from './purchases.ts'

/** Five days: Saturday and Sunday off. Six: Sunday off. */
export const WorkWeek = v.picklist([5, 6])
/**
 * The numbers 5 and 6, not strings: a value read from a form or a query has to be converted before
 * parsing.
 */
export type WorkWeek = v.InferOutput<typeof WorkWeek>

export const DEFAULT_WORK_WEEK: WorkWeek = 6

/**
 * Both dates are plain strings here; parsing checks neither the calendar nor that `start` comes
 * before `end`.
 */
export const StageDates = v.object({ start: v.string(), end: v.string() })
export type StageDates = v.InferOutput<typeof StageDates>

/**
 * The entries are spread, so `start` and `end` lie beside `phase`, and a field added to StageDates
 * appears here as well.
 */
export const SchedulePhase = v.object({
  ...StageDates.entries,
  phase: PurchasePhase,
  title: v.string(),
  days: Finite,
  pauseDays: Finite,
  /** Its end was set by hand. */
  moved: v.boolean(),
})
export type SchedulePhase = v.InferOutput<typeof SchedulePhase>

export const ProjectSchedule = v.object({
  startDate: v.string(),
  workWeek: WorkWeek,
  phases: v.array(SchedulePhase),
  end: v.string(),
})
export type ProjectSchedule = v.InferOutput<typeof ProjectSchedule>

/** The ends that were set by hand. */
export const PhaseEnds = v.record(PurchasePhase, IsoDate)
/**
 * Each phase may be missing, so reading `ends.tile` can give undefined.
 */
export type PhaseEnds = v.InferOutput<typeof PhaseEnds>

/**
 * `startDate` and `schedule` can each be null, and the schema does not tie one to the other.
 * `ends` is required, as an empty object when no end was set.
 */
export const ScheduleView = v.object({
  startDate: v.nullable(v.string()),
  workWeek: WorkWeek,
  ends: PhaseEnds,
  schedule: v.nullable(ProjectSchedule),
  hasTimeline: v.boolean(),
})
export type ScheduleView = v.InferOutput<typeof ScheduleView>

export const ScheduleResponse = v.object({ schedule: ScheduleView })
export type ScheduleResponse = v.InferOutput<typeof ScheduleResponse>

/**
 * `startDate` must be sent, if only as null. Missing `ends` become an empty object, so after
 * parsing they look the same as ends sent empty.
 */
export const PutScheduleBody = v.object({
  startDate: v.nullable(IsoDate),
  ends: v.optional(PhaseEnds, {}),
})
export type PutScheduleBody = v.InferOutput<typeof PutScheduleBody>

export const StageAcceptance = v.object({ name: v.string(), at: v.string() })
export type StageAcceptance = v.InferOutput<typeof StageAcceptance>

export const StageRemark = v.object({
  id: v.string(),
  name: v.string(),
  text: v.string(),
  at: v.string(),
})
export type StageRemark = v.InferOutput<typeof StageRemark>

/**
 * `pct` comes ready made and is not compared with `done` and `quantity` in parsing.
 */
export const ActWork = v.object({
  name: v.string(),
  unit: v.string(),
  quantity: Finite,
  done: Finite,
  pct: Percent,
})
export type ActWork = v.InferOutput<typeof ActWork>

/** The act by which a stage is handed over. */
export const StageAct = v.object({
  stageId: v.string(),
  number: Int,
  title: v.string(),
  amount: Money,
  phase: v.nullable(PurchasePhase),
  works: v.array(ActWork),
  pct: v.nullable(Percent),
  dates: v.nullable(StageDates),
  handedAt: v.string(),
})
/**
 * `phase`, `pct` and `dates` can be null independently of each other, so check each one before
 * use.
 */
export type StageAct = v.InferOutput<typeof StageAct>

/**
 * The length counts after trimming: `Ия` just passes with two letters.
 */
export const AcceptStageBody = v.object({ name: trimmedBetween(2, 120) })
export type AcceptStageBody = v.InferOutput<typeof AcceptStageBody>

/**
 * Unlike an acceptance, a remark may be signed with a single letter.
 */
export const StageRemarkBody = v.object({
  name: trimmedBetween(1, 120),
  text: trimmedBetween(1, 2000),
})
export type StageRemarkBody = v.InferOutput<typeof StageRemarkBody>

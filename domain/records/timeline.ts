// How many working days the works of an estimate take.
// Man-days are days of one person; days of a stage, trade or phase count in halves.

import * as v from 'valibot'
import { Finite, Int, intBetween } from './fields.ts'
import { WorkStage } from './norms.ts'
import { Trade } from './trades.ts'

export const MIN_CREW_SIZE = 1
export const MAX_CREW_SIZE = 20

export const CrewSize = intBetween(MIN_CREW_SIZE, MAX_CREW_SIZE)

/** People of each trade. */
export const Crew = v.record(Trade, CrewSize)
export type Crew = v.InferOutput<typeof Crew>

export const TimelineWork = v.object({
  name: v.string(),
  quantity: Finite,
  unit: v.string(),
  outputPerDay: Finite,
})
export type TimelineWork = v.InferOutput<typeof TimelineWork>

export const TimelineTrade = v.object({
  trade: Trade,
  label: v.string(),
  manDays: Finite,
  people: Int,
  days: Finite,
})
export type TimelineTrade = v.InferOutput<typeof TimelineTrade>

export const TimelineStage = v.object({
  stage: WorkStage,
  label: v.string(),
  manDays: Finite,
  days: Finite,
  pauseDays: Finite,
  works: v.array(TimelineWork),
  trades: v.optional(v.array(TimelineTrade)),
})
export type TimelineStage = v.InferOutput<typeof TimelineStage>

export const TimelinePhase = v.object({
  title: v.string(),
  stages: v.array(WorkStage),
  days: Finite,
  pauseDays: Finite,
  trades: v.array(TimelineTrade),
})
export type TimelinePhase = v.InferOutput<typeof TimelinePhase>

/** A contractor's work: listed, not timed. */
export const TimelineExternal = v.object({
  name: v.string(),
  quantity: v.nullable(Finite),
  unit: v.string(),
})
export type TimelineExternal = v.InferOutput<typeof TimelineExternal>

export const TimelineSkip = v.object({
  name: v.string(),
  reason: v.picklist(['no_output', 'no_quantity']),
})
export type TimelineSkip = v.InferOutput<typeof TimelineSkip>

export const TimelineMode = v.picklist(['crew_size', 'trades'])
export type TimelineMode = v.InferOutput<typeof TimelineMode>

export const Timeline = v.object({
  crewSize: Int,
  days: Int,
  daysHigh: Int,
  workDays: Finite,
  pauseDays: Finite,
  stages: v.array(TimelineStage),
  skipped: v.array(TimelineSkip),
  mode: v.optional(TimelineMode),
  crew: v.optional(Crew),
  phases: v.optional(v.array(TimelinePhase)),
  external: v.optional(v.array(TimelineExternal)),
  warnings: v.optional(v.array(v.string())),
})
export type Timeline = v.InferOutput<typeof Timeline>

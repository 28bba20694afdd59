// Estimate lines as works that take time: grouped by stage, with their man-days.
// Man-days are days of one person. Days of a stage or phase are rounded up to halves, the
// whole timeline to full days.

import type { CatalogItem } from '../records/catalog.ts'
import type { EstimateLine } from '../records/estimates.ts'
import type { WorkStage } from '../records/norms.ts'
import {
  MAX_CREW_SIZE,
  MIN_CREW_SIZE,
  type Timeline,
  type TimelineSkip,
  type TimelineWork,
} from '../records/timeline.ts'
import { ceilTo, roundQuantity, roundTo } from './money.ts'
import { WORK_STAGES } from './norms.ts'

export type TimelineLine = Pick<
  EstimateLine,
  'kind' | 'name' | 'unit' | 'catalogItemId' | 'roomId' | 'quantity'
>

export type TimelineItem = Pick<
  CatalogItem,
  'id' | 'kind' | 'name' | 'unit' | 'stage' | 'outputPerDay' | 'pauseDays' | 'trade'
>

export interface TimedWork {
  work: TimelineItem
  quantity: number
  /** What one person does in a day. */
  outputPerDay: number
}

export interface StageWorks<Timed extends TimedWork> {
  stage: WorkStage
  pauseDays: number
  works: Timed[]
}

/** The line as timed work, or the reason why it cannot be timed. */
export function timedWork(
  line: TimelineLine,
  work: TimelineItem | undefined,
): TimedWork | TimelineSkip['reason'] {
  if (!work?.outputPerDay || work.outputPerDay < 0) return 'no_output'
  if (!line.quantity || line.quantity < 0) return 'no_quantity'
  return { work, quantity: line.quantity, outputPerDay: work.outputPerDay }
}

/** The same name with the same reason is told once. */
export function distinctSkips(skips: readonly TimelineSkip[]): TimelineSkip[] {
  return [...new Map(skips.map((skip) => [`${skip.reason} ${skip.name}`, skip])).values()]
}

/**
 * The works of each stage that has any. A work done at one output is listed once, with the
 * quantities of all its lines; a stage waits as long as its most patient work.
 */
export function worksByStage<Timed extends TimedWork>(
  timed: readonly Timed[],
): StageWorks<Timed>[] {
  return WORK_STAGES.flatMap((stage) => {
    const ofStage = timed.filter(({ work }) => (work.stage ?? 'other') === stage)
    if (ofStage.length === 0) return []

    const pauseDays = Math.max(...ofStage.map(({ work }) => work.pauseDays ?? 0))
    return [{ stage, pauseDays, works: mergeSameWorks(ofStage) }]
  })
}

function mergeSameWorks<Timed extends TimedWork>(timed: readonly Timed[]): Timed[] {
  const merged = new Map<string, Timed>()
  for (const entry of timed) {
    const key = `${entry.work.id} ${entry.outputPerDay}`
    const known = merged.get(key)
    merged.set(key, known ? { ...known, quantity: known.quantity + entry.quantity } : entry)
  }
  return [...merged.values()].map((entry) => ({
    ...entry,
    quantity: roundQuantity(entry.quantity),
  }))
}

export function manDaysOf(works: readonly TimedWork[]): number {
  return works.reduce((sum, { quantity, outputPerDay }) => sum + quantity / outputPerDay, 0)
}

export function timelineWork({ work, quantity, outputPerDay }: TimedWork): TimelineWork {
  return { name: work.name, quantity, unit: work.unit, outputPerDay }
}

/** Days of some people for a number of man-days, in halves. */
export function daysFor(manDays: number, people: number): number {
  return ceilTo(manDays / people, 0.5)
}

/** The days of parts that follow one another, and a high estimate a fifth above. */
export function totalDays(
  parts: readonly { days: number; pauseDays: number }[],
): Pick<Timeline, 'days' | 'daysHigh' | 'workDays' | 'pauseDays'> {
  const workDays = parts.reduce((sum, part) => sum + part.days, 0)
  const pauses = parts.reduce((sum, part) => sum + part.pauseDays, 0)
  const pauseDays = roundTo(pauses, 1)
  const days = ceilTo(workDays + pauseDays, 1)
  return { days, daysHigh: ceilTo(days * 1.2, 1), workDays, pauseDays }
}

/** A number of people that a crew can have; one when there is no such number. */
export function clampCrew(people: number): number {
  return Math.min(Math.max(Math.round(people) || 1, MIN_CREW_SIZE), MAX_CREW_SIZE)
}

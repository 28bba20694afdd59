// Lays the phases of the work one after another on the calendar of work days.
// Phases take fractions of a day: one that ends at noon shares its last day with the next.
// An end set by hand moves all that follows.

import { roundTo } from '../estimate/money.ts'
import type { PurchasePhase } from '../records/purchases.ts'
import type {
  PhaseEnds,
  ProjectSchedule,
  SchedulePhase,
  StageDates,
  WorkWeek,
} from '../records/schedule.ts'
import type { Timeline } from '../records/timeline.ts'
import { formatDay } from './date-texts.ts'
import { PURCHASE_PHASES, phaseOfStage, phaseTitle } from './phases.ts'
import { dayNumber, isoDay, WorkDays } from './work-days.ts'

/** Work days of a phase, and the pause after it (drying, mostly). */
export interface PhaseDuration {
  phase: PurchasePhase
  days: number
  pauseDays: number
}

export interface ScheduleInput {
  durations: readonly PhaseDuration[]
  startDate: string
  workWeek: WorkWeek
  ends?: PhaseEnds
}

/** Keeps floating-point noise from starting a new day. */
const NOISE = 1e-9

/** The durations of all estimates together: days add up, the longest pause counts. */
export function phaseDurations(timelines: readonly Timeline[]): PhaseDuration[] {
  const parts = timelines.map(timelineDurations)

  return PURCHASE_PHASES.flatMap((phase) => {
    const own = parts.flatMap((durations) => durations.get(phase) ?? [])
    const days = own.reduce((sum, part) => sum + part.days, 0)
    const pauseDays = Math.max(0, ...own.map((part) => part.pauseDays))
    return days > 0 ? [{ phase, days: roundTo(days, 1), pauseDays: roundTo(pauseDays, 1) }] : []
  })
}

type Duration = Omit<PhaseDuration, 'phase'>

function timelineDurations({ mode, stages, phases }: Timeline): Map<PurchasePhase, Duration> {
  const durations = new Map<PurchasePhase, Duration>()
  const before = (phase: PurchasePhase) => durations.get(phase) ?? { days: 0, pauseDays: 0 }

  if (mode === 'trades' && phases) {
    for (const { stages: phaseStages, days, pauseDays } of phases) {
      const phase = phaseOfStage(phaseStages[0])
      const sum = before(phase)
      durations.set(phase, {
        days: sum.days + days,
        pauseDays: Math.max(sum.pauseDays, pauseDays),
      })
    }
  } else {
    for (const { stage, days, pauseDays } of stages) {
      const phase = phaseOfStage(stage)
      const sum = before(phase)
      durations.set(phase, { days: sum.days + days, pauseDays: sum.pauseDays + pauseDays })
    }
  }
  return durations
}

/** Null when there is nothing to schedule. */
export function buildSchedule(input: ScheduleInput): ProjectSchedule | null {
  const phases = layPhases(input).map(({ phase }) => phase)
  if (phases.length === 0) return null

  return {
    startDate: input.startDate,
    workWeek: input.workWeek,
    phases,
    end:
      phases
        .map(({ end }) => end)
        .sort()
        .at(-1) ?? input.startDate,
  }
}

/** The first phase whose end was set by hand to a day before its start, or null. */
export function endBeforeStart(input: ScheduleInput): SchedulePhase | null {
  return layPhases(input).find(({ endsTooEarly }) => endsTooEarly)?.phase ?? null
}

export function endBeforeStartText(
  { title, start }: Pick<SchedulePhase, 'title' | 'start'>,
  now?: Date,
): string {
  return `Конец этапа «${title}» не может быть раньше его начала (${formatDay(start, now)}).`
}

function layPhases({
  durations,
  startDate,
  workWeek,
  ends = {},
}: ScheduleInput): { phase: SchedulePhase; endsTooEarly: boolean }[] {
  const calendar = new WorkDays(startDate, workWeek)
  let position = 0 // work days since the start, with fractions

  return durations.map(({ phase, days, pauseDays }) => {
    const startIndex = Math.floor(position + NOISE)
    const endIndex = Math.max(startIndex, Math.ceil(position + days - NOISE) - 1)
    const start = calendar.at(startIndex)
    const wanted = ends[phase]
    const wantedEnd = wanted === undefined ? null : dayNumber(wanted)
    const end = wantedEnd === null ? calendar.at(endIndex) : Math.max(start, wantedEnd)
    position = (wantedEnd === null ? position + days : calendar.countThrough(end)) + pauseDays

    return {
      phase: {
        phase,
        title: phaseTitle(phase),
        start: isoDay(start),
        end: isoDay(end),
        days,
        pauseDays,
        moved: wantedEnd !== null,
      },
      endsTooEarly: wantedEnd !== null && wantedEnd < start,
    }
  })
}

/** When a payment stage's phase is scheduled; null for a stage without a phase. */
export function stageDates(
  phase: PurchasePhase | null,
  schedule: ProjectSchedule | null,
): StageDates | null {
  const found = schedule?.phases.find((scheduled) => scheduled.phase === phase)
  return found ? { start: found.start, end: found.end } : null
}

// How many working days an estimate takes when each trade has its own people: the trades of a
// phase work side by side, the phases follow one another, and finer classes take longer.
// A brigade whose members name no trades is timed as one crew instead.

import type { WorkStage } from '../records/norms.ts'
import type { Segment, SegmentPreset } from '../records/segments.ts'
import type {
  Crew,
  Timeline,
  TimelineExternal,
  TimelinePhase,
  TimelineSkip,
  TimelineStage,
  TimelineTrade,
} from '../records/timeline.ts'
import type { Trade } from '../records/trades.ts'
import { catalogWorks } from './catalog.ts'
import { crewWarnings } from './crew-warnings.ts'
import { roundQuantity } from './money.ts'
import { WORK_STAGE_LABELS } from './norms.ts'
import {
  clampCrew,
  daysFor,
  distinctSkips,
  manDaysOf,
  type StageWorks,
  type TimedWork,
  type TimelineItem,
  type TimelineLine,
  timedWork,
  timelineWork,
  totalDays,
  worksByStage,
} from './timed-works.ts'
import { computeTimeline, itemTrade, outputFactorOf } from './timeline.ts'
import { TIMELINE_PHASES } from './timeline-phases.ts'
import { guessTrade, TRADE_LABELS, TRADES, type TradeMember } from './trades.ts'

export interface TimelineContext {
  catalog: readonly TimelineItem[]
  crewSize: number
  crew: Crew | null
  members: readonly TradeMember[]
  /** The quality class of a room, or of a line without one. */
  segmentOfRoom: (roomId: string | null) => Segment
  presets: Partial<Record<Segment, Pick<SegmentPreset, 'outputFactor'>>>
}

/** A work line of a trade, at the output of its room's class. */
export interface CountedWork extends TimedWork {
  trade: Trade
  segment: Segment
}

export function computeTimelineFor(
  lines: readonly TimelineLine[],
  context: TimelineContext,
): Timeline {
  if (context.members.every(({ trades }) => trades.length === 0)) {
    return { ...computeTimeline(lines, context.catalog, context.crewSize), mode: 'crew_size' }
  }

  const { counted, external, skipped } = tradeLines(lines, context)
  const crew = crewOf(counted, (trade) => clampCrew(context.crew?.[trade] ?? 1))
  const stageWorks = worksByStage(counted)
  const stages = stageWorks.map((works) => timelineStage(works, crew))
  const phases = timelinePhases(stageWorks, crew)
  const atWork = phases.map(({ trades }) => trades.reduce((sum, { people }) => sum + people, 0))
  return {
    mode: 'trades',
    crewSize: clampCrew(atWork.length > 0 ? Math.max(...atWork) : context.crewSize),
    crew,
    ...totalDays(phases),
    stages,
    phases,
    external,
    skipped,
    warnings: crewWarnings(counted, crew, context.members),
  }
}

/** One person for each trade that has work to do. */
export function defaultCrew(lines: readonly TimelineLine[], context: TimelineContext): Crew {
  return crewOf(tradeLines(lines, context).counted, () => 1)
}

function crewOf(counted: readonly CountedWork[], people: (trade: Trade) => number): Crew {
  const busy = new Set(counted.map(({ trade }) => trade))
  return Object.fromEntries(
    TRADES.filter((trade) => busy.has(trade)).map((trade) => [trade, people(trade)]),
  )
}

/** Sorts the work lines: what the crew does, what contractors do, what cannot be timed. */
function tradeLines(
  lines: readonly TimelineLine[],
  context: TimelineContext,
): { counted: CountedWork[]; external: TimelineExternal[]; skipped: TimelineSkip[] } {
  const works = catalogWorks(context.catalog)
  const counted: CountedWork[] = []
  const external = new Map<string, TimelineExternal>()
  const skips: TimelineSkip[] = []
  for (const line of lines) {
    if (line.kind !== 'work') continue
    const work = works.get(line.catalogItemId)
    const trade = work ? itemTrade(work) : (guessTrade(line.name) ?? 'helper')
    if (trade === 'external') {
      const key = work?.id ?? `name:${line.name}`
      external.set(key, withLine(external.get(key), line, work))
      continue
    }
    const timed = timedWork(line, work)
    if (typeof timed === 'string') skips.push({ name: line.name, reason: timed })
    else counted.push(countedWork(timed, trade, context.segmentOfRoom(line.roomId), context))
  }
  return { counted, external: [...external.values()], skipped: distinctSkips(skips) }
}

function countedWork(
  timed: TimedWork,
  trade: Trade,
  segment: Segment,
  { presets }: TimelineContext,
): CountedWork {
  const outputPerDay = timed.outputPerDay * outputFactorOf(timed.work, segment, presets)
  // A tiny output must not become nothing a day.
  return { ...timed, trade, segment, outputPerDay: roundQuantity(outputPerDay) || outputPerDay }
}

function withLine(
  known: TimelineExternal | undefined,
  line: TimelineLine,
  work: TimelineItem | undefined,
): TimelineExternal {
  const quantity = line.quantity !== null && line.quantity > 0 ? line.quantity : null
  if (!known) return { name: work?.name ?? line.name, quantity, unit: work?.unit ?? line.unit }
  if (quantity === null) return known
  return { ...known, quantity: roundQuantity((known.quantity ?? 0) + quantity) }
}

function timelineStage(
  { stage, pauseDays, works }: StageWorks<CountedWork>,
  crew: Crew,
): TimelineStage {
  const trades = tradeRows(works, crew)
  return {
    stage,
    label: WORK_STAGE_LABELS[stage],
    manDays: roundQuantity(manDaysOf(works)),
    days: longest(trades),
    pauseDays,
    works: works.map(timelineWork),
    trades,
  }
}

function timelinePhases(
  stageWorks: readonly StageWorks<CountedWork>[],
  crew: Crew,
): TimelinePhase[] {
  return TIMELINE_PHASES.flatMap(({ title, stages }) => {
    const parts = stageWorks.filter(({ stage }) => stages.includes(stage))
    if (parts.length === 0) return []

    const trades = tradeRows(
      parts.flatMap(({ works }) => works),
      crew,
    )
    const phaseStages: WorkStage[] = parts.map(({ stage }) => stage)
    const pauseDays = Math.max(...parts.map((part) => part.pauseDays))
    return [{ title, stages: phaseStages, days: longest(trades), pauseDays, trades }]
  })
}

function tradeRows(works: readonly CountedWork[], crew: Crew): TimelineTrade[] {
  return TRADES.flatMap((trade) => {
    const own = works.filter((work) => work.trade === trade)
    if (own.length === 0) return []

    const manDays = manDaysOf(own)
    const people = crew[trade] ?? 1
    return [
      {
        trade,
        label: TRADE_LABELS[trade],
        manDays: roundQuantity(manDays),
        people,
        days: daysFor(manDays, people),
      },
    ]
  })
}

function longest(trades: readonly TimelineTrade[]): number {
  return Math.max(0, ...trades.map(({ days }) => days))
}

// The order of the work on site, and how many working days an estimate takes when one crew does
// its stages one after another.

import type { CatalogItem } from '../records/catalog.ts'
import type { WorkStage } from '../records/norms.ts'
import type { Segment, SegmentPreset } from '../records/segments.ts'
import type { Timeline, TimelineSkip } from '../records/timeline.ts'
import type { Trade } from '../records/trades.ts'
import { catalogWorks } from './catalog.ts'
import { roundQuantity } from './money.ts'
import { WORK_STAGE_LABELS } from './norms.ts'
import {
  clampCrew,
  daysFor,
  distinctSkips,
  manDaysOf,
  type TimedWork,
  type TimelineItem,
  type TimelineLine,
  timedWork,
  timelineWork,
  totalDays,
  worksByStage,
} from './timed-works.ts'
import { guessTrade } from './trades.ts'

/** Stages whose output depends on the quality class. */
export const FINISH_STAGES: readonly WorkStage[] = ['walls', 'tile', 'finish', 'floor']

/** How much faster or slower a work goes in a quality class. */
export function outputFactorOf(
  work: Pick<CatalogItem, 'stage'>,
  segment: Segment,
  presets: Partial<Record<Segment, Pick<SegmentPreset, 'outputFactor'>>>,
): number {
  if (!FINISH_STAGES.includes(work.stage ?? 'other')) return 1
  return presets[segment]?.outputFactor ?? 1
}

export function itemTrade(work: Pick<CatalogItem, 'trade' | 'name' | 'stage'>): Trade {
  return work.trade ?? guessTrade(work.name, work.stage) ?? 'helper'
}

export function computeTimeline(
  lines: readonly TimelineLine[],
  catalog: readonly TimelineItem[],
  crewSize: number,
): Timeline {
  const people = clampCrew(crewSize)
  const works = catalogWorks(catalog)
  const timed: TimedWork[] = []
  const skips: TimelineSkip[] = []
  for (const line of lines) {
    if (line.kind !== 'work') continue
    const found = timedWork(line, works.get(line.catalogItemId))
    if (typeof found === 'string') skips.push({ name: line.name, reason: found })
    else timed.push(found)
  }

  const stages = worksByStage(timed).map(({ stage, pauseDays, works }) => {
    const manDays = manDaysOf(works)
    return {
      stage,
      label: WORK_STAGE_LABELS[stage],
      manDays: roundQuantity(manDays),
      days: daysFor(manDays, people),
      pauseDays,
      works: works.map(timelineWork),
    }
  })
  return { crewSize: people, ...totalDays(stages), stages, skipped: distinctSkips(skips) }
}

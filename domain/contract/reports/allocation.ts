// How the working day of one report divides among its items.
// An item weighs as many days as the brigade's norms allow for it; one without a norm weighs the
// mean of the others. Shares are never rounded, so they add up to the day.

import { catalogWorks } from '../../estimate/catalog.ts'
import { segmentOfRoom } from '../../estimate/finishes.ts'
import { outputFactorOf } from '../../estimate/timeline.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import type { ProjectSpec } from '../../records/finishes.ts'
import type { ReportItem } from '../../records/reports.ts'
import type { Segment, SegmentPreset } from '../../records/segments.ts'
import { sum } from '../../room/lists.ts'
import { REPORT_DAY_VALUE, type ReviewedReport } from './reports.ts'

export interface NormContext {
  catalog: readonly CatalogItem[]
  specOf: (projectId: string) => ProjectSpec | null | undefined
  presets: Partial<Record<Segment, SegmentPreset>>
}

export interface Allocation {
  itemId: string
  manDays: number
  /** Days that the norm allows for the quantity; null without a norm. */
  normDays: number | null
}

export interface AllocatedItem extends Allocation {
  item: ReportItem
  work: CatalogItem | null
  /** How much slower or faster the room's quality class makes the work. */
  factor: number
}

export function allocateReport(report: ReviewedReport, context: NormContext): Allocation[] {
  return allocateItems(report, context, catalogWorks(context.catalog)).map(
    ({ itemId, manDays, normDays }) => ({ itemId, manDays, normDays }),
  )
}

/** The same shares with each item's work, for callers that go through many reports. */
export function allocateItems(
  { data }: ReviewedReport,
  { specOf, presets }: NormContext,
  works: ReadonlyMap<string | null, CatalogItem>,
): AllocatedItem[] {
  const spec = specOf(data.projectId) ?? null
  const normed = data.items.map((item) => {
    const work = works.get(item.catalogItemId) ?? null
    const factor = work ? outputFactorOf(work, segmentOfRoom(spec, item.roomId), presets) : 1
    const rate = (work?.outputPerDay ?? 0) * factor
    return { item, work, factor, normDays: rate > 0 ? item.quantity / rate : null }
  })

  const known = normed.flatMap(({ normDays }) => (normDays === null ? [] : [normDays]))
  const mean = known.length > 0 ? sum(known) / known.length : 1
  const total = sum(normed.map(({ normDays }) => normDays ?? mean))
  const day = REPORT_DAY_VALUE[data.day]

  return normed.map((row) => ({
    ...row,
    itemId: row.item.id,
    manDays: total > 0 ? (day * (row.normDays ?? mean)) / total : day / normed.length,
  }))
}

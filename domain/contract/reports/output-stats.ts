// What the brigade really does in a man-day, learned from confirmed reports, and where the catalog's
// output should follow it.
// Outputs are compared at the standard quality class: work in finer rooms counts for more.

import { catalogWorks } from '../../estimate/catalog.ts'
import { roundQuantity } from '../../estimate/money.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import { OUTPUT_MIN_DIFF_PCT, OUTPUT_MIN_REPORTS } from '../../records/reports.ts'
import { groupBy, median } from '../../room/lists.ts'
import { type AllocatedItem, allocateItems, type NormContext } from './allocation.ts'
import type { ReviewedReport } from './reports.ts'

/** One work in one confirmed report. */
export interface OutputSample {
  catalogItemId: string
  reportId: string
  memberId: string
  projectId: string
  date: string
  quantity: number
  manDays: number
  /** Quantity in a man-day. */
  output: number
  standardOutput: number
  /** The report holds this work only, so its man-days are sure. */
  single: boolean
}

export interface OutputStat {
  itemId: string
  name: string
  unit: string
  current: number | null
  learned: number | null
  diffPct: number | null
  reports: number
  singleDays: number
  masters: number
  firstDate: string
  lastDate: string
  suggest: boolean
}

export interface OutputSuggestion extends Omit<OutputStat, 'suggest' | 'learned'> {
  learned: number
}

export interface OutputOptions {
  /** Samples without which nothing is learned. */
  minReports?: number
  /** A difference up to this is not worth a change. */
  minDiffPct?: number
}

export function outputSamples(
  reports: readonly ReviewedReport[],
  context: NormContext,
): OutputSample[] {
  const works = catalogWorks(context.catalog)

  return reports
    .filter(({ deleted, review }) => !deleted && review.status === 'confirmed')
    .flatMap((report) => {
      const items = allocateItems(report, context, works)
      const byWork = groupBy(items, ({ work }) => work?.id ?? null)
      return [...byWork].flatMap(([workId, group]) =>
        workId === null ? [] : sampleOf(report, workId, group, group.length === items.length),
      )
    })
}

function sampleOf(
  { id, data }: ReviewedReport,
  catalogItemId: string,
  items: readonly AllocatedItem[],
  single: boolean,
): OutputSample[] {
  let quantity = 0
  let standard = 0
  let manDays = 0
  for (const row of items) {
    quantity += row.item.quantity
    standard += row.item.quantity / row.factor
    manDays += row.manDays
  }
  if (manDays <= 0) return []

  return [
    {
      catalogItemId,
      reportId: id,
      memberId: data.memberId,
      projectId: data.projectId,
      date: data.date,
      quantity: roundQuantity(quantity),
      manDays,
      output: quantity / manDays,
      standardOutput: standard / manDays,
      single,
    },
  ]
}

/** The value as precise as an output norm is written: 0.07, 2.5, 43, 125. */
export function roundOutput(value: number): number {
  if (value < 0.5) return Math.max(0.01, roundQuantity(value))
  if (value < 10) return Math.round(value * 2) / 2
  if (value < 100) return Math.round(value)
  return Math.round(value / 5) * 5
}

/** One row for each catalog work that was reported, those worth a change first. */
export function outputStats(
  catalog: readonly CatalogItem[],
  samples: readonly OutputSample[],
  options: OutputOptions = {},
): OutputStat[] {
  const works = catalogWorks(catalog)
  const rows: OutputStat[] = []
  for (const [id, group] of groupBy(samples, ({ catalogItemId }) => catalogItemId)) {
    const work = works.get(id)
    if (work) rows.push(statOf(work, group, options))
  }

  return rows.sort(
    (a, b) =>
      Number(b.suggest) - Number(a.suggest) ||
      b.reports - a.reports ||
      a.name.localeCompare(b.name, 'ru'),
  )
}

export function outputSuggestions(
  catalog: readonly CatalogItem[],
  samples: readonly OutputSample[],
  options: OutputOptions = {},
): OutputSuggestion[] {
  return outputStats(catalog, samples, options).flatMap(({ suggest, learned, ...stat }) =>
    suggest && learned !== null ? [{ ...stat, learned }] : [],
  )
}

function statOf(
  work: CatalogItem,
  samples: readonly OutputSample[],
  { minReports = OUTPUT_MIN_REPORTS, minDiffPct = OUTPUT_MIN_DIFF_PCT }: OutputOptions,
): OutputStat {
  const singles = samples.filter(({ single }) => single)
  const basis = singles.length >= minReports ? singles : samples
  const learned =
    samples.length >= minReports
      ? roundOutput(median(basis.map(({ standardOutput }) => standardOutput)) ?? 0)
      : null
  const current = work.outputPerDay && work.outputPerDay > 0 ? work.outputPerDay : null
  const diff = learned !== null && current !== null ? ((learned - current) * 100) / current : null
  const dates = samples.map(({ date }) => date).sort()

  return {
    itemId: work.id,
    name: work.name,
    unit: work.unit,
    current,
    learned,
    diffPct: diff === null ? null : Math.round(diff),
    reports: samples.length,
    singleDays: singles.length,
    masters: new Set(samples.map(({ memberId }) => memberId)).size,
    firstDate: dates[0] ?? '',
    lastDate: dates.at(-1) ?? '',
    // 0.33 against 0.3 is 10 %, not 10.000000000000009 %.
    suggest: learned !== null && (diff === null || Math.abs(diff) > minDiffPct + 1e-9),
  }
}

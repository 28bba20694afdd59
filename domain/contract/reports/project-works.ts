// The works that a crew can report: the work lines of a project's estimates.

import { catalogWorks } from '../../estimate/catalog.ts'
import { itemTrade } from '../../estimate/timeline.ts'
import { guessTrade } from '../../estimate/trades.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import type { EstimateLine } from '../../records/estimates.ts'
import type { ProjectWork } from '../../records/reports.ts'
import { lineProgress } from './progress.ts'
import type { ReviewedReport } from './reports.ts'

export interface WorksEstimate {
  estimateId: string
  estimateTitle: string
  draft: boolean
  lines: readonly EstimateLine[]
}

/** The work lines of a project's estimates, each with its progress. */
export function projectWorks(
  estimates: readonly WorksEstimate[],
  reports: readonly Omit<ReviewedReport, 'id'>[],
  catalog: readonly CatalogItem[],
): ProjectWork[] {
  const works = catalogWorks(catalog)
  const rows = estimates.flatMap((estimate) =>
    estimate.lines.filter(({ kind }) => kind === 'work').map((line) => ({ estimate, line })),
  )
  const progress = lineProgress(
    rows.map(({ line }) => line.id),
    reports,
  )

  return rows.map(({ estimate, line }) => {
    const work = works.get(line.catalogItemId)
    return {
      lineId: line.id,
      estimateId: estimate.estimateId,
      estimateTitle: estimate.estimateTitle,
      catalogItemId: line.catalogItemId,
      roomId: line.roomId,
      name: line.name,
      unit: line.unit,
      trade: work ? itemTrade(work) : guessTrade(line.name),
      planned: line.quantity ?? 0,
      done: progress.get(line.id)?.done ?? 0,
      pending: progress.get(line.id)?.pending ?? 0,
      draft: estimate.draft,
      formula: line.formula,
      wallId: line.wallId,
      elementId: line.elementId,
      elementType: line.elementType,
    }
  })
}

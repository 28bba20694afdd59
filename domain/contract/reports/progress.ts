// How much of each estimate line is done, what is left of it, and how far an estimate is in money.
// Confirmed reports count as done, those under review as pending, returned ones not at all.

import { lineSum, roundQuantity } from '../../estimate/money.ts'
import type { EstimateLine } from '../../records/estimates.ts'
import { type ProjectWork, REPORT_OVER_REMAINING_PCT } from '../../records/reports.ts'
import type { ReviewedReport } from './reports.ts'

export type LineProgress = ReadonlyMap<string, { done: number; pending: number }>

export interface EstimateProgress {
  /** Whole percent, rounded down; null when nothing has a price. */
  pct: number | null
  /** Minor units. */
  done: number
  total: number
}

export function lineProgress(
  lineIds: Iterable<string>,
  reports: readonly Omit<ReviewedReport, 'id'>[],
): LineProgress {
  const progress = new Map([...lineIds].map((id) => [id, { done: 0, pending: 0 }]))
  for (const { deleted, review, data } of reports) {
    if (deleted || review.status === 'returned') continue

    const part = review.status === 'confirmed' ? 'done' : 'pending'
    for (const { lineId, quantity } of data.items) {
      const line = lineId === null ? undefined : progress.get(lineId)
      if (line) line[part] = roundQuantity(line[part] + quantity)
    }
  }
  return progress
}

export function estimateProgress(
  lines: readonly Pick<EstimateLine, 'id' | 'kind' | 'quantity' | 'price'>[],
  progress: LineProgress,
): EstimateProgress {
  let done = 0
  let total = 0
  for (const { id, kind, quantity, price } of lines) {
    if (kind !== 'work' || quantity === null || quantity <= 0 || price <= 0) continue

    total += lineSum(quantity, price)
    done += lineSum(Math.min(progress.get(id)?.done ?? 0, quantity), price)
  }
  // Multiplied first: 29 / 100 * 100 is a little less than 29.
  return { pct: total > 0 ? Math.floor((done * 100) / total) : null, done, total }
}

type WorkProgress = Pick<ProjectWork, 'planned' | 'done' | 'pending'>

/** What is left of a work after all reports, also those under review. */
export function workRemaining({ planned, done, pending }: WorkProgress): number {
  return Math.max(0, roundQuantity(planned - done - pending))
}

/** Whether all that the estimate plans is done. Of a work without a planned quantity nobody can tell. */
export function isWorkDone(work: WorkProgress): boolean {
  return work.planned > 0 && workRemaining(work) <= 0
}

/**
 * Whether a reported quantity is more than is left, with a tenth to spare.
 * `ownPending` is what the report that is being edited already holds in `pending`.
 */
export function exceedsRemaining(work: WorkProgress, quantity: number, ownPending = 0): boolean {
  const remaining = workRemaining({ ...work, pending: work.pending - ownPending })
  return quantity > remaining * (1 + REPORT_OVER_REMAINING_PCT / 100) + 1e-9
}

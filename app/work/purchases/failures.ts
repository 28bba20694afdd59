// Marks that were not saved, with the reason. They outlive the screen and the app: whoever left
// meanwhile reads of them when the project's purchases are next open.

import type { LocalDb } from '@crew/data/db/local-db'
import { NetworkError, reportedMessage } from '@crew/data/errors'
import { bySchema, readParsed, writeParsed } from '@crew/data/parsed-settings'
import { PurchaseMarkBody, type PurchasesView } from '@crew/domain/records/purchases'
import { array, type InferOutput, object, string } from 'valibot'
import { findRow } from './marks'

const MARK_OFFLINE = 'Нет сети — отметка не сохранена'

const FailedMarks = array(object({ ...PurchaseMarkBody.entries, reason: string() }))
type FailedMark = InferOutput<typeof FailedMarks>[number]
const checkFailures = bySchema(FailedMarks)

const failuresKey = (projectId: string) => `purchaseFailures:${projectId}`

export function readFailures(db: LocalDb, projectId: string): readonly FailedMark[] | null {
  return readParsed(db, failuresKey(projectId), checkFailures)
}

export function keepFailure(
  db: LocalDb,
  projectId: string,
  body: PurchaseMarkBody,
  error: unknown,
): void {
  const reason = error instanceof NetworkError ? MARK_OFFLINE : reportedMessage(error)
  const others = readFailures(db, projectId) ?? []
  writeParsed(db, failuresKey(projectId), [...others, { ...body, reason }])
}

export function forgetFailures(db: LocalDb, projectId: string): void {
  writeParsed(db, failuresKey(projectId), null)
}

/** Why marks were not saved, and of what. After a lost answer the list may show that one was. */
export function describeFailures(
  failures: readonly FailedMark[],
  view: PurchasesView | null,
): { reasons: string; names: string } {
  const lost = failures
    .map((failure) => ({ ...failure, row: findRow(view, failure) }))
    .filter(({ row, quantity }) => !row || (row.mark?.quantity ?? null) !== quantity)
  return {
    reasons: [...new Set(lost.map(({ reason }) => reason))].join('\n'),
    names: [...new Set(lost.flatMap(({ row }) => row?.name ?? []))].join(', '),
  }
}

// Marks that the user has tapped and the service has not confirmed yet, shown over the list as if
// they were. A row's key is unique only within its phase.

import { purchaseRowState } from '@crew/domain/contract/purchases'
import type {
  PurchaseGroup,
  PurchasePhase,
  PurchaseRow,
  PurchasesView,
} from '@crew/domain/records/purchases'

interface PendingMark {
  /** How much is bought; null for nothing. */
  quantity: number | null
  by: string
  at: string
  /** The number of the tap. */
  seq: number
}

/** By `purchaseRowId`. */
export type PendingMarks = ReadonlyMap<string, PendingMark>

export function purchaseRowId(phase: PurchasePhase, key: string): string {
  return `${phase}\n${key}`
}

export function findRow(
  view: PurchasesView | null | undefined,
  { phase, key }: { phase: PurchasePhase; key: string },
): PurchaseRow | undefined {
  const group = view?.groups.find((each) => each.phase === phase)
  return group?.rows.find((row) => row.key === key)
}

/** What a tap on a row marks as bought: all of it, or nothing when all of it is. */
export function nextMark(row: PurchaseRow): number | null {
  return purchaseRowState(row).status === 'done' ? null : row.quantity
}

/** Groups without a pending mark stay the same objects. */
export function applyPending(view: PurchasesView, pending: PendingMarks): PurchasesView {
  if (pending.size === 0) return view
  return { ...view, groups: view.groups.map((group) => markGroup(group, pending)) }
}

function markGroup(group: PurchaseGroup, pending: PendingMarks): PurchaseGroup {
  const idOf = (row: PurchaseRow) => purchaseRowId(group.phase, row.key)
  if (!group.rows.some((row) => pending.has(idOf(row)))) return group

  return {
    ...group,
    rows: group.rows.map((row) => {
      const mark = pending.get(idOf(row))
      return mark ? { ...row, mark: markOf(mark) } : row
    }),
  }
}

function markOf({ quantity, by, at }: PendingMark): PurchaseRow['mark'] {
  return quantity === null ? null : { quantity, author: 'brigade', by, at }
}

/** Without the mark of one tap; a later tap on the same row stays. */
export function withoutTap(pending: PendingMarks, rowId: string, seq: number): PendingMarks {
  if (pending.get(rowId)?.seq !== seq) return pending
  return new Map([...pending].filter(([id]) => id !== rowId))
}

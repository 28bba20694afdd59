// Marks what is bought: the row changes with the tap, and falls back when the service refuses it.

import { isOnline } from '@crew/data/app'
import { isoTime } from '@crew/data/clock'
import { NetworkError } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { useDb, useDbValue } from '@crew/data/react/records'
import type { PurchasePhase, PurchaseRow, PurchasesView } from '@crew/domain/records/purchases'
import { useEffect, useMemo, useRef, useState } from 'react'
import { type MarksTarget, sendMark } from './exchange'
import { describeFailures, forgetFailures, keepFailure, readFailures } from './failures'
import { applyPending, nextMark, type PendingMarks, purchaseRowId, withoutTap } from './marks'

export function usePurchaseMarks(projectId: string, view: PurchasesView | null) {
  const { me, brigade, api } = useAuth()
  const db = useDb()
  const [pending, setPending] = useState<PendingMarks>(new Map())
  const failures = useDbValue((open) => readFailures(open, projectId), null)
  const taps = useRef(0)
  const marked = useMemo(() => view && applyPending(view, pending), [view, pending])

  // Who leaves the screen has read what stood on it.
  useEffect(() => (db ? () => forgetFailures(db, projectId) : undefined), [db, projectId])

  /** `row` as it is shown, with the marks that are still on their way. */
  async function toggle(phase: PurchasePhase, row: PurchaseRow): Promise<void> {
    if (!db || !brigade) return
    forgetFailures(db, projectId)
    const quantity = nextMark(row)
    const body = { phase, key: row.key, quantity }
    if (!isOnline()) return keepFailure(db, projectId, body, new NetworkError())

    const rowId = purchaseRowId(phase, row.key)
    const by = me?.user.name?.trim() || 'Вы'
    taps.current += 1
    const seq = taps.current
    const mark = { quantity, by, at: isoTime(db.clock), seq }
    setPending((marks) => new Map(marks).set(rowId, mark))

    const target: MarksTarget = {
      markPurchase: (id, body) => api.markPurchase(brigade.id, id, body),
    }
    await sendMark(db, target, projectId, body)
    setPending((marks) => withoutTap(marks, rowId, seq))
  }

  return { view: marked, failed: failures && describeFailures(failures, view), toggle }
}

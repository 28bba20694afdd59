// Marks what is bought: the row changes with the tap, and falls back when the service refuses it.

import { isOnline } from '@crew/data/app'
import { isoTime } from '@crew/data/clock'
import { NetworkError, reportedMessage } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { useDb } from '@crew/data/react/records'
import type { PurchasePhase, PurchaseRow, PurchasesView } from '@crew/domain/records/purchases'
import { useMemo, useRef, useState } from 'react'
import { type MarksTarget, sendMark } from './exchange'
import { applyPending, nextMark, type PendingMarks, purchaseRowId, withoutTap } from './marks'

const MARK_OFFLINE = 'Отметить купленное можно, когда появится сеть.'

export function usePurchaseMarks(projectId: string, view: PurchasesView | null) {
  const { me, brigade, api } = useAuth()
  const db = useDb()
  const [pending, setPending] = useState<PendingMarks>(new Map())
  const [error, setError] = useState<string | null>(null)
  const taps = useRef(0)
  const marked = useMemo(() => view && applyPending(view, pending), [view, pending])

  /** `row` as it is shown, with the marks that are still on their way. */
  async function toggle(phase: PurchasePhase, row: PurchaseRow): Promise<void> {
    if (!db || !brigade) return
    if (!isOnline()) {
      setError(MARK_OFFLINE)
      return
    }

    setError(null)
    const rowId = purchaseRowId(phase, row.key)
    const quantity = nextMark(row)
    const by = me?.user.name?.trim() || 'Вы'
    taps.current += 1
    const seq = taps.current
    const mark = { quantity, by, at: isoTime(db.clock), seq }
    setPending((marks) => new Map(marks).set(rowId, mark))

    const target: MarksTarget = {
      markPurchase: (id, body) => api.markPurchase(brigade.id, id, body),
    }
    try {
      await sendMark(db, target, projectId, { phase, key: row.key, quantity })
    } catch (failure) {
      setError(failure instanceof NetworkError ? MARK_OFFLINE : reportedMessage(failure))
    }
    setPending((marks) => withoutTap(marks, rowId, seq))
  }

  return { view: marked, error, toggle }
}

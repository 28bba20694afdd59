// A month of the signed-in master's earnings: the phone's copy at once, then the service's.

import { useAuth } from '@crew/data/react/auth'
import { useDb, useDbValue, useMeta } from '@crew/data/react/records'
import { useEffect, useMemo } from 'react'
import { useRefresh } from '../use-refresh'
import {
  clearEarnings,
  type EarningsSource,
  earningsKey,
  earningsShown,
  readEarnings,
  refreshEarnings,
} from './cache'

export function useEarnings(month: string) {
  const { brigade, api, refreshMe } = useAuth()
  const db = useDb()
  const stored = useMeta(earningsKey(month))
  const allowed = earningsShown(brigade)
  const brigadeId = brigade?.id
  const reports = useDbValue((open) => open.reportsVersion(), 0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a confirmed report is money earned
  const load = useMemo(() => {
    if (!allowed || !db || !brigadeId) return null

    const source: EarningsSource = { earnings: (range) => api.myEarnings(brigadeId, range) }
    return async () => {
      const outcome = await refreshEarnings(db, source, month)
      // The brigade's setting has changed; the screens need no answer to go on.
      if (outcome === 'hidden') void refreshMe().catch(() => {})
      return outcome
    }
  }, [allowed, api, brigadeId, db, month, refreshMe, reports])
  const { net, error, refresh } = useRefresh<'hidden'>(load)

  // biome-ignore lint/correctness/useExhaustiveDependencies: also removes what a late answer has stored
  useEffect(() => {
    if (db && brigadeId && !allowed) clearEarnings(db)
  }, [allowed, brigadeId, db, stored])

  return {
    shown: allowed && net !== 'hidden',
    cache: db && stored ? readEarnings(db, month) : null,
    net,
    error,
    refresh,
  }
}

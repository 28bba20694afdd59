// A project's purchase list: the phone's copy at once, then the service's.

import { ApiRequestError } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { useDb, useMeta } from '@crew/data/react/records'
import { useMemo } from 'react'
import { useRefresh } from '../use-refresh'
import { type PurchasesSource, purchasesKey, readPurchases, refreshPurchases } from './cache'

/** `net` is "none" when the service has no list for the project. */
export function usePurchases(projectId: string) {
  const { brigade, api } = useAuth()
  const db = useDb()
  const stored = useMeta(purchasesKey(projectId))
  const brigadeId = brigade?.id

  const load = useMemo(() => {
    if (!db || !brigadeId) return null

    const source: PurchasesSource = { purchases: (id) => api.purchases(brigadeId, id) }
    return async () => {
      try {
        await refreshPurchases(db, source, projectId)
        return undefined
      } catch (error) {
        if (error instanceof ApiRequestError && error.status === 404) return 'none'
        throw error
      }
    }
  }, [api, brigadeId, db, projectId])

  return {
    cache: db && stored ? readPurchases(db, projectId) : null,
    ...useRefresh<'none'>(load),
  }
}

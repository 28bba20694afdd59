// A project's purchase list: the phone's copy at once, then the service's.

import { isUnsent } from '@crew/data/db/records'
import { ApiRequestError } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { useDb, useDbValue, useMeta } from '@crew/data/react/records'
import { useMemo } from 'react'
import { useRefresh } from '../use-refresh'
import { type PurchasesSource, purchasesKey, readPurchases, refreshPurchases } from './cache'

/** `net` is "none" when the service has no list for the project, or has not heard of the project. */
export function usePurchases(projectId: string) {
  const { brigade, api } = useAuth()
  const db = useDb()
  const stored = useMeta(purchasesKey(projectId))
  const brigadeId = brigade?.id
  const isNew = useDbValue((open) => isUnsent(open.get(projectId)), false)

  const load = useMemo(() => {
    if (!db || !brigadeId) return null

    const source: PurchasesSource = { purchases: (id) => api.purchases(brigadeId, id) }
    return async () => {
      if (isNew) return 'none'
      try {
        await refreshPurchases(db, source, projectId)
        return undefined
      } catch (error) {
        if (error instanceof ApiRequestError && error.status === 404) return 'none'
        throw error
      }
    }
  }, [api, brigadeId, db, isNew, projectId])

  return {
    cache: db && stored ? readPurchases(db, projectId) : null,
    ...useRefresh<'none'>(load),
  }
}

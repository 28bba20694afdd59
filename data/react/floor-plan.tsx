// The sheets of a project's floor plan, kept fresh while their card is shown.

import { useEffect, useMemo, useState } from 'react'
import { isOnline, subscribeOnline } from '../app.ts'
import { type BtiCache, type BtiItem, projectBtiItems, readBti } from '../floor-plan.ts'
import { type BtiNetState, FloorPlanPoller } from '../floor-plan-poller.ts'
import { useAuth } from './auth.tsx'
import { useDb, useStoreVersion } from './records.tsx'
import { useSubscribed } from './subscribed.tsx'

interface Bti {
  cache: BtiCache | null
  items: BtiItem[]
  net: BtiNetState
  /** Has a sheet read again; a failure reaches the caller. */
  retry(photoId: string): Promise<void>
}

export function useBti(projectId: string): Bti {
  const { api, brigade } = useAuth()
  const db = useDb()
  const brigadeId = brigade?.id

  const [poller, setPoller] = useState<FloorPlanPoller | null>(null)

  useEffect(() => {
    if (!db || !brigadeId) return
    const started = new FloorPlanPoller({
      db,
      projectId,
      isOnline,
      service: {
        list: () => api.btiPhotos(brigadeId, projectId),
        retry: (photoId) => api.retryBti(brigadeId, projectId, photoId),
      },
    })
    started.start()
    setPoller(started)
    const unsubscribe = subscribeOnline(() => isOnline() && started.resume())
    return () => {
      started.stop()
      unsubscribe()
    }
  }, [api, db, brigadeId, projectId])

  const getNet = () => poller?.getNet() ?? 'idle'
  const net = useSubscribed(poller?.subscribe, getNet)
  const version = useStoreVersion()

  // biome-ignore lint/correctness/useExhaustiveDependencies: the database is read again by version
  return useMemo<Bti>(
    () => ({
      cache: db && readBti(db, projectId),
      items: db ? projectBtiItems(db, projectId) : [],
      net,
      retry: async (photoId) => poller?.retry(photoId),
    }),
    [db, projectId, net, poller, version],
  )
}

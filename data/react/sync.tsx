// The sync of the user's brigades for the screens.

import { type ReactNode, useEffect } from 'react'
import { dataLayer, isOnline, subscribeOnline } from '../app.ts'
import type { SyncEngine } from '../sync/engine.ts'
import type { SyncStatus } from '../sync/status.ts'
import { useAuth } from './auth.tsx'
import { useSubscribed } from './subscribed.tsx'

/** Runs the sync while it is mounted. */
export function SyncProvider({ children }: { children: ReactNode }) {
  const { sync } = dataLayer()
  useEffect(() => {
    sync.start()
    return () => sync.stop()
  }, [sync])
  return children
}

/** The chosen brigade's engine; null without one. */
export function useSyncEngine(): SyncEngine | null {
  return useOfBrigade((brigadeId) => dataLayer().sync.engineOf(brigadeId))
}

/** The chosen brigade's sync status; null while there is none. */
export function useSyncStatus(): SyncStatus | null {
  return useOfBrigade((brigadeId) => dataLayer().sync.statusOf(brigadeId))
}

/** True without a network, or when the service cannot be reached. */
export function useOffline(): boolean {
  const online = useSubscribed(subscribeOnline, isOnline)
  return useSyncStatus()?.phase === 'offline' || !online
}

function useOfBrigade<Value>(read: (brigadeId: string) => Value | null): Value | null {
  const { sync } = dataLayer()
  const { brigade } = useAuth()
  const get = () => (brigade ? read(brigade.id) : null)
  return useSubscribed(sync.subscribe, get)
}

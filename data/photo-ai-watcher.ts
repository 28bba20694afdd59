// Keeps a project's photo analyses fresh while any screen shows them: sends the waiting decisions,
// then fetches; often while something is pending, seldom otherwise. Screens of one project share one
// watcher.

import type { LocalDb } from './db/local-db.ts'
import { isUnsent } from './db/records.ts'
import { NetworkError } from './errors.ts'
import { Listeners } from './listeners.ts'
import {
  needsPolling,
  type PhotoAiService,
  type QueuedDecision,
  queueDecision,
  refreshProject,
  uploadedPhotos,
} from './photo-ai.ts'
import { Poller } from './poller.ts'
import { SharedPollers } from './shared-pollers.ts'

export type NetState = 'idle' | 'loading' | 'ok' | 'offline' | 'error'

const FAST_POLL_MS = 4000
const SLOW_POLL_MS = 30_000
const RETRY_MS = 15_000

const watchers = new SharedPollers()
/** How the last refresh of each key went. Outlives the watchers: the next screen shows it again. */
const netStates = new Map<string, NetState>()
const netListeners = new Listeners()

export function watcherKey(brigadeId: string, projectId: string): string {
  return `${brigadeId}:${projectId}`
}

export function getNetState(key: string): NetState {
  return netStates.get(key) ?? 'idle'
}

/** Calls the listener when the state of any key changes. */
export function subscribeNet(listener: () => void): () => void {
  return netListeners.add(listener)
}

function setNetState(key: string, state: NetState): void {
  if (getNetState(key) === state) return
  netStates.set(key, state)
  netListeners.tell()
}

/** Refreshes all watched projects now. */
export function kickWatchers(): void {
  watchers.tick()
}

/** Takes the crew's decision on a proposed element; it is sent as soon as the network allows. */
export function recordDecision(db: LocalDb, decision: QueuedDecision): void {
  queueDecision(db, decision)
  kickWatchers()
}

/** Watches a project until the returned function is called, by each screen for itself. */
export function watchProject(
  key: string,
  db: LocalDb,
  service: PhotoAiService,
  projectId: string,
  isOnline: () => boolean,
): () => void {
  // The service refuses questions about a project that has not reached it.
  const isNew = () => isUnsent(db.get(projectId))

  async function refresh(): Promise<number> {
    if (!isOnline()) {
      setNetState(key, 'offline')
      return RETRY_MS
    }
    if (isNew()) return RETRY_MS
    if (getNetState(key) === 'idle') setNetState(key, 'loading')
    try {
      await refreshProject(db, service, projectId)
      setNetState(key, 'ok')
    } catch (error) {
      setNetState(key, error instanceof NetworkError ? 'offline' : 'error')
      return RETRY_MS
    }
    return needsPolling(db, projectId) ? FAST_POLL_MS : SLOW_POLL_MS
  }

  return watchers.hold(key, () => {
    const poller = new Poller({ clock: db.clock, run: refresh })
    poller.follow(db, () => [isNew(), ...uploadedPhotos(db, projectId).map(({ id }) => id)].join())
    return poller
  })
}

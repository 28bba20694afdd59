// Asks the service for the transcripts of a project's voice notes while any screen shows or records
// them: often while one is awaited, seldom otherwise. Screens of one project share one poller.

import type { LocalDb } from '@crew/data/db/local-db'
import { isUnsent } from '@crew/data/db/records'
import { Poller } from '@crew/data/poller'
import { needsVoicePolling, refreshVoiceNotes, voiceNotes } from '@crew/data/voice-notes'

const AWAITING_MS = 2500
const IDLE_MS = 30_000
const AFTER_UPLOAD_MS = 300

export type TranscriptService = Parameters<typeof refreshVoiceNotes>[1]

interface SharedPoller {
  poller: Poller
  users: number
  stop: () => void
}

const pollers = new Map<string, SharedPoller>()

/** Polls until the returned function is called, by each screen for itself. */
export function pollTranscripts(options: {
  brigadeId: string
  projectId: string
  db: LocalDb
  service: TranscriptService
  isOnline: () => boolean
}): () => void {
  const key = `${options.brigadeId}:${options.projectId}`
  const shared = pollers.get(key) ?? startPoller(options)
  pollers.set(key, shared)
  shared.users += 1

  return () => {
    shared.users -= 1
    if (shared.users > 0) return
    shared.stop()
    pollers.delete(key)
  }
}

/** Asks for the transcripts of all polled projects now. */
export function pollTranscriptsNow(): void {
  for (const { poller } of pollers.values()) poller.tick()
}

function startPoller({
  db,
  projectId,
  service,
  isOnline,
}: Parameters<typeof pollTranscripts>[0]): SharedPoller {
  const poller = new Poller({
    clock: db.clock,
    async run() {
      if (!isOnline() || isNew()) return IDLE_MS

      // The next run comes in any case, and the notes themselves show that they wait.
      await refreshVoiceNotes(db, service, projectId).catch(() => {})
      return needsVoicePolling(db, projectId) ? AWAITING_MS : IDLE_MS
    },
  })

  // The service refuses questions about a project that has not reached it.
  const isNew = () => isUnsent(db.get(projectId))
  const uploaded = () =>
    [
      isNew(),
      ...voiceNotes(db, { projectId })
        .filter((note) => note.uploaded)
        .map(({ id }) => id),
    ].join()
  let known = uploaded()
  const unsubscribe = db.subscribe(() => {
    const current = uploaded()
    if (current === known) return
    known = current
    poller.tickIn(AFTER_UPLOAD_MS)
  })

  poller.tick()
  return {
    poller,
    users: 0,
    stop() {
      poller.stop()
      unsubscribe()
    },
  }
}

// Asks the service for the transcripts of a project's voice notes while any screen shows or records
// them: often while one is awaited, seldom otherwise. Screens of one project share one poller.

import type { LocalDb } from '@crew/data/db/local-db'
import { isUnsent } from '@crew/data/db/records'
import { Poller } from '@crew/data/poller'
import { SharedPollers } from '@crew/data/shared-pollers'
import { needsVoicePolling, refreshVoiceNotes, voiceNotes } from '@crew/data/voice-notes'

const AWAITING_MS = 2500
const IDLE_MS = 30_000

type TranscriptService = Parameters<typeof refreshVoiceNotes>[1]

interface Options {
  brigadeId: string
  projectId: string
  db: LocalDb
  service: TranscriptService
  isOnline: () => boolean
}

const pollers = new SharedPollers()

/** Polls until the returned function is called, by each screen for itself. */
export function pollTranscripts(options: Options): () => void {
  return pollers.hold(`${options.brigadeId}:${options.projectId}`, () => createPoller(options))
}

/** Asks for the transcripts of all polled projects now. */
export function pollTranscriptsNow(): void {
  pollers.tick()
}

function createPoller({ db, projectId, service, isOnline }: Options): Poller {
  // The service refuses questions about a project that has not reached it.
  const isNew = () => isUnsent(db.get(projectId))
  const poller = new Poller({
    clock: db.clock,
    async run() {
      if (!isOnline() || isNew()) return IDLE_MS

      // The next run comes in any case, and the notes themselves show that they wait.
      await refreshVoiceNotes(db, service, projectId).catch(() => {})
      return needsVoicePolling(db, projectId) ? AWAITING_MS : IDLE_MS
    },
  })
  poller.follow(db, () => {
    const uploaded = voiceNotes(db, { projectId }).filter((note) => note.uploaded)
    return [isNew(), ...uploaded.map(({ id }) => id)].join()
  })
  return poller
}

// What exists on this phone alone, and would be lost with its data.

import type { LocalDb } from './db/local-db.ts'
import { reportDrafts } from './mutations/reports.ts'
import { pendingVoiceUploads } from './voice-notes.ts'

/** Changes, photos, recordings and unfinished reports that the service does not have. */
export function countUnsent(db: LocalDb): number {
  // The draft of a new report may still be there when the report is sent already.
  const drafts = reportDrafts(db).filter(({ isNew, reportId }) => !isNew || !db.get(reportId))
  return (
    db.outboxEntries().length +
    db.pendingUploads().length +
    pendingVoiceUploads(db).length +
    drafts.reduce((sum, { photos }) => sum + 1 + photos.length, 0)
  )
}

/** The same once the service has lost everything: then it is all that the phone holds. */
export function countAll(db: LocalDb): number {
  const live = [...db.everything()].filter(({ deleted }) => !deleted)
  return live.length + pendingVoiceUploads(db).length + reportDrafts(db).length
}

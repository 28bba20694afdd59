// A project that somebody deleted stays if this phone has work of a later time in it: whoever deleted it
// has not seen that. It stays whole: what the service deleted along with it is sent again, too.

import type { Changes } from './changes.ts'
import { waitingEntry } from './outbox-entries.ts'
import type { Queries } from './queries.ts'
import {
  hasLocalFile,
  isLater,
  isShared,
  type LocalRecord,
  type OutboxEntry,
  type PulledChange,
  projectOf,
} from './records.ts'

/** Whether this phone undoes the deletion. */
export function isKeptHere(db: Queries, changes: Changes, change: PulledChange): boolean {
  const { id, entity, deleted, revision } = change
  const old = db.get(id)
  if (!deleted || entity === 'report' || old?.deleted) return false
  if (entity === 'project') return hasLaterWork(db, change)
  // Nobody could show a photo whose bytes are neither with the service nor here.
  if (entity === 'photo' && !change.uploaded && !hasLocalFile(old)) return false

  const { projectId } = change.data
  const base = (changes.outbox.get(projectId) ?? db.outboxEntry(projectId))?.base
  return base?.deleted === true && revision > (base.revision ?? 0)
}

/** Reports don't count: they outlive their project. */
function hasLaterWork(db: Queries, deletion: PulledChange): boolean {
  return db.outboxEntries().some((entry) => {
    const record = db.get(entry.id)
    if (!record || record.deleted || record.entity === 'report') return false
    return projectOf(record) === deletion.id && isLater(entry, deletion)
  })
}

/** Asks to send a record that somebody deleted, as it was then. */
export function entryOfKept(record: LocalRecord, deletion: PulledChange): OutboxEntry {
  const entry = waitingEntry(record)
  if (!isShared(deletion)) return entry
  const { updatedAt, data, revision, deleted } = deletion
  return { ...entry, base: { updatedAt, data, revision, deleted } }
}

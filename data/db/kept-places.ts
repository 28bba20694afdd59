// Places that somebody deleted without having seen all the work in them.
// A project stays if this phone has work of a later time in it, and whole: what the service deleted along
// with it is sent again, too. A room that was deleted here is back once a photo comes that was unknown
// here until then.

import type { Changes } from './changes.ts'
import { knownAs } from './edit-joining.ts'
import { pendingAgain, waitingEntry } from './outbox-entries.ts'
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

/** Whether this phone undoes a deletion. `waiting` is its own unsent change of that record, if any. */
export function isKeptHere(
  db: Queries,
  changes: Changes,
  change: PulledChange,
  waiting: OutboxEntry | undefined,
): boolean {
  const { id, entity, deleted, revision } = change
  const old = db.get(id)
  if (!deleted || entity === 'report' || old?.deleted) return false
  if (entity === 'project') {
    return (waiting && isLater(waiting, change)) || hasLaterWork(db, change)
  }
  // Nobody could show a photo whose bytes are neither with the service nor here.
  if (entity === 'photo' && !change.uploaded && !hasLocalFile(old)) return false

  const { projectId } = change.data
  const base = entryOf(db, changes, projectId)?.base
  return base?.deleted === true && revision > (base.revision ?? 0)
}

function hasLaterWork(db: Queries, deletion: PulledChange): boolean {
  return db.outboxEntries().some((entry) => {
    const record = db.get(entry.id)
    const isIn = record && !record.deleted && projectOf(record) === deletion.id
    return isIn && isLater(entry, deletion)
  })
}

/** Asks to send a record that somebody deleted, as it was then. */
export function entryOfKept(record: LocalRecord, deletion: PulledChange): OutboxEntry {
  const entry = waitingEntry(record)
  if (!isShared(deletion)) return entry
  const { updatedAt, data, revision, deleted } = deletion
  return { ...entry, base: { updatedAt, data, revision, deleted } }
}

/**
 * Brings back the room of a pulled photo if it was deleted here before this phone knew the photo. A
 * service that was put back to an earlier state may have lost the version of the room that is here.
 */
export function keepRoomOf(
  db: Queries,
  changes: Changes,
  { id, entity, data, deleted }: PulledChange,
  stamp: () => string,
  restored: boolean,
): void {
  const isNew = changes.records.has(id) && !db.get(id)
  if (entity !== 'photo' || deleted || !isNew) return
  const old = db.get(data.roomId ?? '')
  if (!old?.deleted || db.get(data.projectId)?.deleted) return
  const room = changes.records.get(old.id) ?? old
  if (room.entity !== 'room' || !room.deleted) return

  const back = { ...room, deleted: false, updatedAt: stamp() }
  const waiting = entryOf(db, changes, room.id) ?? waitingEntry(room)
  const { base: known = knownAs(room.revision, room), ...entry } = pendingAgain(waiting)
  const isLost = restored || entry.isRepeated
  const base = isLost ? { ...knownAs(0, known), isLost } : known
  changes.records.set(room.id, back)
  changes.outbox.set(room.id, { ...entry, updatedAt: back.updatedAt, base })
}

/** The waiting change after those of the page so far. */
function entryOf(db: Queries, { outbox }: Changes, id: string): OutboxEntry | null | undefined {
  return outbox.has(id) ? outbox.get(id) : db.outboxEntry(id)
}

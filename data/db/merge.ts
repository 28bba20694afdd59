// What becomes of the phone's copy of a record when the service has spoken about it.
// Whole records, the later stamp wins; a version that is still waiting to be sent gives way only to
// a version at least as new.

import type { ServerChange } from '@crew/domain'
import {
  compareTimestamps,
  type LocalRecord,
  type OutboxEntry,
  type PhotoMarks,
} from './records.ts'

/** The service's answer about one pushed version. */
export interface PushOutcome {
  id: string
  status: 'applied' | 'stale' | 'rejected'
  revision?: number | undefined
  /** The reason for the user. */
  error?: string | undefined
  /** Stamp of the version that was sent. */
  sentUpdatedAt: string
}

/** True while the phone holds a later edit of the record that the service has not taken. */
export function localVersionWins(entry: OutboxEntry | undefined, change: ServerChange): boolean {
  return !!entry && compareTimestamps(entry.updatedAt, change.updatedAt) > 0
}

/** The service's version as the phone keeps it. Of the phone's marks only those on files survive. */
export function fromServer(change: ServerChange, old: LocalRecord | undefined): LocalRecord {
  const { id, updatedAt, deleted, revision } = change
  const common = { id, updatedAt, deleted, revision, onServer: true }
  switch (change.entity) {
    case 'project':
      return { ...common, entity: 'project', data: change.data }
    case 'room': {
      const isEcho = old?.entity === 'room' && isSameVersion(old, change)
      return { ...common, entity: 'room', data: isEcho ? old.data : change.data }
    }
    case 'report':
      return { ...common, entity: 'report', data: change.data, review: change.review }
    case 'photo': {
      const oldMarks: PhotoMarks = old?.entity === 'photo' ? old : {}
      return {
        ...common,
        entity: 'photo',
        data: change.data,
        ...((change.uploaded || oldMarks.uploaded) && { uploaded: true }),
        ...(oldMarks.hasLocalFile && !deleted && { hasLocalFile: true }),
      }
    }
  }
}

/** Every edit comes back with the next pull. Screens see by the same object that nothing changed. */
function isSameVersion(old: LocalRecord, change: ServerChange): boolean {
  return old.updatedAt === change.updatedAt && sameContent(old.data, change.data)
}

/** Whatever the order of the fields. */
function sameContent(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (!isObject(a) || !isObject(b)) return false
  const fields = Object.keys(a)
  return (
    fields.length === Object.keys(b).length &&
    fields.every((field) => sameContent(a[field], b[field]))
  )
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null
}

/**
 * A room edited by an older version of the app lacks the list of ceiling lights. The phone's edit
 * wins, but the service's lights must not vanish with it.
 */
export function withServerCeiling(local: LocalRecord, change: ServerChange): LocalRecord | null {
  if (local.entity !== 'room' || change.entity !== 'room') return null
  const { ceiling } = change.data.room
  if (local.data.room.ceiling || !ceiling) return null

  return { ...local, data: { ...local.data, room: { ...local.data.room, ceiling } } }
}

/** The record after the service answered about a pushed version. */
export function afterPush(record: LocalRecord, outcome: PushOutcome): LocalRecord {
  const revision = outcome.status === 'applied' ? outcome.revision : undefined
  const isSentVersion = record.updatedAt === outcome.sentUpdatedAt
  return {
    ...record,
    onServer: true,
    ...(revision !== undefined && isSentVersion && { revision }),
  }
}

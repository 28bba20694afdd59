// What the service's answers change in a brigade's database. Here it is only worked out: `LocalDb`
// writes it. Whole records, the later stamp wins; a version that is still waiting to be sent gives way
// only to a version at least as new.

import { mergeRooms } from '@crew/domain/contract/room-merge'
import { sameContent } from '@crew/domain/contract/same-content'
import { CHANGE_REFUSED } from '../errors.ts'
import { type Changes, noChanges } from './changes.ts'
import type { Queries } from './queries.ts'
import {
  compareTimestamps,
  DATA_FORMAT,
  hasLocalFile,
  type LocalRecord,
  META_ACCESS,
  META_DATA_FORMAT,
  META_LAST_REVISION,
  META_STALE,
  META_UNREADABLE,
  type OutboxEntry,
  type PhotoMarks,
  type PulledChange,
  type RoomRecord,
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

export interface PageOptions {
  /** Takes over these records only. */
  onlyIds?: ReadonlySet<string>
  revision?: number
  access?: number | undefined
  /** Ids on this page that the app cannot read. */
  unreadable?: readonly string[]
  /**
   * The service was put back to an earlier state: later versions here are sent to it again, but for
   * the reports of others than this user.
   */
  restoredFor?: string | undefined
}

export interface PageResult {
  /** Ids of the records taken over. */
  applied: string[]
  /** Deleted photos whose local files are to go. */
  filesToDelete: string[]
}

/** Settles the waiting changes that the service has answered about. */
export function afterPush(db: Queries, outcomes: readonly PushOutcome[]): Changes {
  const changes = noChanges()
  const stale = db.staleIds()
  for (const outcome of outcomes) {
    const { id, status, sentUpdatedAt } = outcome
    const record = db.get(id)
    const entry = db.outboxEntry(id)
    const isLatest = entry?.updatedAt === sentUpdatedAt
    if (status === 'stale' && (entry?.base || entry?.sent)) {
      stale.add(id) // the edit waits until it is joined with the later version
      continue
    }

    if (status === 'rejected') {
      if (isLatest) changes.outbox.set(id, refusedEntry(entry, outcome.error))
      continue
    }
    if (record) changes.records.set(id, knownToService(record, outcome))
    if (isLatest) changes.outbox.set(id, null)
    else if (entry?.sent) {
      const { sent: base, ...edited } = entry // while it was on its way
      changes.outbox.set(id, { ...edited, base })
    }
    if (status === 'stale') stale.add(id)
    if (status === 'stale' && record?.entity === 'report') {
      changes.records.set(id, { ...record, onServer: true, correctionLate: true })
    }
  }
  changes.meta.set(META_STALE, [...stale].join(' ') || null)
  return changes
}

function refusedEntry(entry: OutboxEntry, error = CHANGE_REFUSED): OutboxEntry {
  return { ...entry, state: 'error', attempts: entry.attempts + 1, error }
}

function knownToService(record: LocalRecord, outcome: PushOutcome): LocalRecord {
  const revision = outcome.status === 'applied' ? outcome.revision : undefined
  const isSentVersion = record.updatedAt === outcome.sentUpdatedAt
  return {
    ...record,
    onServer: true,
    ...(revision !== undefined && isSentVersion && { revision }),
  }
}

/** Takes over a page of the service's changes, with the revision and the access that it names. */
export function afterPull(
  db: Queries,
  pulled: readonly PulledChange[],
  { onlyIds, revision, access, unreadable = [], restoredFor }: PageOptions,
  stamp: () => string,
): PageResult & { changes: Changes } {
  const changes = noChanges()
  const applied: string[] = []
  const filesToDelete: string[] = []

  if (revision !== undefined) changes.meta.set(META_LAST_REVISION, String(revision))
  if (access !== undefined) {
    changes.meta.set(META_ACCESS, String(access))
    changes.meta.set(META_DATA_FORMAT, DATA_FORMAT)
  }
  const unreadableIds = new Set([...db.unreadableIds(), ...unreadable])
  for (const change of pulled) {
    const { id } = change
    if (onlyIds && !onlyIds.has(id)) continue
    unreadableIds.delete(id)

    const old = db.get(id)
    const waiting = db.outboxEntry(id)
    const joined = waiting && joinRooms(old, waiting, change, stamp)
    if (joined) {
      changes.records.set(id, joined.record)
      changes.outbox.set(id, joined.entry)
      continue
    }
    if (waiting && joined !== null && isLater(waiting, change)) {
      const merged = old && withServerCeiling(old, change)
      if (merged) changes.records.set(id, merged)
      else if (old && restoredFor !== undefined) changes.records.set(id, withBytesOf(change, old))
      continue
    }

    const isRestored = restoredFor !== undefined
    if (isRestored && old && mayResend(old, restoredFor) && isLater(old, change)) {
      changes.records.set(id, withBytesOf(change, old))
      changes.outbox.set(id, waitingEntry(old))
      continue
    }
    if (waiting) changes.outbox.set(id, null)
    changes.records.set(id, fromServer(change, old, isRestored))
    applied.push(id)
    if (change.deleted && hasLocalFile(old)) filesToDelete.push(id)
    // With the project the phone forgot its reports: the next pull reads everything again.
    const isBack = change.entity === 'project' && !change.deleted && old?.deleted
    if (isBack) changes.meta.set(META_DATA_FORMAT, null)
  }
  changes.meta.set(META_UNREADABLE, [...unreadableIds].join(' ') || null)
  return { changes, applied, filesToDelete }
}

/**
 * Joins a room that was edited here with the later version of the service. Undefined when they can't
 * be joined, null when nothing is left to send.
 */
function joinRooms(
  old: LocalRecord | undefined,
  waiting: OutboxEntry,
  change: PulledChange,
  stamp: () => string,
): { record: RoomRecord; entry: OutboxEntry } | null | undefined {
  const { sent, base = sent } = waiting
  if (!base || old?.entity !== 'room' || change.entity !== 'room') return undefined
  if (old.deleted || change.deleted) return undefined
  const { data: theirs } = change
  const hasArrived = waiting.updatedAt === change.updatedAt && sameContent(sent?.data, theirs)
  if (hasArrived) return null
  const isNews = !isLater(base, change) && !sameContent(base.data, theirs)
  if (!isNews) return { record: old, entry: waiting }

  const data = mergeRooms({
    base: base.data,
    mine: old.data,
    theirs,
    sent: sent?.data,
    mineIsLater: isLater(waiting, change),
  })
  if (sameContent(data, change.data)) return null

  const { revision, unknown } = change
  const { unknown: _, ...rest } = old
  const updatedAt = stamp()
  const { id } = old
  const record = { ...rest, data, updatedAt, revision, onServer: true, ...(unknown && { unknown }) }
  return {
    record,
    entry: { ...waitingEntry(record), id, base: { updatedAt: change.updatedAt, data: theirs } },
  }
}

/** Asks to send the record as it is now. */
export function waitingEntry({ id, entity, updatedAt }: LocalRecord): OutboxEntry {
  return { id, entity, updatedAt, state: 'pending', attempts: 0 }
}

/** Queues what a service that was put back to an earlier state has lost, with the bytes of photos. */
export function afterRestore(db: Queries, seen: ReadonlySet<string>, ownId: string): Changes {
  const changes = noChanges()
  for (const record of db.everything()) {
    const { id } = record
    if (seen.has(id) || record.deleted || !mayResend(record, ownId)) continue

    const { onServer: _, revision: __, ...rest } = record
    const lost = rest.entity === 'photo' ? { ...rest, uploaded: false } : rest
    changes.records.set(id, lost)
    changes.outbox.set(id, waitingEntry(lost))
  }
  return changes
}

/** A photo counts as uploaded only when this service has its bytes. */
function withBytesOf(change: PulledChange, own: LocalRecord): LocalRecord {
  const uploaded = change.entity === 'photo' && change.uploaded
  return own.entity === 'photo' ? { ...own, uploaded } : own
}

/** The reports of others are theirs to send. */
function mayResend(record: LocalRecord, ownId: string): boolean {
  return record.entity !== 'report' || record.data.memberId === ownId
}

function isLater(a: { updatedAt: string }, b: { updatedAt: string }): boolean {
  return compareTimestamps(a.updatedAt, b.updatedAt) > 0
}

/** The service's version as the phone keeps it. Of the phone's marks only those on files survive. */
function fromServer(
  change: PulledChange,
  old: LocalRecord | undefined,
  restored: boolean,
): LocalRecord {
  const { id, updatedAt, deleted, revision, unknown } = change
  const common = { id, updatedAt, deleted, revision, onServer: true, ...(unknown && { unknown }) }
  switch (change.entity) {
    case 'project':
      return { ...common, entity: 'project', data: change.data }
    case 'room': {
      const isEcho = old?.entity === 'room' && isSameVersion(old, change)
      return { ...common, entity: 'room', data: isEcho ? old.data : change.data }
    }
    case 'report': {
      const { data, review } = change
      const isLate = old?.entity === 'report' && old.correctionLate && review.status === 'confirmed'
      return { ...common, entity: 'report', data, review, ...(isLate && { correctionLate: true }) }
    }
    case 'photo': {
      const oldMarks: PhotoMarks = old?.entity === 'photo' ? old : {}
      return {
        ...common,
        entity: 'photo',
        data: change.data,
        ...((change.uploaded || (oldMarks.uploaded && !restored)) && { uploaded: true }),
        ...(oldMarks.hasLocalFile && !deleted && { hasLocalFile: true }),
        ...(oldMarks.uploadTries && { uploadTries: oldMarks.uploadTries }),
      }
    }
  }
}

/** Every edit comes back with the next pull. Screens see by the same object that nothing changed. */
function isSameVersion(old: LocalRecord, change: PulledChange): boolean {
  return old.updatedAt === change.updatedAt && sameContent(old.data, change.data)
}

/**
 * A room edited by an older version of the app lacks the list of ceiling lights. The phone's edit
 * wins, but the service's lights must not vanish with it.
 */
function withServerCeiling(local: LocalRecord, change: PulledChange): LocalRecord | null {
  if (local.entity !== 'room' || change.entity !== 'room') return null
  const { ceiling } = change.data.room
  if (local.data.room.ceiling || !ceiling) return null

  return { ...local, data: { ...local.data, room: { ...local.data.room, ceiling } } }
}

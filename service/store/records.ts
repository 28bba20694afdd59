// The synced records of a brigade: finding them, and storing them under the next revision.

import type { ReportReview } from '@crew/domain/records/reports'
import type { Change, SyncEntity } from '@crew/domain/records/sync'
import type { StoredRecord } from './model.ts'
import type { Store } from './store.ts'

export type RecordOf<Entity extends SyncEntity> = StoredRecord & {
  change: Extract<Change, { entity: Entity }>
}

export const SUBMITTED: ReportReview = {
  status: 'submitted',
  comment: null,
  reviewedAt: null,
  reviewedBy: null,
}

export function projectOf(change: Change): string {
  return change.entity === 'project' ? change.id : change.data.projectId
}

/** A record that is not deleted. */
export function liveRecord<Entity extends SyncEntity>(
  store: Store,
  brigadeId: string,
  entity: Entity,
  id: string,
): RecordOf<Entity> | undefined {
  const record = store.get('record', id)
  return record?.brigadeId === brigadeId && isLive(record, entity) ? record : undefined
}

export function liveRecordsIn<Entity extends SyncEntity>(
  store: Store,
  projectId: string,
  entity: Entity,
): RecordOf<Entity>[] {
  return store.find('record', 'projectId', projectId).filter((record) => isLive(record, entity))
}

export function liveRecordsOf<Entity extends SyncEntity>(
  store: Store,
  brigadeId: string,
  entity: Entity,
): RecordOf<Entity>[] {
  return store.find('record', 'brigadeId', brigadeId).filter((record) => isLive(record, entity))
}

/** Stores the record so that every phone hears of it; gives its revision. */
export function saveRecord(store: Store, record: Omit<StoredRecord, 'revision'>): number {
  const brigade = store.get('brigade', record.brigadeId)
  if (!brigade) throw new Error('A record needs a brigade.')

  const revision = brigade.lastRevision + 1
  store.put('brigade', { ...brigade, lastRevision: revision })
  store.put('record', { ...record, revision })
  return revision
}

function isLive<Entity extends SyncEntity>(
  record: StoredRecord,
  entity: Entity,
): record is RecordOf<Entity> {
  return record.change.entity === entity && !record.change.deleted
}

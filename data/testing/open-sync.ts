// The sync of one brigade on a phone of its own with a service in memory, for tests of what both say.

import type { LocalDb } from '../db/local-db.ts'
import { SyncEngine, type SyncOptions } from '../sync/engine.ts'
import { FakeService } from './fake-service.ts'
import { openStorage } from './open-storage.ts'

export type SyncForTest = Awaited<ReturnType<typeof openSync>>

/** The user is "m". An engine may also run over a database that was opened again. */
export async function openSync() {
  const storage = await openStorage()
  const { clock, files, voiceFiles } = storage
  const service = new FakeService()
  const createEngine = (options: SyncOptions = {}, db: LocalDb = storage.db) =>
    new SyncEngine({ db, service, files, voiceFiles, userId: 'm' }, { clock, ...options })
  return { ...storage, service, createEngine }
}

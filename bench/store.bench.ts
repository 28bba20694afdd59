// The phone's store over node:sqlite, with files in a temporary folder.

import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { DatabaseSync } from 'node:sqlite'
import { LocalDb } from '../data/db/local-db.ts'
import { SqliteStore } from '../data/db/sqlite-store.ts'
import { updateRoom } from '../data/mutations/rooms.ts'
import { NodeSql } from '../data/testing/node-sql.ts'
import { idOf, putProject, putRoom } from '../data/testing/records.ts'
import type { Case } from './measure.ts'

const folder = mkdtempSync(join(tmpdir(), 'crew-bench-'))
process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
const sql = new NodeSql(folder)

/** The open database of a brigade with that many records, all of them sent. */
async function storeOf(records: number): Promise<LocalDb> {
  const db = new LocalDb(new SqliteStore(sql, `${records}.db`))
  await db.init()
  putProject(db)
  for (let n = 2; n <= records; n++) putRoom(db, n)
  const sent = db.outboxEntries().map(({ id, updatedAt: sentUpdatedAt }) => ({ id, sentUpdatedAt }))
  db.applyPushOutcomes(sent.map((one) => ({ ...one, status: 'applied', revision: 1 })))
  await db.flush()
  return db
}

const small = await storeOf(1000)
const large = await storeOf(50_000)
await (await storeOf(10_000)).close()

async function openStore(): Promise<void> {
  const db = new LocalDb(new SqliteStore(sql, '10000.db'))
  await db.init()
  await db.close()
}

/** The least that opening takes. */
function readRows(): unknown[] {
  const file = new DatabaseSync(join(folder, '10000.db'))
  const rows = file.prepare('SELECT id, json FROM records').all()
  const records = rows.map(({ json }) => JSON.parse(String(json)))
  file.close()
  return records
}

let height = 2000
/** One measured ceiling, in the file when it ends. */
async function edit(db: LocalDb): Promise<void> {
  height = height === 2000 ? 2700 : 2000
  updateRoom(db, idOf(500), (room) => ({ ...room, ceilingHeight: height }))
  await db.flush()
}

export const cases: Case[] = [
  {
    name: 'open a store of 10,000 records',
    run: openStore,
    reference: { name: 'reading and parsing the same rows with bare SQLite', run: readRows },
    goal: { times: 1.3 },
  },
  {
    name: 'store one edit with its outbox entry, among 50,000 records',
    run: () => edit(large),
    reference: { name: 'the same among 1,000 records', run: () => edit(small) },
    goal: { ms: 0.3, times: 1.1 }, // "no slower", give or take what the disk does
  },
]

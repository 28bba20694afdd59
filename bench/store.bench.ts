// The phone's store over bare node:sqlite, with files in a temporary folder.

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

/** A brigade of that many rooms with everything sent; gives its open database. */
async function storeOf(rooms: number): Promise<LocalDb> {
  const db = new LocalDb(new SqliteStore(sql, `${rooms}.db`))
  await db.init()
  putProject(db)
  for (let n = 2; n <= rooms; n++) putRoom(db, n)
  const sent = db.outboxEntries().map(({ id, updatedAt: sentUpdatedAt }) => ({ id, sentUpdatedAt }))
  db.applyPushOutcomes(sent.map((one) => ({ ...one, status: 'applied', revision: 1 })))
  await db.flush()
  return db
}

const small = await storeOf(1000)
const medium = await storeOf(10_000)
const large = await storeOf(50_000)
await medium.flush()

/** The least that opening takes: the rows of one table, parsed. */
const bare = new DatabaseSync(join(folder, '10000.db'))
const allRecords = bare.prepare('SELECT id, json FROM records')
function readBare(): unknown[] {
  return allRecords.all().map(({ json }) => JSON.parse(String(json)))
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
    run: async () => {
      const db = new LocalDb(new SqliteStore(sql, '10000.db'))
      await db.init()
      await db.close()
    },
    reference: { name: 'reading and parsing the same rows with bare SQLite', run: readBare },
    goal: 'within 1.3 times the reference',
  },
  {
    name: 'one edit with its outbox entry, committed, in a store of 50,000 records',
    run: () => edit(large),
    reference: { name: 'the same in a store of 1,000 records', run: () => edit(small) },
    goal: 'under 0.3 ms, and no slower than the reference',
  },
]

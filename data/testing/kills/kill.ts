// Kills a process that writes a brigade's database, opens the file again, and compares what is there
// with what the process had called saved. The next process goes on with the same file.

import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { LocalDb } from '../../db/local-db.ts'
import { compareTimestamps, DATA_FORMAT, META_DATA_FORMAT } from '../../db/records.ts'
import { SqliteStore } from '../../db/sqlite-store.ts'
import type { Random } from '../fleet/random.ts'
import { NodeSql } from '../node-sql.ts'
import { idOf } from '../records.ts'
import { FILE, PAGE, ROOMS } from './numbers.ts'

/** Kills that many writers of one file, one after another; gives what was lost or torn. */
export async function killWriters(count: number, random: Random): Promise<string[]> {
  const folder = mkdtempSync(join(tmpdir(), 'killed-'))
  const faults: string[] = []
  try {
    for (let round = 1; round <= count; round++) {
      const damaged = round > 1 && random.chance(0.5) ? await damageRooms(folder, random) : []
      const printed = await writeUntilKilled(folder, random, damaged.length > 0)
      const found = [...(await lostRows(folder, damaged)), ...(await lostWork(folder, printed))]
      faults.push(...found.map((fault) => `kill ${round}: ${fault}`))
    }
  } finally {
    rmSync(folder, { recursive: true })
  }
  return faults
}

/** Gives the lines that the writer printed. With `early` it dies while it opens the file. */
async function writeUntilKilled(folder: string, random: Random, early: boolean): Promise<string[]> {
  const writer = spawn(process.execPath, [join(import.meta.dirname, 'writer.ts'), folder], {
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  const closed = once(writer, 'close')
  let printed = ''
  const isReady = new Promise<void>((resolve) => {
    writer.stdout.setEncoding('utf8').on('data', (text) => {
      printed += text
      if (early || printed.includes('saved')) resolve()
    })
  })
  await Promise.race([isReady, closed])
  await sleep(random.between(0, early ? 8 : 60))
  writer.kill('SIGKILL')
  await closed
  return printed.split('\n').slice(0, -1)
}

/** Spoils some rooms or their waiting changes; gives their ids. */
async function damageRooms(folder: string, random: Random): Promise<string[]> {
  const ids = Array.from({ length: 5 }, () => idOf(ROOMS + random.between(0, 39)))
  const table = random.chance(0.5) ? 'records' : 'outbox'
  const file = await new NodeSql(folder).open(FILE)
  await file.transaction([
    { sql: `UPDATE ${table} SET json = '{"id": ' WHERE id = ?`, rows: ids.map((id) => [id]) },
    { sql: 'DELETE FROM damaged', rows: [[]] },
    { sql: 'INSERT OR REPLACE INTO meta VALUES (?, ?)', rows: [[META_DATA_FORMAT, DATA_FORMAT]] },
  ])
  const rows = await file.all<{ id: string }>(`SELECT id FROM ${table} WHERE json = '{"id": '`)
  await file.close()
  return rows.map(({ id }) => id)
}

/** Damaged rows are all set aside or none, together with the order to read the records again. */
async function lostRows(folder: string, damaged: string[]): Promise<string[]> {
  if (damaged.length === 0) return []
  const file = await new NodeSql(folder).open(FILE)
  const aside = await file.all<{ source: string }>('SELECT source FROM damaged')
  const formats = await file.all('SELECT value FROM meta WHERE key = ?', [META_DATA_FORMAT])
  await file.close()

  const isAside = aside.length > 0
  const readsAgain = formats.length === 0
  const mustReadAgain = aside.some(({ source }) => source === 'records')
  return [
    ...(isAside && aside.length !== damaged.length ? ['only some damaged rows are set aside'] : []),
    ...(readsAgain !== mustReadAgain ? ['lost records will not be read again'] : []),
  ]
}

async function lostWork(folder: string, printed: string[]): Promise<string[]> {
  const db = new LocalDb(new SqliteStore(new NodeSql(folder), FILE))
  await db.init()
  const faults: string[] = []

  for (const line of printed.filter((text) => text.startsWith('saved'))) {
    const [, id = '', updatedAt = ''] = line.split(' ')
    const found = db.get(id)?.updatedAt
    const isThere = found && compareTimestamps(found, updatedAt) >= 0
    if (!isThere) faults.push(`room ${id}, saved at ${updatedAt}, is from ${found}`)
  }
  for (const { id, updatedAt } of db.live('room')) {
    if (db.outboxEntry(id)?.updatedAt !== updatedAt) faults.push(`room ${id} will not be sent`)
  }
  const reports = db.live('report').length
  const photos = db.live('photo').length
  if (reports !== photos) faults.push(`${reports} reports have ${photos} photos`)

  const revision = db.lastRevision()
  const pulled = db.live('project').length
  if (pulled !== revision || revision % PAGE !== 0) {
    faults.push(`${pulled} records were pulled up to revision ${revision}`)
  }
  await db.close()
  return faults
}

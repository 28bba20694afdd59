// One database file in a browser, in a worker of its own; sql.web.ts is the other end. "open" comes
// first and is waited for; after it each request runs at once, so they keep their order.

import './import-meta'
import type { SqlValue, SqlWrite } from '@crew/data/ports'
import loadSqlite, {
  type Database,
  type SAHPoolUtil,
  type Sqlite3Static,
} from '@sqlite.org/sqlite-wasm'
import wasmAddress from '@sqlite.org/sqlite-wasm/sqlite3.wasm'

export type SqlRequest =
  | { call: 'open'; folder: string }
  | { call: 'exec'; sql: string }
  | { call: 'all'; sql: string; params: SqlValue[] }
  | { call: 'transaction'; writes: SqlWrite[] }
  | { call: 'close' }

export type SqlAnswer =
  { id: number; rows: Record<string, SqlValue>[] } | { id: number; error: string }

/** A page that was reloaded or closed lets go of its files a moment later. */
const HELD_TRIES = 15
const HELD_PAUSE_MS = 100

// Its types don't know the option, which says where the bundler put the WebAssembly file.
const startSqlite: (options: { locateFile: () => string }) => Promise<Sqlite3Static> = loadSqlite

const loading = startSqlite({ locateFile: () => wasmAddress })
loading.catch(() => {}) // "open" tells of it
let sqlite: Sqlite3Static
let files: SAHPoolUtil
let database: Database

addEventListener('message', async ({ data }: MessageEvent<SqlRequest & { id: number }>) => {
  const { id } = data
  try {
    const rows = data.call === 'open' ? await open(data.folder) : answer(data)
    postMessage({ id, rows } satisfies SqlAnswer)
  } catch (error) {
    postMessage({ id, error: String(error) } satisfies SqlAnswer)
  }
})

async function open(folder: string): Promise<[]> {
  sqlite = await loading
  files = await takeFiles(folder)
  database = new files.OpfsSAHPoolDb('/data.db')
  // A write-ahead log without shared memory needs the exclusive mode first.
  database.exec('PRAGMA locking_mode = exclusive; PRAGMA journal_mode = wal;')
  return []
}

async function takeFiles(folder: string): Promise<SAHPoolUtil> {
  const options = {
    directory: folder,
    preserveOnInitFailure: true, // otherwise a failure here deletes the data
    forceReinitIfPreviouslyFailed: true,
    verbosity: 0, // failures are told by their errors
  }
  for (let tries = 1; ; tries++) {
    try {
      return await sqlite.installOpfsSAHPoolVfs(options)
    } catch (error) {
      const isHeld = error instanceof DOMException && error.name === 'NoModificationAllowedError'
      if (!isHeld || tries === HELD_TRIES) throw error
      await new Promise((resolve) => setTimeout(resolve, HELD_PAUSE_MS))
    }
  }
}

function answer(request: Exclude<SqlRequest, { call: 'open' }>): Record<string, SqlValue>[] {
  switch (request.call) {
    case 'exec':
      database.exec(request.sql)
      return []
    case 'all':
      return database.selectObjects(request.sql, request.params) as Record<string, SqlValue>[]
    case 'transaction':
      write(request.writes)
      return []
    case 'close':
      database.close()
      files.pauseVfs() // gives the files back
      return []
  }
}

function write(writes: SqlWrite[]): void {
  database.exec('BEGIN EXCLUSIVE')
  try {
    for (const { sql, rows } of writes) {
      const statement = database.prepare(sql)
      try {
        for (const row of rows) statement.bind(row).stepReset()
      } finally {
        statement.finalize()
      }
    }
    database.exec('COMMIT')
  } catch (error) {
    // Some failures, such as a full disk, have rolled back already.
    if (!sqlite.capi.sqlite3_get_autocommit(database)) database.exec('ROLLBACK')
    throw error
  }
}

// SQLite in a browser: each file is opened by a worker of its own (sql-worker.web.ts), which alone
// may hold it. So another tab of the app can't open the same data, and is told so.

import type { SqlDatabase, SqlDatabases, SqlValue, SqlWrite } from '@crew/data/ports'
import { fileSystem, removeEntry } from './browser-files'
import type { SqlAnswer, SqlRequest } from './sql-worker'
import { databaseFailure } from './storage-trouble'

const FOLDER = 'databases'

const open = new Map<string, WorkerDatabase>()
/** Loads SQLite while nobody has asked for a file yet. */
let waiting: WorkerDatabase | null = null

export const sqlDatabases: SqlDatabases = {
  async open(name) {
    await fileSystem() // says why when the browser keeps no files here
    // Asks the browser not to throw the data away when the device runs out of space.
    navigator.storage.persist().catch(() => {})

    const database = waiting && !waiting.isClosed ? waiting : new WorkerDatabase()
    waiting = null
    try {
      await database.start(`${FOLDER}/${name}`)
    } catch (error) {
      database.stop()
      throw error
    }
    open.set(name, database)
    return database
  },

  async remove(name) {
    await open.get(name)?.close()
    open.delete(name)
    await removeEntry([FOLDER, name]).catch(explain)
  },
}

interface Waiting {
  resolve: (rows: Record<string, SqlValue>[]) => void
  reject: (error: Error) => void
}

class WorkerDatabase implements SqlDatabase {
  readonly #worker = new Worker(new URL('./sql-worker', window.location.href))
  readonly #waiting = new Map<number, Waiting>()
  #lastId = 0
  isClosed = false

  constructor() {
    this.#worker.onmessage = ({ data }: MessageEvent<SqlAnswer>) => this.#settle(data)
    this.#worker.onerror = ({ message }) => this.stop(message || 'The database has failed.')
  }

  async start(folder: string): Promise<void> {
    await this.#ask({ call: 'open', folder })
  }

  async exec(sql: string): Promise<void> {
    await this.#ask({ call: 'exec', sql })
  }

  async all<Row extends Record<string, SqlValue>>(
    sql: string,
    params: SqlValue[] = [],
  ): Promise<Row[]> {
    return (await this.#ask({ call: 'all', sql, params })) as Row[]
  }

  async transaction(writes: SqlWrite[]): Promise<void> {
    if (writes.length > 0) await this.#ask({ call: 'transaction', writes })
  }

  async close(): Promise<void> {
    if (this.isClosed) return
    const closed = this.#ask({ call: 'close' })
    this.isClosed = true
    await closed.finally(() => this.stop())
  }

  /** Ends the worker at once; what still waits for an answer is told the reason. */
  stop(reason = 'The database is closed.'): void {
    this.isClosed = true
    this.#worker.terminate()
    for (const { reject } of this.#waiting.values()) reject(new Error(reason))
    this.#waiting.clear()
  }

  #ask(request: SqlRequest): Promise<Record<string, SqlValue>[]> {
    if (this.isClosed) return Promise.reject(new Error('The database is closed.'))
    this.#lastId += 1
    const id = this.#lastId
    return new Promise((resolve, reject) => {
      this.#waiting.set(id, { resolve, reject })
      this.#worker.postMessage({ id, ...request })
    })
  }

  #settle(answer: SqlAnswer): void {
    const waiting = this.#waiting.get(answer.id)
    this.#waiting.delete(answer.id)
    if ('rows' in answer) waiting?.resolve(answer.rows)
    else waiting?.reject(databaseFailure(answer.error))
  }
}

function explain(error: unknown): never {
  throw databaseFailure(error)
}

waiting = new WorkerDatabase()

// SQLite on the phone. Each file has one connection, and its calls wait for one another, so that
// nothing gets between BEGIN and COMMIT.

import type { SqlDatabase, SqlDatabases, SqlValue, SqlWrite } from '@crew/data/ports'
import { File } from 'expo-file-system'
import { defaultDatabaseDirectory, openDatabaseAsync, type SQLiteDatabase } from 'expo-sqlite'
import { databaseFailure } from './storage-trouble'

/**
 * Connections by file name, kept so that `remove` can close one before it deletes the files.
 */
const open = new Map<string, PhoneDatabase>()

export const sqlDatabases: SqlDatabases = {
  async open(name) {
    const database = new PhoneDatabase(await openDatabaseAsync(name).catch(explain))
    try {
      await database.exec('PRAGMA journal_mode = WAL')
    } catch (error) {
      // The database is not in the map yet, so nothing else could close this connection later.
      await database.close()
      throw error
    }
    open.set(name, database)
    return database
  },

  async remove(name) {
    await open.get(name)?.close()
    open.delete(name)
    // SQLite keeps its write-ahead log and shared memory beside the database: "a" goes together
    // with "a-wal" and "a-shm".
    for (const end of ['', '-wal', '-shm']) {
      const file = new File(`file://${defaultDatabaseDirectory}/${name}${end}`)
      if (file.exists) file.delete()
    }
  },
}

class PhoneDatabase implements SqlDatabase {
  readonly #file: SQLiteDatabase
  #last: Promise<unknown> = Promise.resolve()
  #isClosed = false

  constructor(file: SQLiteDatabase) {
    this.#file = file
  }

  exec(sql: string): Promise<void> {
    return this.#inTurn(() => this.#file.execAsync(sql))
  }

  all<Row extends Record<string, SqlValue>>(sql: string, params: SqlValue[] = []): Promise<Row[]> {
    return this.#inTurn(() => this.#file.getAllAsync<Row>(sql, params))
  }

  transaction(writes: SqlWrite[]): Promise<void> {
    if (writes.length === 0) return Promise.resolve()
    // The whole transaction is one turn in the queue. Inside it, work goes straight to `#file`: a
    // call to `exec` would wait for the turn that it is part of, and neither would ever end.
    return this.#inTurn(async () => {
      await this.#file.execAsync('BEGIN EXCLUSIVE')
      try {
        for (const write of writes) await this.#write(write)
        await this.#file.execAsync('COMMIT')
      } catch (error) {
        // Some failures, such as a full disk, have rolled back already.
        if (await this.#file.isInTransactionAsync()) await this.#file.execAsync('ROLLBACK')
        throw error
      }
    })
  }

  async close(): Promise<void> {
    if (this.#isClosed) return
    // Closing takes its turn before the flag is set, as `#inTurn` refuses work once it is. Calls
    // queued earlier still finish; later ones are rejected.
    const closed = this.#inTurn(() => this.#file.closeAsync())
    this.#isClosed = true
    await closed
  }

  async #write({ sql, rows }: SqlWrite): Promise<void> {
    const statement = await this.#file.prepareAsync(sql)
    try {
      for (const row of rows) await statement.executeAsync(row)
    } finally {
      // Runs after a failed row too, so the statement is released before `transaction` rolls back.
      await statement.finalizeAsync()
    }
  }

  /**
   * Chains `work` behind the call before it. The caller's promise rejects with the explained
   * error, while `#last` swallows it: otherwise one failed call would make each later one fail
   * without running.
   */
  #inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    if (this.#isClosed) return Promise.reject(new Error('The database is closed.'))
    const result = this.#last.then(work).catch(explain)
    this.#last = result.catch(() => {})
    return result
  }
}

function explain(error: unknown): never {
  throw databaseFailure(error)
}

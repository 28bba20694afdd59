// The SQL port over node:sqlite, with files in a folder of their own.

import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync, type StatementSync } from 'node:sqlite'
import type { SqlDatabase, SqlDatabases, SqlValue, SqlWrite } from '../ports.ts'

export class NodeSql implements SqlDatabases {
  readonly #folder: string
  readonly #open = new Map<string, NodeDatabase>()

  constructor(folder: string) {
    this.#folder = folder
  }

  async open(name: string): Promise<SqlDatabase> {
    const database = new NodeDatabase(join(this.#folder, name))
    this.#open.set(name, database)
    return database
  }

  async remove(name: string): Promise<void> {
    await this.#open.get(name)?.close()
    this.#open.delete(name)
    for (const end of ['', '-wal', '-shm']) rmSync(join(this.#folder, name + end), { force: true })
  }
}

/** One file, or with the path ":memory:" a database that lives as long as this object. */
export class NodeDatabase implements SqlDatabase {
  readonly #database: DatabaseSync
  readonly #statements = new Map<string, StatementSync>()

  constructor(path: string) {
    this.#database = new DatabaseSync(path)
    this.#database.exec('PRAGMA journal_mode = WAL')
  }

  async exec(sql: string): Promise<void> {
    this.#database.exec(sql)
  }

  async all<Row extends Record<string, SqlValue>>(
    sql: string,
    params: SqlValue[] = [],
  ): Promise<Row[]> {
    return this.#prepare(sql).all(...params) as Row[]
  }

  async transaction(writes: SqlWrite[]): Promise<void> {
    if (writes.length === 0) return
    this.#database.exec('BEGIN EXCLUSIVE')
    try {
      for (const { sql, rows } of writes) {
        const statement = this.#prepare(sql)
        for (const row of rows) statement.run(...row)
      }
      this.#database.exec('COMMIT')
    } catch (error) {
      if (this.#database.isTransaction) this.#database.exec('ROLLBACK')
      throw error
    }
  }

  async close(): Promise<void> {
    if (this.#database.isOpen) this.#database.close()
  }

  #prepare(sql: string): StatementSync {
    const known = this.#statements.get(sql)
    if (known) return known
    const statement = this.#database.prepare(sql)
    this.#statements.set(sql, statement)
    return statement
  }
}

// Expo's SQLite.

import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite'
import { SharedObject } from './native.ts'

export function sqlite(folder: string, isOn: () => boolean): object {
  const defaultDatabaseDirectory = join(folder, 'files/SQLite')
  mkdirSync(defaultDatabaseDirectory, { recursive: true })

  class NativeDatabase extends SharedObject {
    readonly #file: DatabaseSync

    constructor(path: string) {
      super()
      this.#file = new DatabaseSync(path)
    }

    /** A phone that is off writes no more. */
    get file(): DatabaseSync {
      if (!isOn() && this.#file.isOpen) this.#file.close()
      return this.#file
    }

    async initAsync(): Promise<void> {}

    async execAsync(sql: string): Promise<void> {
      this.file.exec(sql)
    }

    async isInTransactionAsync(): Promise<boolean> {
      return this.file.isTransaction
    }

    async prepareAsync(statement: NativeStatement, sql: string): Promise<void> {
      statement.prepared = this.file.prepare(sql)
      statement.prepared.setReturnArrays(true)
    }

    async closeAsync(): Promise<void> {
      this.file.close()
    }
  }

  class NativeStatement extends SharedObject {
    prepared!: StatementSync
    #rows: unknown[] = []

    /** Gives the first row; `getAllAsync` the others. */
    async runAsync(database: NativeDatabase, params: Record<number, SQLInputValue>) {
      database.file // ends here when the phone is off
      this.#rows = this.prepared.all(...Object.values(params))
      return { lastInsertRowId: 0, changes: 0, firstRowValues: this.#rows.shift() ?? [] }
    }

    async getAllAsync(): Promise<unknown[]> {
      return this.#rows.splice(0)
    }

    async getColumnNamesAsync(): Promise<string[]> {
      return this.prepared.columns().map(({ name }) => name)
    }

    async resetAsync(): Promise<void> {}

    async finalizeAsync(): Promise<void> {}
  }

  return {
    defaultDatabaseDirectory,
    NativeDatabase,
    NativeStatement,
    async ensureDatabasePathExistsAsync() {},
  }
}

// Puts the service's records and files back to an earlier state, as an operator does after a broken
// disk. Members and sessions stay: a phone that had to sign in first would notice the loss too late.

import { DatabaseSync } from 'node:sqlite'

type Row = Record<string, string | number | Uint8Array>

const TABLES = {
  rows: ['position', 'kind', 'id', 'json'],
  files: ['kind', 'id', 'type', 'bytes'],
} as const

const PART: Record<keyof typeof TABLES, string> = {
  rows: "kind IN ('brigade', 'record', 'reading', 'voiceNote')",
  files: 'true',
}

export class Backup {
  readonly #path: string
  readonly #rows = new Map<keyof typeof TABLES, Row[]>()

  constructor(databasePath: string) {
    this.#path = databasePath
    this.#open((database) => {
      for (const [table, columns] of entries()) {
        const sql = `SELECT ${columns.join()} FROM ${table} WHERE ${PART[table]}`
        this.#rows.set(table, database.prepare(sql).all() as Row[])
      }
    })
  }

  /** Whether it holds so many brigades: one made since would be lost with all that is in it. */
  hasBrigades(count: number): boolean {
    return this.#rows.get('rows')?.filter(({ kind }) => kind === 'brigade').length === count
  }

  restore(): void {
    this.#open((database) => {
      database.exec('BEGIN IMMEDIATE')
      for (const [table, columns] of entries()) {
        database.exec(`DELETE FROM ${table} WHERE ${PART[table]}`)
        const places = columns.map(() => '?').join()
        const insert = database.prepare(
          `INSERT OR REPLACE INTO ${table} (${columns.join()}) VALUES (${places})`,
        )
        for (const row of this.#rows.get(table) ?? []) {
          insert.run(...columns.map((column) => row[column]!))
        }
      }
      database.exec('COMMIT')
    })
  }

  #open(work: (database: DatabaseSync) => void): void {
    const database = new DatabaseSync(this.#path)
    work(database)
    database.close()
  }
}

function entries() {
  return Object.entries(TABLES) as [keyof typeof TABLES, readonly string[]][]
}

// All data of the service in one SQLite file: every row is a JSON record with a kind and an id,
// apart from the bytes of photos and recordings. What a request writes is stored together or not
// at all, and before its answer goes out, so a kill at any moment loses nothing that was answered.

import { join } from 'node:path'
import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite'
import type { Rows, StoredRecord } from './model.ts'

export type Kind = keyof Rows

/** Fields by which rows are found. Rows come in the order in which they were first stored. */
const QUERIES = {
  userId: 'SELECT json FROM rows WHERE kind = ? AND userId = ? ORDER BY position',
  brigadeId: 'SELECT json FROM rows WHERE kind = ? AND brigadeId = ? ORDER BY position',
  projectId: 'SELECT json FROM rows WHERE kind = ? AND projectId = ? ORDER BY position',
}

const TABLES = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL; -- a power cut may take the last moments, a killed process nothing
  CREATE TABLE IF NOT EXISTS rows (
    position INTEGER PRIMARY KEY,
    kind TEXT NOT NULL,
    id TEXT NOT NULL,
    json TEXT NOT NULL,
    userId TEXT AS (json ->> 'userId'),
    brigadeId TEXT AS (json ->> 'brigadeId'),
    projectId TEXT AS (json ->> 'projectId'),
    revision INTEGER AS (json ->> 'revision'),
    UNIQUE (kind, id)
  );
  CREATE INDEX IF NOT EXISTS rows_by_user ON rows (kind, userId);
  CREATE INDEX IF NOT EXISTS rows_by_brigade ON rows (kind, brigadeId, revision);
  CREATE INDEX IF NOT EXISTS rows_by_project ON rows (kind, projectId);
  CREATE TABLE IF NOT EXISTS files (
    kind TEXT NOT NULL,
    id TEXT NOT NULL,
    type TEXT NOT NULL,
    bytes BLOB NOT NULL,
    PRIMARY KEY (kind, id)
  );
`

type FileKind = 'photo' | 'recording'

export interface StoredFile {
  type: string
  bytes: Uint8Array
}

export class Store {
  readonly #db: DatabaseSync
  readonly #statements = new Map<string, StatementSync>()

  constructor(folder: string) {
    this.#db = new DatabaseSync(join(folder, 'service.db'), { timeout: 2000 })
    this.#db.exec(TABLES)
  }

  get<K extends Kind>(kind: K, id: string): Rows[K] | undefined {
    const row = this.#prepare('SELECT json FROM rows WHERE kind = ? AND id = ?').get(kind, id)
    return row && read<Rows[K]>(row)
  }

  put<K extends Kind>(kind: K, row: Rows[K]): void {
    this.#run(
      `INSERT INTO rows (kind, id, json) VALUES (?, ?, ?)
       ON CONFLICT (kind, id) DO UPDATE SET json = excluded.json`,
      kind,
      row.id,
      JSON.stringify(row),
    )
  }

  remove(kind: Kind, id: string): void {
    this.#run('DELETE FROM rows WHERE kind = ? AND id = ?', kind, id)
  }

  all<K extends Kind>(kind: K): Rows[K][] {
    const rows = this.#prepare('SELECT json FROM rows WHERE kind = ? ORDER BY position').all(kind)
    return rows.map((row) => read<Rows[K]>(row))
  }

  find<K extends Kind>(kind: K, field: keyof typeof QUERIES, value: string): Rows[K][] {
    const rows = this.#prepare(QUERIES[field]).all(kind, value)
    return rows.map((row) => read<Rows[K]>(row))
  }

  /** Synced records stored after a revision, the oldest revision first; read one by one. */
  *recordsAfter(brigadeId: string, revision: number): Generator<StoredRecord> {
    const rows = this.#prepare(
      `SELECT json FROM rows WHERE kind = 'record' AND brigadeId = ? AND revision > ?
       ORDER BY revision`,
    ).iterate(brigadeId, revision)
    for (const row of rows) yield read<StoredRecord>(row)
  }

  file(kind: FileKind, id: string): StoredFile | undefined {
    const row = this.#prepare('SELECT type, bytes FROM files WHERE kind = ? AND id = ?').get(
      kind,
      id,
    )
    return row && { type: String(row.type), bytes: row.bytes as Uint8Array }
  }

  putFile(kind: FileKind, id: string, { type, bytes }: StoredFile): void {
    this.#run('INSERT OR REPLACE INTO files VALUES (?, ?, ?, ?)', kind, id, type, bytes)
  }

  /** Runs the work as one transaction; when it throws, nothing of it stays. */
  atOnce<T>(work: () => T): T {
    this.#db.exec('BEGIN IMMEDIATE')
    try {
      const result = work()
      this.#db.exec('COMMIT')
      return result
    } catch (error) {
      if (this.#db.isTransaction) this.#db.exec('ROLLBACK')
      throw error
    }
  }

  clear(): void {
    this.#db.exec('DELETE FROM rows; DELETE FROM files')
  }

  close(): void {
    this.#db.close()
  }

  #run(sql: string, ...values: SQLInputValue[]): void {
    this.#prepare(sql).run(...values)
  }

  #prepare(sql: string): StatementSync {
    const statement = this.#statements.get(sql) ?? this.#db.prepare(sql)
    this.#statements.set(sql, statement)
    return statement
  }
}

function read<T>(row: Record<string, unknown>): T {
  return JSON.parse(String(row.json))
}

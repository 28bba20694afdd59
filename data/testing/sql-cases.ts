// What every SQL database must do. Each case works in files of its own and removes them.

import type { SqlDatabase, SqlDatabases } from '../ports.ts'
import { expectFailure, expectSame, type PortCase } from './cases.ts'

const INSERT = 'INSERT INTO notes (id, text) VALUES (?, ?)'

function withNotes(
  name: string,
  test: (notes: SqlDatabase, file: string, databases: SqlDatabases) => Promise<void>,
): PortCase<SqlDatabases> {
  return {
    name,
    async run(databases) {
      const file = `case-${name.replace(/\W+/g, '-')}.db`
      await databases.remove(file)
      const notes = await databases.open(file)
      await notes.exec(
        'CREATE TABLE notes (id TEXT PRIMARY KEY NOT NULL, text TEXT); CREATE TABLE other (n INTEGER);',
      )
      try {
        await test(notes, file, databases)
      } finally {
        await databases.remove(file)
      }
    },
  }
}

const allNotes = (database: SqlDatabase) => database.all('SELECT id, text FROM notes ORDER BY id')

export const sqlCases: PortCase<SqlDatabases>[] = [
  withNotes('keeps its journal as a write-ahead log', async (notes) => {
    const [row] = await notes.all('PRAGMA journal_mode')
    expectSame(row, { journal_mode: 'wal' })
  }),
  withNotes('gives rows by column with texts as they were written', async (notes) => {
    const text = 'Стена «1»\n\u0000 😀'
    await notes.transaction([
      {
        sql: INSERT,
        rows: [
          ['a', text],
          ['b', null],
        ],
      },
    ])
    expectSame(await allNotes(notes), [
      { id: 'a', text },
      { id: 'b', text: null },
    ])
    expectSame(await notes.all('SELECT id FROM notes WHERE text IS ?', [null]), [{ id: 'b' }])
  }),
  withNotes('writes all of a transaction or nothing', async (notes) => {
    await notes.transaction([{ sql: INSERT, rows: [['a', 'old']] }])
    await expectFailure(
      notes.transaction([
        { sql: 'UPDATE notes SET text = ?', rows: [['new']] },
        {
          sql: INSERT,
          rows: [
            ['b', 'new'],
            ['a', 'taken'],
          ],
        },
      ]),
    )
    expectSame(await allNotes(notes), [{ id: 'a', text: 'old' }])
    await notes.transaction([{ sql: INSERT, rows: [['c', 'after a failure']] }])
    expectSame((await allNotes(notes)).length, 2)
  }),
  withNotes('runs calls in their order without waiting between them', async (notes) => {
    const writes = ['1', '2', '3'].map((text) =>
      notes.transaction([
        { sql: 'INSERT OR REPLACE INTO notes (id, text) VALUES (?, ?)', rows: [['a', text]] },
      ]),
    )
    const read = allNotes(notes)
    await Promise.all(writes)
    expectSame(await read, [{ id: 'a', text: '3' }])
  }),
  withNotes('keeps what was written after closing', async (notes, file, databases) => {
    await notes.transaction([{ sql: INSERT, rows: [['a', 'kept']] }])
    await notes.close()
    await expectFailure(allNotes(notes))

    const reopened = await databases.open(file)
    expectSame(await allNotes(reopened), [{ id: 'a', text: 'kept' }])
  }),
  withNotes('removes an open file with all in it', async (notes, file, databases) => {
    await notes.transaction([{ sql: INSERT, rows: [['a', 'gone']] }])
    await databases.remove(file)

    const fresh = await databases.open(file)
    expectSame(await fresh.all("SELECT name FROM sqlite_master WHERE type = 'table'"), [])
    await fresh.close()
  }),
  withNotes('writes a page of five hundred large rows at once', async (notes) => {
    const text = 'ж'.repeat(2000)
    const rows = Array.from({ length: 500 }, (_, i) => [`id-${i}`, text])
    await notes.transaction([{ sql: INSERT, rows }])
    expectSame(await notes.all('SELECT count(*) AS n, sum(length(text)) AS size FROM notes'), [
      { n: 500, size: 1_000_000 },
    ])
  }),
]

// Puts the service's records and files back to an earlier state, as an operator does after a broken
// disk. Members and sessions stay: a phone that had to sign in first would notice the loss too late.

import { DatabaseSync } from 'node:sqlite'
import { compareTimestamps } from '../../db/records.ts'
import type { Fleet } from './fleet.ts'
import type { Phone } from './phone.ts'
import { bringTogether } from './together.ts'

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

/**
 * Every phone is in step with the service at that moment, so that each notices the loss before others
 * have filled the gap: a phone knows it only by a lower revision than it has seen.
 */
export async function restoreBackup(fleet: Fleet): Promise<void> {
  const { phones, time, backup, service, brigadeId } = fleet
  if (!backup) return
  await bringTogether(fleet)
  const reached = service.context.store.get('brigade', brigadeId)?.lastRevision
  const isInStep = (phone: Phone) =>
    phone.desks().some((desk) => desk.brigadeId === brigadeId && desk.db.lastRevision() === reached)
  if (!phones.every(isInStep)) return
  noteLost(fleet)
  fleet.isRestored = true
  for (const { line } of phones) {
    line.holdPushesUntil = time.now() + 5000
    line.served.length = 0 // what was taken before is lost: taking it again would change something
  }
  backup.restore()
  for (const phone of phones) phone.app?.layer.sync.syncNow()
  await time.pass(60_000)
}

function noteLost({ phones, service, lostWithDisk }: Fleet): void {
  const databases = phones.flatMap((phone) => phone.desks().map(({ db }) => db))
  for (const { id, change } of service.context.store.all('record')) {
    const isHeld = databases.some((db) => {
      const own = db.get(id)
      return own && compareTimestamps(own.updatedAt, change.updatedAt) >= 0
    })
    if (!isHeld) lostWithDisk.set(id, change.updatedAt)
  }
}

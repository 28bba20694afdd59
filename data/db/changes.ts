// A set of changed rows: what one edit or one pulled page writes, whole or not at all.
// A row is named by its key; null deletes it. Later rows of one key stand in place of earlier ones,
// so any number of changes can be written as one.
// Rows that could not be read are moved out of the way before anything else is written.

import type { Queries } from './queries.ts'
import type { LocalRecord, OutboxEntry } from './records.ts'

export interface Changes {
  records: Map<string, LocalRecord | null>
  outbox: Map<string, OutboxEntry | null>
  meta: Map<string, string | null>
  damaged: DamagedRow[]
}

/** A row that could not be read. */
export interface DamagedRow {
  source: 'records' | 'outbox'
  id: string
}

export function noChanges(): Changes {
  return { records: new Map(), outbox: new Map(), meta: new Map(), damaged: [] }
}

export function isEmpty({ records, outbox, meta, damaged }: Changes): boolean {
  return records.size + outbox.size + meta.size + damaged.length === 0
}

/** Lays later changes over earlier ones, in place. */
export function addChanges(earlier: Changes, later: Changes): void {
  for (const [id, record] of later.records) earlier.records.set(id, record)
  for (const [id, entry] of later.outbox) earlier.outbox.set(id, entry)
  for (const [key, text] of later.meta) earlier.meta.set(key, text)
  earlier.damaged.push(...later.damaged)
}

/** The record as it will be once the changes are written. */
export function recordAfter(
  db: Queries,
  { records }: Changes,
  id: string,
): LocalRecord | undefined {
  return (records.has(id) ? records.get(id) : db.get(id)) ?? undefined
}

/** The waiting change as it will be once the changes are written. */
export function entryAfter(db: Queries, { outbox }: Changes, id: string): OutboxEntry | undefined {
  return (outbox.has(id) ? outbox.get(id) : db.outboxEntry(id)) ?? undefined
}

// The waiting change of a record: as it is made, refused, and sent again.

import { CHANGE_REFUSED } from '../errors.ts'
import type { LocalRecord, OutboxEntry } from './records.ts'

/** Asks to send the record as it is now. */
export function waitingEntry({ id, entity, updatedAt }: LocalRecord): OutboxEntry {
  return { id, entity, updatedAt, state: 'pending', attempts: 0 }
}

export function refusedEntry(entry: OutboxEntry, error = CHANGE_REFUSED): OutboxEntry {
  return { ...entry, state: 'error', attempts: entry.attempts + 1, error }
}

/** Sends a refused change again. */
export function pendingAgain({ error: _, ...entry }: OutboxEntry): OutboxEntry {
  return { ...entry, state: 'pending' }
}

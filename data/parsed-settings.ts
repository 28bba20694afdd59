// Settings of a brigade's database that hold JSON: the service's views kept for offline use, local
// queues, voice notes. Each stored text is parsed and checked once, however often screens ask, so the
// same text gives the same object. Nobody may change that object in place.

import * as v from 'valibot'
import { isoTime } from './clock.ts'
import type { LocalDb } from './db/local-db.ts'

/** Gives the value in its own type, or null when it is not one. */
export type Check<Value> = (value: unknown) => Value | null

/** The check that a schema makes. */
export function bySchema<Value>(schema: v.GenericSchema<unknown, Value>): Check<Value> {
  return (value) => {
    const checked = v.safeParse(schema, value)
    return checked.success ? checked.output : null
  }
}

interface Parsed {
  text: string
  check: Check<unknown>
  value: unknown
}

const parsedByDb = new WeakMap<LocalDb, Map<string, Parsed>>()

/** The setting's value; null when it is absent, not JSON, or refused by the check. */
export function readParsed<Value>(db: LocalDb, key: string, check: Check<Value>): Value | null {
  const settings = parsedByDb.get(db) ?? new Map<string, Parsed>()
  parsedByDb.set(db, settings)

  const text = db.getMeta(key)
  if (!text) {
    settings.delete(key)
    return null
  }
  const known = settings.get(key)
  if (known?.text === text && known.check === check) return known.value as Value | null

  const value = parse(text, check)
  settings.set(key, { text, check, value })
  return value
}

/** Stores a value as JSON, or deletes it for null; writes only what changes. True when it wrote. */
export function writeParsed(
  db: LocalDb,
  key: string,
  value: unknown,
  options: { local?: boolean } = {},
): boolean {
  const text = value === null ? null : JSON.stringify(value)
  if (text === (db.getMeta(key) ?? null)) return false
  db.setMeta(key, text, options)
  return true
}

/**
 * Keeps an answer of the service with the time when its content first came. True when it wrote: an
 * answer that says nothing new wakes no screen.
 */
export function keepAnswer<Answer extends object>(
  db: LocalDb,
  key: string,
  check: Check<Answer & { fetchedAt: string }>,
  answer: Answer,
): boolean {
  const { fetchedAt = '', ...known } = readParsed(db, key, check) ?? {}
  if (fetchedAt && JSON.stringify(known) === JSON.stringify(answer)) return false
  return writeParsed(db, key, { ...answer, fetchedAt: isoTime(db.clock) })
}

function parse<Value>(text: string, check: Check<Value>): Value | null {
  try {
    return check(JSON.parse(text))
  } catch {
    return null
  }
}

// The service's last answer about a project's works, a month's earnings or a project's purchases,
// kept as a setting of the brigade's database so that it shows without a network.

import type { LocalDb } from '@crew/data/db/local-db'
import { type Check, readParsed, writeParsed } from '@crew/data/parsed-settings'

/** An answer that says nothing new renews the stored time at most this often. */
const RENEW_MS = 60_000

interface CachedView {
  /** When the phone received it. */
  fetchedAt: string
  /** When the service made it. */
  updatedAt?: string
}

/** Stores a view, unless the stored one is less than a minute old and says the same. */
export function storeView<View extends CachedView>(
  db: LocalDb,
  key: string,
  check: Check<View>,
  view: View,
): void {
  const stored = readParsed(db, key, check)
  const ageMs = stored ? Date.parse(view.fetchedAt) - Date.parse(stored.fetchedAt) : Number.NaN
  if (stored && ageMs < RENEW_MS && contentOf(stored) === contentOf(view)) return

  writeParsed(db, key, view)
}

function contentOf({ fetchedAt: _, updatedAt: __, ...content }: CachedView): string {
  return JSON.stringify(content)
}

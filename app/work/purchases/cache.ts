// A project's purchase list as the phone keeps it for use without a network.

import { isoTime } from '@crew/data/clock'
import type { LocalDb } from '@crew/data/db/local-db'
import { readParsed } from '@crew/data/parsed-settings'
import { type PurchasesResponse, PurchasesView } from '@crew/domain/records/purchases'
import { object, optional, safeParse, string } from 'valibot'
import { storeView } from '../cached-view'

interface PurchasesCache {
  purchases: PurchasesView
  updatedAt: string
  fetchedAt: string
}

const StoredPurchases = object({
  purchases: PurchasesView,
  updatedAt: optional(string()),
  fetchedAt: string(),
})

export function purchasesKey(projectId: string): string {
  return `purchases:${projectId}`
}

export function readPurchases(db: LocalDb, projectId: string): PurchasesCache | null {
  return readParsed(db, purchasesKey(projectId), checkCache)
}

function checkCache(value: unknown): PurchasesCache | null {
  const { success, output } = safeParse(StoredPurchases, value)
  return success ? { ...output, updatedAt: output.updatedAt ?? output.fetchedAt } : null
}

export function writePurchases(
  db: LocalDb,
  projectId: string,
  { purchases, updatedAt }: PurchasesResponse,
): void {
  const view = { purchases, updatedAt, fetchedAt: isoTime(db.clock) }
  storeView(db, purchasesKey(projectId), checkCache, view)
}

// A project's purchase list as the phone keeps it for use without a network, and the marks on their
// way to the service. Marks of a project go one after another, in the order of the taps. Each answer
// brings the whole list, so an answer that was asked for before a mark was settled may lack the mark:
// it is never stored.

import { isoTime } from '@crew/data/clock'
import type { LocalDb } from '@crew/data/db/local-db'
import { readParsed } from '@crew/data/parsed-settings'
import { type PurchaseMarkBody, type PurchasesResponse, PurchasesView } from '@crew/domain'
import { object, optional, safeParse, string } from 'valibot'
import { storeView } from '../cached-view'

export interface PurchasesCache {
  purchases: PurchasesView
  updatedAt: string
  fetchedAt: string
}

const StoredPurchases = object({
  purchases: PurchasesView,
  updatedAt: optional(string()),
  fetchedAt: string(),
})

export interface PurchasesSource {
  purchases: (projectId: string) => Promise<PurchasesResponse>
}

export interface MarksTarget {
  markPurchase: (projectId: string, body: PurchaseMarkBody) => Promise<PurchasesResponse>
}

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

/** Fetches the list; again when a mark was settled meanwhile. */
export async function refreshPurchases(
  db: LocalDb,
  source: PurchasesSource,
  projectId: string,
): Promise<void> {
  const marks = marksOf(db, projectId)
  for (;;) {
    const { settled } = marks
    const answer = await source.purchases(projectId)
    if (marks.settled === settled) return writePurchases(db, projectId, answer)
    await marks.last
  }
}

/** Sends a mark after those tapped before it, whether they succeeded or not. */
export function sendMark(
  db: LocalDb,
  target: MarksTarget,
  projectId: string,
  body: PurchaseMarkBody,
): Promise<void> {
  const marks = marksOf(db, projectId)
  const sent = marks.last.then(async () => {
    try {
      writePurchases(db, projectId, await target.markPurchase(projectId, body))
    } finally {
      marks.settled += 1
    }
  })
  marks.last = sent.catch(() => {})
  return sent
}

interface Marks {
  /** How many the service has answered, or failed to. */
  settled: number
  /** Ends with the latest mark. */
  last: Promise<void>
}

const marksByDb = new WeakMap<LocalDb, Map<string, Marks>>()

function marksOf(db: LocalDb, projectId: string): Marks {
  const projects = marksByDb.get(db) ?? new Map<string, Marks>()
  marksByDb.set(db, projects)
  const marks = projects.get(projectId) ?? { settled: 0, last: Promise.resolve() }
  projects.set(projectId, marks)
  return marks
}

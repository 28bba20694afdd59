// Brings a project's purchase list from the service, and the marks of this phone to it. Marks go one
// after another, in the order of the taps. Each answer brings the whole list, so one that was asked
// for before a mark was settled may lack the mark: it is never stored. Marks that were under way when
// the app was closed are kept, and go with the next refresh.

import type { LocalDb } from '@crew/data/db/local-db'
import { NetworkError } from '@crew/data/errors'
import { bySchema, readParsed, writeParsed } from '@crew/data/parsed-settings'
import { PurchaseMarkBody, type PurchasesResponse } from '@crew/domain/records/purchases'
import { array, type InferOutput, object, string } from 'valibot'
import { readPurchases, writePurchases } from './cache'
import { keepFailure } from './failures'
import { findRow } from './marks'

export interface PurchasesSource {
  purchases: (projectId: string) => Promise<PurchasesResponse>
}

export interface MarksTarget {
  markPurchase: (projectId: string, body: PurchaseMarkBody) => Promise<PurchasesResponse>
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

/**
 * Sends a mark after those tapped before it, whether they succeeded or not. Its own failure is kept, to
 * be told.
 */
export async function sendMark(
  db: LocalDb,
  target: MarksTarget,
  projectId: string,
  body: PurchaseMarkBody,
): Promise<void> {
  const marks = marksOf(db, projectId)
  const at = db.stamp()
  writeParsed(db, tapsKey(projectId), [...readTaps(db, projectId), { ...body, at }])
  try {
    await sendInTurn(marks, db, target, projectId, body)
  } catch (error) {
    keepFailure(db, projectId, body, error)
  }
  forgetTap(db, projectId, at)
}

/** After a refresh: sends what the last run of the app could not, unless the row was marked since. */
export async function sendLeftMarks(
  db: LocalDb,
  target: MarksTarget,
  projectId: string,
): Promise<void> {
  const marks = marksOf(db, projectId)
  for (const tap of marks.left.splice(0)) {
    const { at, ...body } = tap
    const row = findRow(readPurchases(db, projectId)?.purchases, body)
    if (row && !(row.mark && row.mark.at > at)) {
      try {
        await sendInTurn(marks, db, target, projectId, body)
      } catch (error) {
        if (error instanceof NetworkError) {
          marks.left.push(tap)
          continue
        }
        keepFailure(db, projectId, body, error)
      }
    }
    forgetTap(db, projectId, at)
  }
}

function sendInTurn(
  marks: Marks,
  db: LocalDb,
  target: MarksTarget,
  projectId: string,
  body: PurchaseMarkBody,
): Promise<void> {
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

// --- Marks under way: in memory while the app runs, and on the phone in case it is closed ---

interface Marks {
  /** How many the service has answered, or failed to. */
  settled: number
  /** Ends with the latest mark. */
  last: Promise<void>
  /** Of the last run. */
  left: Tap[]
}

const marksByDb = new WeakMap<LocalDb, Map<string, Marks>>()

function marksOf(db: LocalDb, projectId: string): Marks {
  const projects = marksByDb.get(db) ?? new Map<string, Marks>()
  marksByDb.set(db, projects)
  const known = projects.get(projectId)
  const marks = known ?? { settled: 0, last: Promise.resolve(), left: [...readTaps(db, projectId)] }
  projects.set(projectId, marks)
  return marks
}

const Taps = array(object({ ...PurchaseMarkBody.entries, at: string() }))
type Tap = InferOutput<typeof Taps>[number]
const checkTaps = bySchema(Taps)

export function tapsKey(projectId: string): string {
  return `purchaseMarks:${projectId}`
}

function readTaps(db: LocalDb, projectId: string): readonly Tap[] {
  return readParsed(db, tapsKey(projectId), checkTaps) ?? []
}

function forgetTap(db: LocalDb, projectId: string, at: string): void {
  const others = readTaps(db, projectId).filter((tap) => tap.at !== at)
  writeParsed(db, tapsKey(projectId), others.length > 0 ? others : null)
}

// Who is shown their earnings, and the months that the phone keeps of them for use without a network.
// A brigade that hides earnings leaves no month of them on the phone.

import { isoTime } from '@crew/data/clock'
import type { LocalDb } from '@crew/data/db/local-db'
import { ApiRequestError } from '@crew/data/errors'
import { bySchema, readParsed } from '@crew/data/parsed-settings'
import { monthRange } from '@crew/domain/contract/months'
import type { MyBrigade } from '@crew/domain/records/account'
import { type MemberEarningsResponse, MemberEarningsView } from '@crew/domain/records/payroll'
import { type InferOutput, object, string } from 'valibot'
import { storeView } from '../cached-view'

const KEY = 'earnings:'

const EarningsCache = object({ earnings: MemberEarningsView, fetchedAt: string() })
type EarningsCache = InferOutput<typeof EarningsCache>
const checkCache = bySchema(EarningsCache)

export interface EarningsSource {
  earnings: (range: { from: string; to: string }) => Promise<MemberEarningsResponse>
}

/** Only masters, and only while their brigade wants it. */
export function earningsShown(brigade: MyBrigade | null): boolean {
  return brigade?.role === 'master' && brigade.showMemberEarnings === true
}

export function earningsKey(month: string): string {
  return KEY + month
}

export function readEarnings(db: LocalDb, month: string): EarningsCache | null {
  return readParsed(db, earningsKey(month), checkCache)
}

export function writeEarnings(
  db: LocalDb,
  month: string,
  { earnings }: MemberEarningsResponse,
): void {
  const view = { earnings, fetchedAt: isoTime(db.clock) }
  storeView(db, earningsKey(month), checkCache, view)
}

export function clearEarnings(db: LocalDb): void {
  for (const [key] of db.metaEntries(KEY)) db.setMeta(key, null)
}

/** Fetches a month. "hidden": the brigade has stopped showing earnings since the phone last heard. */
export async function refreshEarnings(
  db: LocalDb,
  source: EarningsSource,
  month: string,
): Promise<'hidden' | undefined> {
  try {
    writeEarnings(db, month, await source.earnings(monthRange(month)))
    return undefined
  } catch (error) {
    if (!(error instanceof ApiRequestError && error.code === 'earnings_hidden')) throw error
    clearEarnings(db)
    return 'hidden'
  }
}

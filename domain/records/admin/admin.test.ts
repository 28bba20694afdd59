/*
 * Builds sample answers and checks which variants the admin schemas accept. The AI records start
 * from zero-filled months derived from the schemas themselves, and the cases then spread them into
 * larger answers. Other variants change one part of a valid answer, so that a refusal points at
 * that part.
 */
import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { AdminBrigadeDetailResponse } from './accounts.ts'
import {
  AdminAiCostsResponse,
  AdminAiSpend,
  AdminDesignReviews,
  AdminPhotoReviews,
} from './ai-costs.ts'
import { AdminSystemResponse } from './service.ts'
import { AdminReportsResponse } from './statistics.ts'

const AT = '2026-03-01T10:00:00+06:00'
const ID = '0190a0b0-0000-7000-8000-000000000001'

/** The record with 0 for each of its numbers and no entries in its lists. */
function emptyMonth(record: { entries: Record<string, { type: string }> }) {
  // Every valibot schema carries its kind in type, and a pipe keeps that of its first schema, so a
  // list gets [] and anything else gets 0. For AdminDesignReviews, models becomes [] and images
  // becomes 0. A new count needs no change here, but a new text field would get 0 and fail the
  // cases below.
  const fields = Object.entries(record.entries).map(([name, { type }]) => [
    name,
    type === 'array' ? [] : 0,
  ])
  // The month has to come after the spread: it is a string in the schema, so the loop has given it
  // 0, which this value replaces.
  return { ...Object.fromEntries(fields), month: '2026-03' }
}

const spend = emptyMonth(AdminAiSpend)
const photoReviews = emptyMonth(AdminPhotoReviews)
const designReviews = emptyMonth(AdminDesignReviews)

describe('admin records', () => {
  it('take daily reports with and without what helped to fill them in', () => {
    const reports = {
      generatedAt: AT,
      daily: [{ date: '2026-03-01', reports: 1 }],
      totals: { reports: 1, submitted: 1, confirmed: 0, returned: 0 },
      duration: { samples: 0, medianSec: null, p90Sec: null },
      workDays: { days: 1, withReport: 1 },
      reviews: { confirmed: 0, viaTelegram: 0, avgConfirmSec: null },
      brigades: [],
    }
    const used = { reports: 1, medianSec: 42.5 }
    // The merge is shallow: a changed key replaces the whole value of that key in reports.
    const taken = (change: object) => v.is(AdminReportsResponse, { ...reports, ...change })

    expect(taken({})).toBe(true)
    expect(taken({ assist: { repeat: used, voice: used, none: used } })).toBe(true)
    // Left out is fine, null is not: assist is optional but not nullable.
    expect(taken({ assist: null })).toBe(false)
    expect(taken({ generatedAt: '2026-03-01T10:00:00Z' })).toBe(true)
    // A timestamp without Z or an offset names no definite moment, and is refused.
    expect(taken({ generatedAt: '2026-03-01T10:00:00' })).toBe(false)
    expect(taken({ daily: [{ date: '01.03.2026', reports: 1 }] })).toBe(false)
    expect(taken({ daily: [{ date: '2026-03-01', reports: 1.5 }] })).toBe(false)
  })

  it('take the state of a service that cannot tell its disk', () => {
    const off = { enabled: false, provider: null, model: null }
    const system = {
      version: '1',
      env: 'test',
      startedAt: AT,
      db: { ok: true, sizeBytes: null },
      disk: null,
      filesBytes: null,
      services: { photoAi: off, priceAi: off, stt: off, telegramBot: off, pdf: off, alerts: off },
      queues: { photoAiPending: 0, photoAiFailed24h: 0, voicePending: 0, voiceFailed24h: 0 },
    }
    expect(v.is(AdminSystemResponse, system)).toBe(true)
    // The opposite of assist above: disk is nullable but not optional, so a service that can't
    // tell must say null outright.
    expect(v.is(AdminSystemResponse, { ...system, disk: undefined })).toBe(false)
  })

  it('take the costs of AI before its price is known', () => {
    // Rows of top are built from the usage fields alone, without the month that the total carries,
    // so it is taken off here.
    const { month: _, ...use } = spend
    const costs = {
      generatedAt: AT,
      tariff: null,
      total: spend,
      top: [{ id: ID, name: 'Бригада', region: 'KZ', ...use }],
      photoReviews,
      designReviews,
    }
    // Comparing the issues, and not just a boolean, makes a failing run print which field was
    // refused.
    expect(v.safeParse(AdminAiCostsResponse, costs).issues).toBeUndefined()
    expect(v.is(AdminAiCostsResponse, { ...costs, total: { ...spend, month: '2026' } })).toBe(false)
  })

  it('show the last 20 corrections and dismissals of a brigade', () => {
    // Takes the length of each list separately, so that each cap is tested alone: 20 and 20 pass
    // together, then 21 of one kind fails while the other list is empty.
    const detail = (edits: number, dismissed: number) => ({
      brigade: {
        ...{ id: ID, name: 'Бригада', region: 'KZ', createdAt: AT, foreman: null },
        ...{ members: 1, projects: 0, photos: 0, voiceNotes: 0 },
        ...{ estimates: 0, estimatesSent: 0, approvals: 0, lastActivityAt: null },
      },
      currency: 'KZT',
      foremen: [{ userId: ID, name: null, phone: '+77010000000', telegram: false, first: true }],
      aiSpend: spend,
      photoReviews: {
        ...photoReviews,
        recentEdits: Array(edits).fill({ field: 'unit', ai: 'м', final: 'м²', createdAt: AT }),
      },
      designReviews: {
        ...designReviews,
        recentDismissed: Array(dismissed).fill({ field: 'floor', after: 'Ламинат', at: AT }),
      },
    })
    expect(v.safeParse(AdminBrigadeDetailResponse, detail(20, 20)).issues).toBeUndefined()
    expect(v.is(AdminBrigadeDetailResponse, detail(21, 0))).toBe(false)
    expect(v.is(AdminBrigadeDetailResponse, detail(0, 21))).toBe(false)
  })
})

// How much the service is used, and how crews report their days. Times on a form are seconds.

import * as v from 'valibot'
import { EntityId, Int, Timestamp } from '../fields.ts'
import { Region } from '../money.ts'

/** YYYY-MM-DD */
const DateText = v.pipe(v.string(), v.regex(/^\d{4}-\d{2}-\d{2}$/))

export const AdminStatsResponse = v.object({
  generatedAt: Timestamp,
  totals: v.object({
    users: Int,
    brigades: Int,
    projects: Int,
    rooms: Int,
    photos: Int,
    voiceNotes: Int,
    estimates: Int,
    estimatesSent: Int,
    approvals: Int,
    comments: Int,
  }),
  /** Users who were active in the last day, week and month. */
  active: v.object({ day: Int, week: Int, month: Int }),
  newUsers: v.object({ week: Int, month: Int }),
  daily: v.array(
    v.object({
      date: DateText,
      newUsers: Int,
      activeUsers: Int,
      photos: Int,
      estimatesSent: Int,
      approvals: Int,
      errors: Int,
    }),
  ),
  errors: v.object({ last24h: Int, openGroups: Int }),
})
export type AdminStatsResponse = v.InferOutput<typeof AdminStatsResponse>

const Seconds = v.nullable(v.number())
const WorkDays = v.object({ days: Int, withReport: Int })
const Reviews = v.object({ confirmed: Int, viaTelegram: Int, avgConfirmSec: Seconds })
const Assisted = v.object({ reports: Int, medianSec: Seconds })

export const AdminReportsResponse = v.object({
  generatedAt: Timestamp,
  daily: v.array(v.object({ date: DateText, reports: Int })),
  totals: v.object({ reports: Int, submitted: Int, confirmed: Int, returned: Int }),
  /** How long a report took to fill in. */
  duration: v.object({ samples: Int, medianSec: Seconds, p90Sec: Seconds }),
  workDays: WorkDays,
  reviews: Reviews,
  /** By what helped to fill the report in: an earlier report, dictation, or nothing. */
  assist: v.optional(v.object({ repeat: Assisted, voice: Assisted, none: Assisted })),
  brigades: v.array(
    v.object({
      id: EntityId,
      name: v.string(),
      region: Region,
      masters: Int,
      reports: Int,
      submitted: Int,
      workDays: WorkDays,
      reviews: Reviews,
    }),
  ),
})
export type AdminReportsResponse = v.InferOutput<typeof AdminReportsResponse>

// What the parts of a daily report count for, how they are called, and which dates it may have.
// A report's date is a calendar date where the crew works; only its upper limit is taken in UTC,
// with a day to spare, so that phone and service agree.

import {
  REPORT_FUTURE_DAYS,
  type ReportDay,
  type ReportReview,
  type ReportStatus,
  type WorkReportData,
} from '../../records/reports.ts'
import { monthOf } from '../months.ts'
import { DAY_MS } from '../work-days.ts'

/** A report with its state, as the phone's store and the service's answers both give it. */
export interface ReviewedReport {
  id: string
  deleted: boolean
  review: Pick<ReportReview, 'status'>
  data: WorkReportData
}

/** Man-days. */
export const REPORT_DAY_VALUE: Record<ReportDay, number> = { full: 1, half: 0.5 }

export const REPORT_DAY_LABELS: Record<ReportDay, string> = {
  full: 'полный день',
  half: 'полдня',
}

export const REPORT_STATUS_LABELS: Record<ReportStatus, string> = {
  submitted: 'на проверке',
  confirmed: 'подтверждён',
  returned: 'возвращён',
}

/** The calendar date of a moment where the user is. */
export function reportDateOf(date: Date = new Date()): string {
  return `${monthOf(date)}-${String(date.getDate()).padStart(2, '0')}`
}

export function reportDateTooLate(date: string, now: Date = new Date()): boolean {
  const last = new Date(now.getTime() + REPORT_FUTURE_DAYS * DAY_MS)
  return date > last.toISOString().slice(0, 10)
}

export function formatReportDay(day: ReportDay): string {
  return REPORT_DAY_LABELS[day]
}

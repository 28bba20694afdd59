/*
 * Checks a report's local date, the latest date allowed, and the Russian wording of dates.
 */
import { expect, it } from 'vitest'
import { formatReportDate, reportDateOf, reportDateTooLate } from './reports.ts'

it('dates a report by the calendar of the place', () => {
  // Built from local parts, where month 2 is March. East of Greenwich, half past midnight is still
  // 4 March by UTC.
  expect(reportDateOf(new Date(2026, 2, 5, 0, 30))).toBe('2026-03-05')
})

it('takes tomorrow by UTC, not the day after', () => {
  const now = new Date('2026-03-05T10:00:00Z')
  expect(reportDateTooLate('2026-03-06', now)).toBe(false)
  expect(reportDateTooLate('2026-03-07', now)).toBe(true)
})

// The day isn't checked against the month's length; text without a valid month and day comes back
// unchanged.
it.each([
  ['2026-03-01', '1 марта'],
  ['2026-02-31', '31 февраля'],
  ['2026-13-01', '2026-13-01'],
  ['2026-03', '2026-03'],
  ['вчера', 'вчера'],
])('writes %s as %s', (date, text) => {
  expect(formatReportDate(date)).toBe(text)
})

it('writes the year when asked', () => {
  expect(formatReportDate('2026-03-01', { year: true })).toBe('1 марта 2026')
})

/*
 * Compares whole Russian date texts for single days, ranges and reports. The schedule functions
 * get a fixed "now", since they leave out the current year, while `formatReportDate` needs no
 * clock.
 */
import { expect, it } from 'vitest'
import { formatDay, formatDayRange, formatReportDate } from './date-texts.ts'

/**
 * Months count from zero, so this is 1 June 2026 in local time, matching `getFullYear`.
 */
const NOW = new Date(2026, 5, 1)

it.each([
  ['2026-03-05', '2026-03-05', '5 марта'],
  ['2027-03-05', '2027-03-05', '5 марта 2027 г.'],
  ['2026-03-04', '2026-03-08', '4–8 марта'],
  ['2026-03-28', '2026-04-02', '28 марта – 2 апреля'],
  ['2027-03-04', '2027-03-08', '4–8 марта 2027 г.'],
  ['2026-12-28', '2027-01-05', '28 декабря 2026 г. – 5 января 2027 г.'],
])('writes %s to %s as "%s"', (start, end, text) => {
  expect(formatDayRange(start, end, NOW)).toBe(text)
  if (start === end) expect(formatDay(start, NOW)).toBe(text)
})

// Only the month is checked against a range, so 31 February passes; "2026-03" has no day and comes
// back unchanged.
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

import { expect, it } from 'vitest'
import { reportDateOf, reportDateTooLate } from './reports.ts'

it('dates a report by the calendar of the place', () => {
  expect(reportDateOf(new Date(2026, 2, 5, 0, 30))).toBe('2026-03-05')
})

it('takes tomorrow by UTC, not the day after', () => {
  const now = new Date('2026-03-05T10:00:00Z')
  expect(reportDateTooLate('2026-03-06', now)).toBe(false)
  expect(reportDateTooLate('2026-03-07', now)).toBe(true)
})

import { expect, it } from 'vitest'
import { dayNumber, isoDay, WorkDays } from './work-days.ts'

it.each([
  ['a Sunday', '2024-03-03', 6, '2024-03-04'],
  ['a Saturday', '2024-03-02', 5, '2024-03-04'],
  ['a Saturday', '2024-03-02', 6, '2024-03-02'],
] as const)('begins after %s %s in a week of %i days', (_, start, week, first) => {
  expect(isoDay(new WorkDays(start, week).at(0))).toBe(first)
})

it('counts work days through a day', () => {
  const days = new WorkDays('2024-03-04', 5)
  const counts = ['2024-03-03', '2024-03-04', '2024-03-10', '2024-03-11'].map((date) =>
    days.countThrough(dayNumber(date)),
  )
  expect(counts).toEqual([0, 1, 5, 6])
})

it('ends after ten years', () => {
  const days = new WorkDays('2024-03-04', 6)
  expect(days.at(5000)).toBe(days.at(3660))
  expect(days.countThrough(dayNumber('9999-01-01'))).toBe(days.countThrough(days.at(0) + 3660))
})

/*
 * Checks month keys at their edges: local midnight, year ends, leap years and unreadable months.
 */
import { describe, expect, it } from 'vitest'
import { monthName, monthOf, monthRange, monthTitle, shiftMonth } from './months.ts'

describe('months', () => {
  it('are those of the place where the user is', () => {
    // Months count from 0 here, so 2 is March, in local time.
    const justAfterMidnight = new Date(2026, 2, 1, 0, 30)
    expect(monthOf(justAfterMidnight)).toBe('2026-03')
  })

  // A key without a month counts as January, so "2026" moved by 2 is March.
  it.each([
    ['2026-12', 1, '2027-01'],
    ['2026-01', -1, '2025-12'],
    ['2026-05', -29, '2023-12'],
    ['2026', 2, '2026-03'],
  ])('%s moved by %i is %s', (month, n, shifted) => {
    expect(shiftMonth(month, n)).toBe(shifted)
  })

  it('end on their own last day', () => {
    expect(monthRange('2028-02')).toEqual({ from: '2028-02-01', to: '2028-02-29' })
    expect(monthRange('2026-12')).toEqual({ from: '2026-12-01', to: '2026-12-31' })
  })

  // Months 13 and 00 have no name, so the key comes back unchanged.
  it('have names, and stay as written when they do not read', () => {
    expect([monthTitle('2026-03'), monthName('2026-03')]).toEqual(['Март 2026', 'март'])
    expect([monthTitle('2026-13'), monthName('2026-00')]).toEqual(['2026-13', '2026-00'])
  })
})

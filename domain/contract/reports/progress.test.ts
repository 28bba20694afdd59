import { describe, expect, it } from 'vitest'
import { estimateProgress, exceedsRemaining, lineProgress, workRemaining } from './progress.ts'
import { sampleItem, sampleReport } from './test-reports.ts'

const on = (lineId: string, quantity: number) => ({
  items: [sampleItem('a', { lineId, quantity })],
})
const REPORTS = [
  sampleReport('1', on('plaster', 0.1)),
  sampleReport('2', on('plaster', 0.2)),
  sampleReport('3', on('plaster', 5), 'submitted'),
  sampleReport('4', on('plaster', 7), 'returned'),
  { ...sampleReport('5', on('plaster', 9)), deleted: true },
  sampleReport('6', on('other', 9)),
]

it('adds up what reports say of the given lines', () => {
  expect([...lineProgress(['plaster', '__proto__'], REPORTS)]).toEqual([
    ['plaster', { done: 0.3, pending: 5 }],
    ['__proto__', { done: 0, pending: 0 }],
  ])
})

describe('estimateProgress', () => {
  const line = (
    id: string,
    quantity: number | null,
    price: number,
    kind = 'work' as 'work' | 'material',
  ) => ({
    id,
    kind,
    quantity,
    price,
  })

  it.each([
    ['29 of 100', [line('a', 100, 1)], 29, 29],
    ['57 of 100', [line('a', 100, 1)], 57, 57],
    ['99.9 %', [line('a', 1000, 1)], 999, 99],
    ['more than planned', [line('a', 10, 5), line('b', 10, 5)], 15, 50],
    [
      'nothing with a price',
      [line('a', 10, 0), line('b', null, 5), line('c', 9, 9, 'material')],
      1,
      null,
    ],
  ])('shows %s', (_, lines, done, pct) => {
    expect(estimateProgress(lines, new Map([['a', { done, pending: 50 }]])).pct).toBe(pct)
  })
})

describe('what is left of a work', () => {
  const work = (planned: number, done: number, pending: number) => ({ planned, done, pending })

  it('is never below nothing', () => {
    expect(workRemaining(work(10, 0.1, 0.2))).toBe(9.7)
    expect(workRemaining(work(10, 9, 2))).toBe(0)
  })

  it.each([
    [work(10, 0, 0), 11, 0, false],
    [work(10, 0, 0), 11.01, 0, true],
    [work(10, 10, 0), 0.01, 0, true],
    [work(10, 4, 6), 6, 6, false],
  ])('may be exceeded by a tenth: %j, %f', (progress, quantity, ownPending, exceeds) => {
    expect(exceedsRemaining(progress, quantity, ownPending)).toBe(exceeds)
  })
})

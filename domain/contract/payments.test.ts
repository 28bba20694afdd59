/*
 * Checks the money side of a contract: suggesting stages from estimate lines, spreading payments
 * over stages, and measuring progress by phase. The first and the last test share `LINES`, so a
 * changed price moves the expected figures in both.
 */
import { describe, expect, it } from 'vitest'
import type { PaymentStage } from '../records/payments.ts'
import {
  nextDueStage,
  type PhasedLine,
  phaseProgress,
  stageStatuses,
  suggestPaymentStages,
} from './payments.ts'

function line(
  id: string,
  phase: PhasedLine['phase'],
  price: number,
  kind: PhasedLine['kind'] = 'work',
): PhasedLine {
  // Two units of everything, so each amount is twice the price.
  return { id, kind, phase, price, quantity: 2 }
}

const LINES: PhasedLine[] = [
  line('tiling', 'tile', 40_000),
  line('tiles', 'tile', 25_000, 'material'),
  line('glue', 'walls', 15_000, 'material'),
  line('plaster', 'walls', 50_000),
  line('cleaning', 'other', 100),
  line('gift', 'floor', 0),
  { ...line('unknown', 'floor', 100), quantity: null },
]

// The advance is (25,000 + 15,000) * 2 = 80,000, and the phases then count works only. The floor
// phase gets no stage, as its lines are free or have no quantity.
it('suggests an advance for materials and a stage for each phase of the works', () => {
  expect(suggestPaymentStages(LINES)).toEqual([
    { title: 'Аванс на материалы', amount: 80_000, phase: null },
    { title: 'Стены и стяжка', amount: 100_000, phase: 'walls' },
    { title: 'Плитка и отделка', amount: 80_000, phase: 'tile' },
    { title: 'Прочие работы', amount: 200, phase: 'other' },
  ])
})

describe('stageStatuses', () => {
  const stages = [0, 100, 200, 300].map(
    (amount): PaymentStage => ({ id: `${amount}`, title: '', amount }),
  )

  it('fills the stages in order', () => {
    // Payments are pooled: 250 covers the stage of 100 and leaves 150 of the 200.
    const statuses = stageStatuses(stages, [{ amount: 150 }, { amount: 100 }])
    expect(statuses.map(({ paid, status }) => [paid, status])).toEqual([
      [0, 'paid'],
      [100, 'paid'],
      [150, 'partial'],
      [0, 'due'],
    ])
    // A partly paid stage is still the next one due.
    expect(nextDueStage(statuses)?.id).toBe('200')
    expect(nextDueStage(stageStatuses(stages, [{ amount: 900 }]))).toBeNull()
  })
})

it('measures the works in money, by phase', () => {
  const progress = new Map([
    ['plaster', { done: 1, pending: 1 }],
    ['tiling', { done: 5, pending: 0 }],
  ])
  // Plaster has 1 of 2 done, and its pending unit doesn't count; tiling is capped at its 2 units.
  // In money that is (50,000 + 80,000) / 180,200, or 72%.
  expect(phaseProgress(LINES, progress)).toEqual({
    pct: 72,
    phases: [
      { phase: 'walls', title: 'Стены и стяжка', pct: 50 },
      { phase: 'tile', title: 'Плитка и отделка', pct: 100 },
      { phase: 'other', title: 'Прочие работы', pct: 0 },
    ],
  })
  // With no works to measure the percentage is null, not 0.
  expect(phaseProgress([], progress)).toEqual({ pct: null, phases: [] })
})

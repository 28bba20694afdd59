// What to buy for a project, and in which phase of the work.
// The material lines of all estimates come together: equal materials make one row for each phase.

import { catalogItemKey } from '../estimate/catalog.ts'
import { lineSum, roundTo } from '../estimate/money.ts'
import type { EstimateLine } from '../records/estimates.ts'
import type {
  PurchaseMark,
  PurchasePhase,
  PurchaseRow,
  PurchaseSource,
  PurchasesView,
} from '../records/purchases.ts'
import type { StageSplit } from '../records/take-off.ts'
import { PURCHASE_PHASE_TITLES, PURCHASE_PHASES, phaseOfStage } from './phases.ts'

/**
 * What the list is built from. A mark finds its row by phase and key together; one that matches no
 * row is ignored, and of two for the same row the later counts.
 */
export interface PurchasesInput {
  estimates: readonly { lines: readonly EstimateLine[]; source: PurchaseSource }[]
  marks: readonly (PurchaseMark & { phase: PurchasePhase; key: string })[]
  prices: boolean
  buyer: PurchasesView['buyer']
  currency: PurchasesView['currency']
}

interface PhasePart {
  phase: PurchasePhase
  quantity: number
}

/** How finely a quantity is given: 1 for 12, 0.1 for 2.5, at the finest 0.001. */
export function quantityStep(quantity: number): number {
  // Finds the first scale at which rounding leaves the quantity unchanged: 2.5 fails at 1 (it
  // gives 3) and fits at 10, so the step is 0.1. The tolerance absorbs floating-point noise.
  const parts = [1, 10, 100].find((n) => Math.abs(Math.round(quantity * n) / n - quantity) <= 1e-9)
  return 1 / (parts ?? 1000)
}

/**
 * Divides a material among the phases of the works that need it. Earlier phases get what rounding
 * adds, so that nobody waits for the last bag; the parts add up to the whole.
 */
export function splitByPhases(
  quantity: number,
  stageSplit: StageSplit | null | undefined,
): PhasePart[] {
  if (quantity <= 0) return []

  const bases = phaseBases(stageSplit ?? [])
  const [only] = bases
  // With a single phase there is nothing to round, so the quantity passes through as it is: 3.3333
  // stays 3.3333. Without any usable base it goes to "other".
  if (bases.length < 2) return [{ phase: only?.phase ?? 'other', quantity }]

  const total = bases.reduce((sum, { base }) => sum + base, 0)
  const step = quantityStep(quantity)
  const parts: PhasePart[] = []
  let running = 0
  let previous = 0
  // Rounds the running boundaries, not the parts, so rounding errors don't pile up. For 10 over
  // three equal bases the boundaries are 4, 7 and 10, and the parts 4, 3 and 3.
  for (const [i, { phase, base }] of bases.entries()) {
    running += base
    // Rounding to six places comes before the ceiling; otherwise floating-point noise just above a
    // whole step would add one more step.
    const steps = Math.ceil(roundTo((quantity * running) / total / step, 6))
    // The last boundary is the quantity itself, which makes the parts add up. The earlier ones are
    // capped, since rounding up may pass the whole.
    const boundary =
      i === bases.length - 1 ? quantity : Math.min(quantity, roundTo(steps * step, 3))
    const part = roundTo(boundary - previous, 3)
    // A phase can end up with nothing: 2 over three equal bases gives boundaries 1, 2 and 2, so
    // the third gets no part.
    if (part > 0) parts.push({ phase, quantity: part })
    previous = boundary
  }
  return parts
}

function phaseBases(stageSplit: StageSplit): { phase: PurchasePhase; base: number }[] {
  // Goes through the phases in their fixed order, whatever the order of the split; splitByPhases
  // relies on this to favour earlier phases. Dropping bases of zero or less keeps its divisor
  // positive.
  return PURCHASE_PHASES.map((phase) => ({
    phase,
    base: stageSplit
      .filter(({ stage, base }) => base > 0 && phaseOfStage(stage) === phase)
      .reduce((sum, { base }) => sum + base, 0),
  })).filter(({ base }) => base > 0)
}

export function buildPurchases(input: PurchasesInput): PurchasesView {
  const { estimates, prices, buyer, currency } = input
  const marks = new Map(input.marks.map((mark) => [rowId(mark.phase, mark.key), mark]))
  const rows = collectRows(estimates.flatMap(({ lines }) => lines))

  return {
    buyer,
    currency,
    prices,
    groups: PURCHASE_PHASES.map((phase) => ({
      phase,
      title: PURCHASE_PHASE_TITLES[phase],
      rows: rows
        .filter((row) => row.phase === phase)
        .map((row) => viewOf(row, prices, marks.get(rowId(phase, row.key)))),
    })).filter((group) => group.rows.length > 0),
    sources: estimates.map(({ source }) => source),
  }
}

interface CollectedRow {
  phase: PurchasePhase
  key: string
  name: string
  unit: string
  quantity: number
  sum: number
  /** Every price that its lines had. */
  prices: Set<number>
}

function collectRows(lines: readonly EstimateLine[]): CollectedRow[] {
  const rows = new Map<string, CollectedRow>()
  for (const { kind, name, unit, quantity, price, stageSplit } of lines) {
    if (kind !== 'material' || quantity === null) continue

    const key = catalogItemKey(name, unit)
    for (const part of splitByPhases(quantity, stageSplit)) {
      const id = rowId(part.phase, key)
      // Each part is priced at its own line's price before merging, so the row's sum stays right
      // when prices differ.
      const sum = lineSum(part.quantity, price)
      const row = rows.get(id)
      if (row) {
        row.quantity = roundTo(row.quantity + part.quantity, 3)
        row.sum += sum
        row.prices.add(price)
      } else {
        // The first line met gives the row its name and unit; later spellings only add to it.
        rows.set(id, { ...part, key, name, unit, sum, prices: new Set([price]) })
      }
    }
  }
  return [...rows.values()]
}

function viewOf(row: CollectedRow, withPrices: boolean, mark?: PurchaseMark): PurchaseRow {
  const { key, name, unit, quantity, sum } = row
  const [firstPrice = 0] = row.prices
  // Lines with different prices show a rounded mean: 354 for 3.3 bags gives 107. The sum is kept
  // separately, so price times quantity may differ from it slightly.
  const price = row.prices.size === 1 ? firstPrice : Math.round(sum / quantity)

  return {
    key,
    name,
    unit,
    quantity,
    price: withPrices ? price : null,
    sum: withPrices ? sum : null,
    mark: mark ? { quantity: mark.quantity, author: mark.author, by: mark.by, at: mark.at } : null,
  }
}

function rowId(phase: PurchasePhase, key: string): string {
  return `${phase}|${key}`
}

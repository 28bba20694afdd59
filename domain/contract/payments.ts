// The client pays in stages: an advance for materials, then one stage for each phase of the work.
// Payments fill the stages in order, whatever they were meant for. Amounts are minor units.

import { lineSum } from '../estimate/money.ts'
import type { EstimateLine } from '../records/estimates.ts'
import type {
  ClientPaymentMethod,
  Payment,
  PaymentStage,
  PhaseProgress,
  StageStatus,
} from '../records/payments.ts'
import type { PurchasePhase } from '../records/purchases.ts'
import { PURCHASE_PHASES, phaseTitle } from './phases.ts'
import { estimateProgress, type LineProgress } from './reports/progress.ts'

export const CLIENT_PAYMENT_METHOD_LABELS: Record<ClientPaymentMethod, string> = {
  cash: 'Наличные',
  transfer: 'Перевод',
  card: 'Карта',
  other: 'Другое',
}

/** An estimate line with the phase in which it is done. */
export interface PhasedLine extends Pick<EstimateLine, 'id' | 'kind' | 'quantity' | 'price'> {
  phase: PurchasePhase
}

export interface SuggestedStage {
  title: string
  amount: number
  phase: PurchasePhase | null
}

export function suggestPaymentStages(lines: readonly PhasedLine[]): SuggestedStage[] {
  const sumOf = (chosen: readonly PhasedLine[]) =>
    chosen.reduce((total, { quantity, price }) => total + lineSum(quantity, price), 0)
  const works = lines.filter(({ kind }) => kind !== 'material')
  const advance = sumOf(lines.filter(({ kind }) => kind === 'material'))

  return [
    { title: 'Аванс на материалы', amount: advance, phase: null },
    ...PURCHASE_PHASES.map((phase) => ({
      title: phaseTitle(phase),
      amount: sumOf(works.filter((line) => line.phase === phase)),
      phase,
    })),
  ].filter(({ amount }) => amount > 0)
}

/** The stages with what was paid of each. What is left over after the last one is not shown. */
export function stageStatuses<Stage extends PaymentStage>(
  stages: readonly Stage[],
  payments: readonly Pick<Payment, 'amount'>[],
): (Stage & Pick<StageStatus, 'paid' | 'status'>)[] {
  let pool = payments.reduce((total, { amount }) => total + amount, 0)

  return stages.map((stage) => {
    const paid = Math.min(pool, stage.amount)
    pool -= paid
    return { ...stage, paid, status: statusOf(paid, stage.amount) }
  })
}

function statusOf(paid: number, amount: number): StageStatus['status'] {
  if (paid >= amount) return 'paid'
  return paid > 0 ? 'partial' : 'due'
}

/** The first stage that is not fully paid, or null. */
export function nextDueStage<Stage extends Pick<StageStatus, 'status'>>(
  stages: readonly Stage[],
): Stage | null {
  return stages.find(({ status }) => status !== 'paid') ?? null
}

/** How far the works are in money: in all, and in each phase that has priced works. */
export function phaseProgress(
  lines: readonly PhasedLine[],
  progress: LineProgress,
): { pct: number | null; phases: PhaseProgress[] } {
  return {
    pct: estimateProgress(lines, progress).pct,
    phases: PURCHASE_PHASES.flatMap((phase) => {
      const { pct } = estimateProgress(
        lines.filter((line) => line.phase === phase),
        progress,
      )
      return pct === null ? [] : [{ phase, title: phaseTitle(phase), pct }]
    }),
  }
}

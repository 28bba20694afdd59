// The seven phases of a renovation that purchases, payment stages and the schedule share.
// They are the phases of the work timeline, each named after its first work stage.

import { TIMELINE_PHASES } from '../estimate/timeline-phases.ts'
import type { WorkStage } from '../records/norms.ts'
import { PurchasePhase } from '../records/purchases.ts'

export const PURCHASE_PHASES = PurchasePhase.options

export const PURCHASE_PHASE_TITLES: Record<PurchasePhase, string> = {
  demolition: timelineTitle('demolition'),
  rough: timelineTitle('rough'),
  walls: timelineTitle('walls'),
  tile: timelineTitle('tile'),
  floor: timelineTitle('floor'),
  install: timelineTitle('install'),
  other: timelineTitle('other'),
}

const PHASE_OF_STAGE = new Map<string | null | undefined, PurchasePhase>(
  TIMELINE_PHASES.flatMap(({ stages }, i) =>
    stages.map((stage): [string, PurchasePhase] => [stage, PURCHASE_PHASES[i] ?? 'other']),
  ),
)

/** The phase in which a work stage falls; "other" for work without a known stage. */
export function phaseOfStage(stage: string | null | undefined): PurchasePhase {
  return PHASE_OF_STAGE.get(stage) ?? 'other'
}

/** A phase's title where works are meant: the rest of them is "Прочие работы". */
export function phaseTitle(phase: PurchasePhase): string {
  return phase === 'other' ? 'Прочие работы' : PURCHASE_PHASE_TITLES[phase]
}

function timelineTitle(firstStage: WorkStage): string {
  return TIMELINE_PHASES.find(({ stages }) => stages[0] === firstStage)?.title ?? ''
}

// What became of a design's proposals, for the service's statistics of its AI.

import { cutText } from '../language/words.ts'
import { DESIGN_OUTCOME_MAX, type DesignOutcome } from '../records/design-outcomes.ts'
import { type DesignPicks, picked } from './apply.ts'
import type { DesignChange, DesignOption } from './change-options.ts'

/**
 * The proposals that were applied and those that were passed over; one that changes nothing is neither.
 * With a file's id, only what that file proposed.
 */
export function designOutcomes(
  changes: readonly DesignChange[],
  picks: DesignPicks,
  refId?: string,
): { applied: DesignOutcome[]; dismissed: DesignOutcome[] } {
  const applied: DesignOutcome[] = []
  const dismissed: DesignOutcome[] = []

  for (const change of changes) {
    const chosen = picked(change, picks)?.option ?? null
    const proposed = chosen ? [chosen] : change.options
    if (change.same || (refId !== undefined && !proposed.some(isFrom(refId)))) continue

    const list = chosen ? applied : dismissed
    list.push(outcomeOf(change, chosen, proposed))
  }
  return { applied, dismissed }
}

function isFrom(refId: string): (option: DesignOption) => boolean {
  return ({ sources }) => sources.some((source) => source.refId === refId)
}

function outcomeOf(
  { id, field, defaultOption }: DesignChange,
  chosen: DesignOption | null,
  proposed: readonly DesignOption[],
): DesignOutcome {
  const after = proposed.map((option) => option.after).join(' / ')
  return {
    change: cutText(id, DESIGN_OUTCOME_MAX.change),
    field,
    option: chosen && cutText(chosen.id, DESIGN_OUTCOME_MAX.option),
    confidence: proposed.some(({ confidence }) => confidence === 'sure') ? 'sure' : 'guess',
    after: cutText(after, DESIGN_OUTCOME_MAX.after),
    defaultOn: defaultOption !== null,
  }
}

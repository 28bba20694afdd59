// How much a new line would take, as the estimate itself would measure it.

import { computeEstimate } from '../estimate/estimate.ts'
import type { EstimateLine } from '../records/estimates.ts'
import type { ProjectRoom } from '../records/projects.ts'
import { type LineTarget, lineTargetKey } from './new-lines.ts'

export type MeasuredQuantity = Pick<EstimateLine, 'quantity' | 'approximate' | 'missing'>

/** Quantities of the targets. What many works share, such as a room's floor, is measured once. */
export function measureTargets(
  targets: readonly LineTarget[],
  rooms: readonly Pick<ProjectRoom, 'id' | 'room'>[],
): (target: LineTarget) => MeasuredQuantity {
  const distinct = new Map(targets.map((target) => [lineTargetKey(target), target]))
  const { lines } = computeEstimate(
    [...distinct].map(([key, target], sort) => ({
      ...target,
      key,
      sort,
      kind: 'work' as const,
      price: 0,
      quantity: null,
      lineNorms: null,
    })),
    rooms,
  )
  const measured = new Map<string, MeasuredQuantity>(lines.map((line) => [line.key, line]))
  return (target) => measured.get(lineTargetKey(target))!
}

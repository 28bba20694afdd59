// How much new lines would take, measured as the estimate itself measures them. What many works share,
// such as a room's floor, is measured once.

import { formulaQuantity, type LineQuantity } from '../estimate/estimate.ts'
import type { QuantityFormula } from '../records/estimates.ts'
import type { ProjectRoom } from '../records/projects.ts'
import { analysisOf } from '../room/analysis.ts'
import { type LineTarget, lineTargetKey } from './new-lines.ts'

export type MeasuredTarget = LineTarget & { formula: QuantityFormula }

export function targetMeasurer(
  rooms: readonly Pick<ProjectRoom, 'id' | 'room'>[],
): (target: MeasuredTarget) => LineQuantity {
  const roomsById = new Map(rooms.map(({ id, room }) => [id, room]))
  const measured = new Map<string, LineQuantity>()
  return (target) => {
    const key = lineTargetKey(target)
    const known = measured.get(key)
    if (known) return known

    const quantity = formulaQuantity(target, target.formula, (roomId) => {
      const room = roomsById.get(roomId)
      return room ? analysisOf(room) : null
    })
    measured.set(key, quantity)
    return quantity
  }
}

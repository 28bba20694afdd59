// An electric point with its chase and cable is all that a socket needs. A power line that costs no less has
// its own point in the price, which is not counted among the others again.

import type { TechLine } from '../../estimate/tech-lines.ts'
import { sum } from '../../room/lists.ts'
import type { MatchWork } from '../operation-matching.ts'
import { isInPrice } from './combined-works.ts'
import { withCount } from './recounted-lines.ts'

export function withPowerPointsOnce(
  techLines: readonly TechLine[],
  matchWork: MatchWork,
): readonly TechLine[] {
  const ofKind = (key: string) => techLines.filter(({ op }) => op.key === key)
  const [[boxes], [cable], powerLines] = [
    ofKind('el_boxes'),
    ofKind('el_cable'),
    ofKind('el_lines'),
  ]
  const [powerLine] = powerLines
  if (!boxes || !cable || !powerLine) return techLines

  const [point, power] = [matchWork(boxes.op), matchWork(powerLine.op)]
  if (!point || !power || power.price < point.price) return techLines
  if (!isInPrice(cable.op, matchWork(cable.op), point)) return techLines

  const others = (boxes.quantity ?? 0) - sum(powerLines.map(({ quantity }) => quantity ?? 0))
  if (others <= 0) return techLines
  const basis = `${boxes.basis}; выводы спецлиний — в цене самих линий`
  const counted = { ...withCount(boxes, boxes.op, others), basis }
  return techLines.map((line) => (line === boxes ? counted : line))
}

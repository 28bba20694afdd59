// A price list may have in one price what stands in several rooms here: «Электроточка с розеткой», or «Узел
// ввода: коллектор, фильтр». Its parts are gathered where that work stands, so that they share its line.

import type { TechLine } from '../../estimate/tech-lines.ts'
import { groupBy, sum } from '../../room/lists.ts'
import type { MatchWork } from '../operation-matching.ts'
import { isInPrice, isPartOf } from './combined-works.ts'

/** Operations that a flat has once, with parts in its rooms or beside them. */
const WHOLES = ['water_inlet', 'el_boxes']

export function withGatheredParts(
  techLines: readonly TechLine[],
  matchWork: MatchWork,
): readonly TechLine[] {
  return WHOLES.reduce((lines, key) => {
    const whole = lines.find(({ op }) => op.key === key)
    const work = whole && matchWork(whole.op)
    if (!work) return lines

    const { roomId } = whole
    const parts = lines.filter(
      ({ op }) => isPartOf(op, whole.op) && isInPrice(op, matchWork(op), work),
    )
    const gathered = [...groupBy(parts, ({ op }) => op.key).values()].map((group) => ({
      ...group[0],
      roomId,
      quantity: sum(group.map(({ quantity }) => quantity ?? 0)),
    }))
    return lines.flatMap((line) => {
      if (line === whole) return [whole, ...gathered]
      return parts.includes(line) ? [] : [line]
    })
  }, techLines)
}

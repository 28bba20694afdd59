// The node by which water enters a flat is counted for cold and hot water apart. As a set it has one price
// for both, and may have the manifold and the filters in it: «Узел ввода: коллектор, редуктор, фильтр».

import type { TechLine } from '../../estimate/tech-lines.ts'
import { normalizeUnit } from '../../estimate/units.ts'
import type { MatchWork } from '../operation-matching.ts'
import { isInPrice } from './combined-works.ts'
import { withCount } from './pipes-as-priced.ts'

export function inletAsPriced(techLines: readonly TechLine[], matchWork: MatchWork): TechLine[] {
  const inlet = techLines.find(({ op }) => op.key === 'water_inlet')
  const work = inlet && matchWork(inlet.op)
  if (!work || normalizeUnit(work.unit) !== 'компл.') return [...techLines]

  const parts = techLines.filter(({ op }) => isInPrice(op, inlet.op, work))
  return techLines.flatMap((line) => {
    if (parts.includes(line)) return []
    if (line !== inlet) return [line]
    const { roomId } = inlet
    return [withCount(inlet, inlet.op, 1), ...parts.map((part) => ({ ...part, roomId }))]
  })
}

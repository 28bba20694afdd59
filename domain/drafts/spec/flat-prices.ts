// «Разводка воды и канализации, вся квартира» has one price for the pipes of all rooms, which have a line
// each here. Where a price list has none by the point, they get one line together, with all their materials.

import type { TechLine } from '../../estimate/tech-lines.ts'
import type { MatchWork } from '../operation-matching.ts'
import { BY_FLAT } from '../work-units.ts'
import { withCount } from './recounted-lines.ts'

const PIPES: readonly string[] = ['pl_points', 'ht_supply']

export function withFlatPrices(
  techLines: readonly TechLine[],
  matchWork: MatchWork,
): readonly TechLine[] {
  return PIPES.reduce((lines, key) => {
    const pipes = lines.filter(({ op }) => op.key === key)
    const [first] = pipes
    if (!first || pipes.some(({ op }) => matchWork(op))) return lines

    const op = { ...first.op, unit: BY_FLAT }
    if (!matchWork(op)) return lines
    const materials = pipes.flatMap((line) => withCount(line, line.op, 1).op.materials)
    const whole: TechLine = {
      ...first,
      op: { ...op, materials },
      roomId: null,
      quantity: 1,
      outlets: { water: 1, sewer: 1, fixtures: 1 },
      basis: 'Цена за всю квартиру',
    }
    return lines.flatMap((line) => {
      if (line === first) return [whole]
      return pipes.includes(line) ? [] : [line]
    })
  }, techLines)
}

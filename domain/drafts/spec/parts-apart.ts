// A price list may price apart what is one operation here: the frame of a hung toilet, and its bowl.

import type { TechLine, TechOperation } from '../../estimate/tech-lines.ts'
import { foldWorkName } from '../../language/deeds.ts'
import { hasStem, type Stem } from '../../language/stems.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import type { MatchWork } from '../operation-matching.ts'

const FRAME: Stem = 'инсталляц'
const BOWL: Stem = 'унитаз'

/** A line for each part, where the catalog has a work for each and none for both. */
export function linesAsPriced(techLines: readonly TechLine[], matchWork: MatchWork): TechLine[] {
  return techLines.flatMap((line) => {
    if (line.op.key !== 'pl_toilet_installation') return [line]
    const whole = matchWork(line.op)
    if (!whole || doesBoth(whole)) return [line]

    const parts = [frameOf(line.op), bowlOf(line.op)]
    return parts.every(matchWork) ? parts.map((op) => ({ ...line, op })) : [line]
  })
}

function doesBoth({ name }: CatalogItem): boolean {
  const { deed } = foldWorkName(name)
  return hasStem(deed, [FRAME]) && hasStem(deed, [BOWL])
}

function frameOf(op: TechOperation): TechOperation {
  const own = `(?<!(?:для|под) (?:подвесн[а-я]* )?)${BOWL}`
  return {
    ...op,
    name: 'Монтаж инсталляции',
    match: [[FRAME]],
    exclude: [...(op.exclude ?? []), own],
    prefer: [],
  }
}

function bowlOf(op: TechOperation): TechOperation {
  return {
    ...op,
    key: 'pl_toilet_bowl',
    name: 'Установка подвесного унитаза',
    match: [[BOWL]],
    exclude: [...(op.exclude ?? []), `(?<!на )${FRAME}`, 'компакт', 'напольн'],
    prefer: ['подвес', 'навес'],
    materials: [],
  }
}

// Work stages in Russian, and the default norm of a work, found by its name and unit.

import { deedTest, foldWorkName } from '../language/deeds.ts'
import { hasStem, normText, type Stem } from '../language/stems.ts'
import { WorkStage } from '../records/norms.ts'
import { DEFAULT_WORK_NORMS, type DefaultWorkNorm } from './default-work-norms.ts'
import { normalizeUnit } from './units.ts'

/** In the order of the work on site. */
export const WORK_STAGES = WorkStage.options

export const WORK_STAGE_LABELS: Record<WorkStage, string> = {
  demolition: 'Демонтаж',
  rough: 'Черновые: электрика и сантехника',
  walls: 'Стены и потолки: штукатурка, выравнивание',
  screed: 'Стяжка и наливной пол',
  tile: 'Плитка',
  finish: 'Чистовая отделка: шпаклёвка, покраска, обои',
  floor: 'Полы: ламинат, линолеум, паркет',
  install: 'Чистовой монтаж: сантехника, розетки, двери, плинтус',
  other: 'Прочее',
}

export const DEMOLITION_STEMS: readonly Stem[] = [
  'демонтаж',
  'демонтир',
  'снят',
  'сбив',
  'отбив',
  'разбор',
  'слом',
  'удален',
]

/** Beside a demolition stem these mean that the thing comes back: "Снятие и установка". */
export const REINSTALL_STEMS: readonly Stem[] = ['установк', 'монтаж', 'постав', 'обратн', 'навес']

/** Whether a work takes something down for good. */
export function isDemolition(name: string): boolean {
  const folded = normText(name)
  return hasStem(folded, DEMOLITION_STEMS) && !hasStem(folded, REINSTALL_STEMS)
}

export function matchDefaultWorkNorm(name: string, unit: string): DefaultWorkNorm | null {
  const work = foldWorkName(name)
  const canonicalUnit = normalizeUnit(unit)
  const demolition = isDemolition(name)
  const row = DEFAULT_WORK_NORMS.find(
    (norm) =>
      (norm.stage === 'demolition') === demolition &&
      norm.units.includes(canonicalUnit) &&
      deedTest(norm)(work),
  )
  return row ?? null
}

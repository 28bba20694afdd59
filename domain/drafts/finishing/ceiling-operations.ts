// What only ceilings get: their primer, and the ceilings hung below them.

import { DEFAULT_MATERIALS } from '../../estimate/default-materials.ts'
import { materialUse } from '../../estimate/tech-lines.ts'
import { PAINTING } from '../../language/work-words.ts'
import { finishingOperation, type OperationResult } from './operation.ts'
import { PRIMER_L_PER_PASS, primerNote } from './wall-operations.ts'

export function ceilingPrimer(passes: number): OperationResult {
  return {
    op: finishingOperation({
      key: 'ceiling_primer',
      name: 'Грунтовка потолка',
      match: [['грунт'], ['потол']],
      prefer: ['глубок'],
      trade: 'painter',
      stage: 'finish',
      category: 'Потолки',
      outputPerDay: 100,
      layers: passes,
      materials: [materialUse(DEFAULT_MATERIALS.primer, PRIMER_L_PER_PASS * passes, 5)],
    }),
    note: primerNote(passes),
  }
}

export function stretchCeilingOp(): OperationResult {
  return {
    op: finishingOperation({
      key: 'stretch_ceiling',
      name: 'Натяжной потолок',
      match: [['натяжн']],
      trade: 'external',
      stage: 'finish',
      category: 'Потолки',
      outputPerDay: 20,
    }),
    note: 'Делает подрядчик',
  }
}

export function drywallCeilingOp(): OperationResult {
  return {
    op: finishingOperation({
      key: 'drywall_ceiling',
      name: 'Потолок из ГКЛ',
      match: [['гкл', 'гипсокартон', 'гвл'], ['потол']],
      exclude: ['шпакл', PAINTING],
      trade: 'drywall',
      stage: 'walls',
      category: 'Потолки',
      outputPerDay: 8,
      materials: [materialUse(DEFAULT_MATERIALS.drywall, 1.05, 10)],
    }),
    note: 'Каркас и лист ГКЛ 12,5 мм',
  }
}

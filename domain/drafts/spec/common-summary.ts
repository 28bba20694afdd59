// What the works of the whole flat are about, in one line.

import type { SpecDraftOp } from './draft-op.ts'

const WORDS: readonly (readonly [title: string, words: Readonly<Record<string, string>>])[] = [
  [
    'Электрика',
    { el_cable: 'кабель', el_panel: 'щит', el_strobe: 'штробы', el_boxes: 'подрозетники' },
  ],
  ['Сантехника', { pl_strobe: 'штробы', pl_collector: 'коллектор' }],
  ['Отопление', { ht_strobe: 'штробы', ht_pressure: 'опрессовка' }],
]

/** "Электрика: кабель, подрозетники; Отопление: опрессовка" */
export function commonGroupSummary(ops: readonly Pick<SpecDraftOp, 'op'>[]): string {
  const keys = new Set(ops.map(({ op }) => op.key))
  const parts = WORDS.flatMap(([title, words]) => {
    const named = Object.entries(words).flatMap(([key, word]) => (keys.has(key) ? [word] : []))
    return named.length > 0 ? [`${title}: ${named.join(', ')}`] : []
  })
  return parts.join('; ') || 'На весь объект'
}

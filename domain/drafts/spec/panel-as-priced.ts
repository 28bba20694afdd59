// A panel is counted by its modules. Some price lists have a price for each of its devices, others one for
// the whole panel.

import { smallerPanel } from '../../design/electrical/panel-materials.ts'
import type { TechLine, TechOperation } from '../../estimate/tech-lines.ts'
import { hasStem, normText, type Stem } from '../../language/stems.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import type { MatchWork } from '../operation-matching.ts'
import { asService, withCount } from './recounted-lines.ts'

/** «Модульный автомат» is a device, whatever it takes up. */
const OF_MODULE: readonly Stem[] = ['мод(?!ульн)', 'одномод']

export function panelAsPriced(line: TechLine, matchWork: MatchWork): TechLine {
  const work = matchWork(line.op)
  return work ? byDevice(line, work) : wholePanel(line, matchWork)
}

/** «Установка автомата, УЗО» by the piece: many devices take up two modules or three. */
function byDevice(line: TechLine, { unit, name }: Pick<CatalogItem, 'unit' | 'name'>): TechLine {
  const { op, devices } = line
  if (!devices || [unit, name].some((text) => hasStem(normText(text), OF_MODULE))) return line
  return { ...withCount(line, op, devices), basis: `${line.basis}; аппаратов ${devices}` }
}

/** One panel that is large enough. */
function wholePanel(line: TechLine, matchWork: MatchWork): TechLine {
  const { op, quantity: modules } = line
  if (!modules) return line

  const { unitMatch: _, ...panel } = op
  const whole: TechOperation = {
    ...panel,
    match: [['щит', 'электрощит']],
    exclude: [...(op.exclude ?? []), smallerPanel(modules)],
    prefer: ['сборк', 'автомат'],
    unit: 'шт',
  }
  const panelLine = asService(withCount(line, whole, 1), matchWork)
  return matchWork(panelLine.op) ? panelLine : line
}

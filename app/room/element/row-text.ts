// The sizes of an element in one line of a list: «от угла 900 · ширина 1400 · подоконник 850».

import type { WallElement } from '@crew/domain/records/room'
import { isCenteredType } from '@crew/domain/room/kinds'
import { formatMm } from '../../ui/lengths'
import { dedicatedLineLabel, gangLabel, switchKindLabel } from '../point-names'
import { elementFields } from './fields'

/** Field labels that are too long for a row. */
const SHORT_LABELS = new Map([
  ['От левого угла', 'от угла'],
  ['От левого угла до начала', 'от угла'],
  ['Высота подоконника', 'подоконник'],
  ['Высота центра от пола', 'высота центра'],
  ['Высота выводов', 'высота выводов'],
  ['Высота прибора', 'высота'],
  ['Высота от пола', 'от пола'],
  ['Глубина (насколько выступает)', 'выступ'],
])

export function elementRowSubtitle(element: WallElement): string {
  const { type, gang, switchKind, dedicatedLine } = element
  const kinds = [
    gangLabel(type, gang).toLowerCase(),
    type === 'switch' && switchKindLabel(switchKind),
    type === 'socket' && dedicatedLineLabel(dedicatedLine),
  ]
  const sizes = elementFields(type).flatMap(({ field, label }) => {
    const mm = element[field]
    if (mm === undefined) return []
    return `${SHORT_LABELS.get(label) ?? label.toLowerCase()} ${formatMm(mm)}`
  })
  return [...kinds, ...(sizes.length > 0 ? sizes : ['размеров пока нет'])]
    .filter(Boolean)
    .join(' · ')
}

/** On the wall's own screen, only the sizes: «от угла 900 · ширина 1400 · подоконник 850». */
export function wallRowSubtitle({ type, offset, width, elevation }: WallElement): string {
  const isCentred = isCenteredType(type)
  const sizes = [
    offset !== undefined && `от угла ${formatMm(offset)}`,
    width !== undefined &&
      !isCentred &&
      `${type === 'led' ? 'длина' : 'ширина'} ${formatMm(width)}`,
    elevation !== undefined && `${elevationWord(type, isCentred)} ${formatMm(elevation)}`,
  ].filter(Boolean)
  return sizes.join(' · ') || 'размеров пока нет'
}

function elevationWord(type: WallElement['type'], isCentred: boolean): string {
  if (isCentred) return 'высота'
  return type === 'window' ? 'подоконник' : 'от пола'
}

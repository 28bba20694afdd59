// What to buy for power lines: cable, conduit, boxes.

import { ELECTRICAL_MATERIALS } from '../../../design/electrical/materials.ts'
import type { JunctionBox } from '../../../design/wiring/wiring.ts'
import { CABLE_SECTION_LABELS, CableSection } from '../../../records/tech-plan.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { type MaterialTotals, wholeUp } from './materials.ts'
import type { SpecItem } from './rows.ts'

const COIL_M = 50

/** `wet` has the ids of the rooms whose boxes must bear water. */
export function cableItems(
  { electrical, wiring }: Pick<TechPlan, 'electrical' | 'wiring'>,
  totals: MaterialTotals,
  wet: ReadonlySet<string>,
): SpecItem[] {
  const { cable, cableReservePct, boxes } = electrical
  const conduitM = wholeUp(totals.get(ELECTRICAL_MATERIALS.conduit.key))
  return [
    ...CableSection.options.map((section) => ({
      name: `Кабель силовой с медными жилами, изоляция и оболочка из ПВХ пониженной пожароопасности, ${CABLE_SECTION_LABELS[section]} мм²`,
      type: `ВВГнг(А)-LS ${CABLE_SECTION_LABELS[section]}`,
      unit: 'м',
      qty: cable[section],
      note: `с запасом ${cableReservePct} %`,
    })),
    {
      name: 'Труба гофрированная ПВХ с протяжкой, d20',
      type: 'ПВХ d20',
      unit: 'м',
      qty: conduitM,
      note: `силовые и слаботочные линии, с запасом 5 %; бухт по ${COIL_M} м — ${Math.ceil(conduitM / COIL_M)}`,
    },
    {
      name: 'Коробка установочная (подрозетник) d68',
      type: 'd68',
      unit: 'шт',
      qty: boxes,
      note: 'розетки, выключатели, выводы линий, слаботочные точки',
    },
    ...junctionBoxItems(wiring?.boxes ?? [], wet),
  ]
}

function junctionBoxItems(boxes: readonly JunctionBox[], wet: ReadonlySet<string>): SpecItem[] {
  const wetCount = boxes.filter(({ roomId }) => wet.has(roomId)).length
  const others = boxes.some(({ branch }) => branch)
    ? 'свет помещения, ответвительные в коридоре'
    : 'свет помещения, развилки розеток'
  return [
    {
      name: 'Коробка распаечная 100×100 мм, скрытой установки',
      type: 'IP20',
      unit: 'шт',
      qty: boxes.length - wetCount,
      note: `по линиям групп: ${others}`,
    },
    {
      name: 'Коробка распаечная 100×100 мм, влагозащищённая',
      type: 'IP44',
      unit: 'шт',
      qty: wetCount,
      note: 'санузел',
    },
    {
      name: 'Клеммы соединительные до 4 мм², комплект на коробку',
      type: '',
      unit: 'компл.',
      qty: boxes.length,
      note: '',
    },
  ]
}

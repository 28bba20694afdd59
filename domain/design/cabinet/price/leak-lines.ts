// The price of the flat's protection against leaks.

import type { MaterialDef } from '../../../estimate/default-materials.ts'
import {
  countedLine,
  type MaterialUse,
  materialUse,
  type TechLine,
} from '../../../estimate/tech-lines.ts'
import { fittedItem } from '../../cabinet-contents/cabinet.ts'
import { watersText } from '../../cabinet-contents/waters-text.ts'
import { byVariant } from '../by-variant.ts'
import { CABINET_MATERIALS, ITEM_MATERIALS } from '../materials.ts'
import { CABINET_OPS } from '../operations.ts'
import type { PricedCabinet, PricedLeak } from './line-context.ts'

/** Sensors whose installation the price of the whole includes. */
export const LEAK_KIT_SENSORS = 3

export function leakLines({ scheme, cabinet, roomId }: PricedCabinet): TechLine[] {
  const { leak } = scheme.inlet
  if (!leak) return []

  const { controller, valves, valveWaters, sensors, cabinetSensors = 0 } = leak
  const allSensors = sensors + cabinetSensors
  const variant = fittedItem(cabinet, 'leak_controller')?.variant ?? null
  const wifi = variant === 'wifi'
  const start = controller ? `Контроллер${wifi ? ' Wi-Fi' : ''}, кранов` : 'Кранов'
  const onWaters = valveWaters.length > 0 ? ` (${watersText(valveWaters)})` : ''
  const inCabinet = cabinetSensors > 0 ? ` и ${cabinetSensors} в шкафу` : ''
  const basis = `${start} с электроприводом ${valves}${onWaters}, датчиков ${sensors} (точки «датчик протечки» на развёртках)${inCabinet}`
  const materials = leakMaterials(leak, byVariant(ITEM_MATERIALS.leak_controller, variant))
  const lines = [
    countedLine(
      CABINET_OPS.leak(materials, wifi ? 'wifi' : 'basic'),
      roomId,
      1,
      basis,
      controller
        ? 'Контроллер — вне мокрой ниши; в шкаф — только кабели к кранам'
        : 'Без контроллера краны сами не закроются',
    ),
  ]
  if (controller && allSensors > LEAK_KIT_SENSORS) {
    const places = `на развёртках ${sensors}${cabinetSensors > 0 ? `, в шкафу ${cabinetSensors}` : ''}`
    lines.push(
      countedLine(
        CABINET_OPS.leakSensor([]),
        roomId,
        allSensors - LEAK_KIT_SENSORS,
        `Датчиков ${allSensors} (${places}); в монтаж комплекта входят ${LEAK_KIT_SENSORS}`,
        'Провод датчика — в гофре, до контроллера',
      ),
    )
  }
  if (fittedItem(cabinet, 'leak_ups')) {
    const op = CABINET_OPS.leakUps([materialUse(CABINET_MATERIALS.leakUps, 1, 0)])
    const basis = 'ИБП 12 В на DIN-рейке: краны закроются и без света'
    lines.push(countedLine(op, roomId, 1, basis, null))
  }
  return lines
}

export function leakMaterials(
  { controller, valves, sensors, cabinetSensors = 0 }: PricedLeak,
  controllerMaterial: MaterialDef,
): MaterialUse[] {
  const counts: [MaterialDef, number][] = [
    [controllerMaterial, controller],
    [CABINET_MATERIALS.leakValve, valves],
    [CABINET_MATERIALS.leakSensor, sensors + cabinetSensors],
  ]
  return counts
    .filter(([, count]) => count > 0)
    .map(([material, count]) => materialUse(material, count, 0))
}

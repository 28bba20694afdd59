// The price of a water inlet that has no cabinet: its fittings on the pipe, and the protection
// against leaks.

import type { MaterialDef } from '../../../estimate/default-materials.ts'
import { SEGMENT_LABELS } from '../../../estimate/segments.ts'
import { countedLine, materialUse, perPiece, type TechLine } from '../../../estimate/tech-lines.ts'
import { uncapitalize } from '../../../language/words.ts'
import { watersText } from '../../cabinet-contents/waters-text.ts'
import type { InletItem } from '../../plumbing/inlet.ts'
import { CABINET_MATERIALS } from '../materials.ts'
import { CABINET_OPS } from '../operations.ts'
import { leakMaterials } from './leak-lines.ts'
import type { PricedPlan, PricedScheme } from './line-context.ts'
import { placeNote } from './node-lines.ts'

const MATERIALS: Partial<Record<InletItem['key'], MaterialDef>> = {
  ball_valve: CABINET_MATERIALS.ballValve,
  coarse_filter: CABINET_MATERIALS.coarseFilter,
  water_meter: CABINET_MATERIALS.waterMeter,
  check_valve: CABINET_MATERIALS.checkValve,
  pressure_reducer: CABINET_MATERIALS.pressureReducer,
  pressure_gauge: CABINET_MATERIALS.pressureGauge,
  fine_filter: CABINET_MATERIALS.fineFilter,
  cartridge_filter: CABINET_MATERIALS.cartridgeFilter,
  hammer_arrestor: CABINET_MATERIALS.hammerArrestor,
}

export function plainInletLines(
  { segment }: Pick<PricedPlan, 'segment'>,
  { inlet }: Pick<PricedScheme, 'inlet'>,
): TechLine[] {
  const { roomId, waters, items = [], leak } = inlet
  const materials = items.flatMap(({ key, count }) => {
    const material = MATERIALS[key]
    return material ? materialUse(material, perPiece(count, waters.length), 0) : []
  })
  const names = items.map(({ label }) => uncapitalize(label)).join(', ')
  const basis = `${watersText(waters)}: ${names} — класс «${SEGMENT_LABELS[segment]}»`
  const node = countedLine(
    CABINET_OPS.inlet(materials),
    roomId,
    waters.length,
    basis,
    placeNote(inlet),
  )
  if (!leak) return [node]

  const sensors = leak.sensors + (leak.cabinetSensors ?? 0)
  return [
    node,
    countedLine(
      CABINET_OPS.leak(leakMaterials(leak, CABINET_MATERIALS.leakController)),
      roomId,
      1,
      `Кранов с электроприводом ${leak.valves}, датчиков ${sensors}`,
      'По техническому плану',
    ),
  ]
}

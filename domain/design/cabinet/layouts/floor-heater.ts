// The backup heater between the columns of a cabinet on the floor, and its bypass: cold water branches
// off to the heater, hot water comes back from it. Millimetres.
//
//             ┌────────┐
//             │ heater │
//             └─┬────┬─┘
//        safety ◇    │
//   cold ─▷◁──▷─┘    └──▷◁─ hot     valve, check valve; valve

import { CABINET_DIMENSIONS } from '../dimensions.ts'
import type { LayoutNeeds } from '../layout-needs.ts'
import type { FloorMeasures } from './floor-measures.ts'
import {
  BYPASS_CHECK,
  BYPASS_SAFETY,
  BYPASS_VALVE,
  bypassCheck,
  bypassValve,
  heaterPart,
  safetyValve,
} from './heater-parts.ts'
import type { LayoutPieces } from './layout-pieces.ts'

const { gap } = CABINET_DIMENSIONS

/**
 * The places come from `measureFloor`, which has already spread the pipes for the heater's width
 * and the bypass fittings, so nothing is moved here.
 */
export function floorHeater(
  { inward, x, bypassY, heaterBottom }: FloorMeasures,
  { heater, pipeD }: LayoutNeeds,
): Partial<LayoutPieces> {
  // A feed to the flat's own heater sets `bypassY` too, so the line alone doesn't prove that there
  // is a backup heater.
  if (!heater || bypassY === null) return {}

  const size = CABINET_DIMENSIONS.backup_heater[heater.kind]
  const middle = (x.cold + x.hot) / 2
  // Pipes at 171 and 787 give the middle 479; a port offset of 100 then puts the inlet at 379 and
  // the outlet at 579.
  const [inlet, outlet] = [middle - size.port, middle + size.port]
  // Counted from the reach of the column's fittings, not from the pipe, so that the valve stays
  // clear of them.
  const valveIn = x.cold + inward.cold + gap + BYPASS_VALVE.len / 2
  const check = valveIn + BYPASS_VALVE.len / 2 + gap + BYPASS_CHECK.len / 2
  const valveOut = x.hot - inward.hot - gap - BYPASS_VALVE.len / 2
  // Its top is 30 below the heater: 340 - 30 - 60 / 2 = 280.
  const safety = heaterBottom - 30 - BYPASS_SAFETY.len / 2
  return {
    parts: [
      heaterPart(heater.item.variant, size, middle, heaterBottom),
      bypassValve('in', valveIn, bypassY, 'h'),
      bypassCheck(check, bypassY, 'h'),
      ...(heater.kind === 'storage' ? [safetyValve(inlet, safety)] : []),
      bypassValve('out', valveOut, bypassY, 'h'),
    ],
    pipes: [
      {
        water: 'cold',
        role: 'bypass',
        d: pipeD,
        points: [
          [x.cold, bypassY],
          [inlet, bypassY],
          [inlet, heaterBottom],
        ],
      },
      {
        water: 'hot',
        role: 'bypass',
        d: pipeD,
        points: [
          [outlet, heaterBottom],
          [outlet, bypassY],
          [x.hot, bypassY],
        ],
      },
    ],
  }
}

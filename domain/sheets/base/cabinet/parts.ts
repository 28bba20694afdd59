// Draws one part of the water cabinet at its natural size, in the colour of its water.

import type { CabinetPart, PartKind } from '../../../design/cabinet/layout.ts'
import {
  drawBackupHeater,
  drawCabinetSensor,
  drawFilter,
  drawHammerArrestor,
  drawLeakBattery,
  drawLeakController,
} from './devices.ts'
import { type FrontContext, WATER_INK } from './front-pen.ts'
import { type PartFrame, partFrame } from './part-frame.ts'
import {
  drawBallValve,
  drawCheckValve,
  drawCoarseFilter,
  drawLeakValve,
  drawPressureGauge,
  drawPressureReducer,
  drawSafetyValve,
  drawWaterMeter,
} from './pipe-fittings.ts'

/**
 * Picks the drawing for a cabinet part by its `kind` and runs it. `Parts` maps each kind to its
 * member of the `CabinetPart` union, and `Drawings` demands a function for each, so a new kind
 * does not compile until `DRAWINGS` has an entry for it. Fittings on a pipe go through `onPipe`,
 * which turns context and part into a frame, dimensions and a colour; the other devices take the
 * context and the part as they are.
 */
type Parts = { [Kind in PartKind]: Extract<CabinetPart, { kind: Kind }> }
type Drawings = {
  [Kind in PartKind]: (context: FrontContext, part: Parts[Kind]) => void
}

const DRAWINGS: Drawings = {
  ball_valve: onPipe(drawBallValve),
  leak_valve: onPipe(drawLeakValve),
  coarse_filter: onPipe(drawCoarseFilter),
  water_meter: onPipe(drawWaterMeter),
  check_valve: onPipe(drawCheckValve),
  pressure_reducer: onPipe(drawPressureReducer),
  pressure_gauge: onPipe(drawPressureGauge),
  fine_filter: drawFilter,
  cartridge_filter: drawFilter,
  hammer_arrestor: drawHammerArrestor,
  manifold: () => {}, // drawn with its outputs
  backup_heater: drawBackupHeater,
  bypass_valve: onPipe(drawBallValve),
  bypass_check: onPipe(drawCheckValve),
  safety_valve: onPipe(drawSafetyValve),
  leak_controller: drawLeakController,
  leak_ups: drawLeakBattery,
  cabinet_sensor: drawCabinetSensor,
}

export function drawPart<Kind extends PartKind>(
  context: FrontContext,
  part: Parts[Kind] & { kind: Kind },
): void {
  // Typed as `Kind`, so that the lookup gives a function for this very kind of part; a plain
  // `PartKind` would lose the tie between the two.
  const kind: Kind = part.kind
  DRAWINGS[kind](context, part)
}

/** A fitting that is drawn in the directions of its pipe. */
function onPipe<Dims>(
  draw: (frame: PartFrame, dims: Dims, ink: string) => void,
): (context: FrontContext, part: CabinetPart & { dims: Dims }) => void {
  return (context, part) => {
    // A part that names no water gets the ink of cold water.
    draw(partFrame(context, part), part.dims, WATER_INK[part.water ?? 'cold'])
  }
}

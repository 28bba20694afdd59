// The manifolds of a front view: a body with a valve on each output, whose pipe goes down through the
// floor. Spare outputs are plugged. Millimetres of the niche.

import type { CabinetLayout, CabinetManifold } from '../../../design/cabinet/layout.ts'
import type { Water } from '../../../records/water-cabinet.ts'
import type { SheetBox } from '../boxes.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { PIPE_SYSTEM_CODE } from '../pipe-systems.ts'
import { textWidth } from '../text.ts'
import {
  boxOnSheet,
  drawBox,
  drawLine,
  type FrontContext,
  METAL,
  pipe,
  WATER_INK,
  WATER_TINT,
} from './front-pen.ts'
import { SMALL_H } from './letters.ts'

type Output = CabinetManifold['outputs'][number]

const HALF_BODY = 16
const VALVE = 46
const HANDLE = 0.32 * VALVE
/** The diameter of the pipes that leave a manifold. */
export const OUTPUT_PIPE = 18
const HAIR = { w: LW.hair }

/** What an output feeds, or its code "В1.3"; null when there is no such output. */
export function outputText(
  { manifolds }: Pick<CabinetLayout, 'manifolds'>,
  water: Water,
  n: number,
  tags: boolean,
): string | null {
  const manifold = manifolds.find((one) => one.water === water)
  const output = manifold?.outputs.find((one) => one.n === n)
  if (!output) return null
  if (!output.used) return 'резерв'
  return (tags ? output.label : null) ?? outputCode(water, n)
}

export function outputCode(water: Water, n: number): string {
  return `${PIPE_SYSTEM_CODE[water]}.${n}`
}

/** How far labels hang below a niche on the floor. */
export function outputLabelDepth(
  layout: Pick<CabinetLayout, 'manifolds' | 'ports'>,
  tags: boolean,
  h = SMALL_H,
): number {
  const outputs = layout.manifolds.flatMap(({ water, outputs }) =>
    outputs.map(({ n }) => textWidth(outputText(layout, water, n, tags) ?? '', h)),
  )
  const ports = layout.ports.filter(({ dir }) => dir === 'down')
  return Math.max(0, ...outputs, ...ports.map(({ label }) => textWidth(label, h) + 4))
}

/** Draws the water's manifold, if it has one; `tagBoxes` takes the places of the tags on its outputs. */
export function drawManifold(
  context: FrontContext,
  { manifolds }: Pick<CabinetLayout, 'manifolds'>,
  water: Water,
  tags: boolean,
  tagBoxes: SheetBox[],
): void {
  const manifold = manifolds.find((one) => one.water === water)
  if (!manifold) return

  const { x0, x1, y } = manifold
  for (const output of manifold.outputs) {
    drawOutput(context, manifold, output)
    if (output.used && tags) tagBoxes.push(drawTag(context, output.x, y))
  }
  const body = { x0, x1, y0: y - HALF_BODY, y1: y + HALF_BODY }
  const placed = drawBox(context, body, { fill: WATER_TINT[water], color: WATER_INK[water] })
  drawBox(context, { x0: x1 - 14, x1, y0: y - 20, y1: y + 20 }, { ...HAIR, fill: METAL })
  context.sheet.occupy(placed)
}

function drawOutput(
  context: FrontContext,
  { water, y, front }: CabinetManifold,
  { x, used }: Output,
): void {
  const { sheet, k, lines } = context
  const top = y - HALF_BODY
  const valveEnd = top - VALVE
  if (used && front) {
    // A pipe in front of the other manifold hides what lies behind it, but not the niche's edge.
    const edge = LW.thick / k
    drawLine(context, [x, valveEnd], [x, edge], { color: PAPER, w: OUTPUT_PIPE * k + 0.7 })
  }
  if (used) {
    const way = [
      [x, valveEnd],
      [x, 0],
    ] as const
    pipe(context, way, OUTPUT_PIPE, water, false)
  }

  drawBox(context, { x0: x - 13, x1: x + 13, y0: valveEnd, y1: top })
  const handle = { x0: x - 20, x1: x + 20, y0: top - HANDLE - 10, y1: top - HANDLE }
  drawBox(context, handle, { ...HAIR, fill: WATER_INK[water] })
  if (!used) {
    const plug = { x0: x - 11, x1: x + 11, y0: valveEnd - 10, y1: valveEnd }
    drawBox(context, plug, { fill: INK.black, w: 0 })
  }

  const bottom = used ? 0 : valveEnd - 10
  sheet.occupy(boxOnSheet(context, { x0: x - 20, x1: x + 20, y0: bottom, y1: top }))
  if (used) lines.push(boxOnSheet(context, { x0: x - 9, x1: x + 9, y0: 0, y1: valveEnd }))
}

/** It hangs on a string below the valve. */
function drawTag(context: FrontContext, x: number, manifoldY: number): SheetBox {
  const string = manifoldY - HALF_BODY - VALVE - 8
  const top = string - 26
  drawLine(context, [x, string], [x, top])
  return drawBox(
    context,
    { x0: x - 15, x1: x + 15, y0: top - 22, y1: top },
    { ...HAIR, fill: '#fffbe6' },
  )
}

// What both front views of the water cabinet have in common: walls in a cut, the panel or the rails that
// hold the cabinet's pipes, and all that hangs on them. Millimetres of the niche.

import type { CabinetCable, CabinetLayout, LayoutBox } from '../../../design/cabinet/layout.ts'
import type { SheetBox, SheetPoint } from '../boxes.ts'
import { CABLE_INK, INK, LW } from '../inks.ts'
import {
  boxOnSheet,
  drawBox,
  drawDot,
  drawLine,
  type FrontContext,
  type FrontOptions,
  METAL,
  pathPoint,
  segmentBoxes,
  sidesOf,
} from './front-pen.ts'
import { drawManifold } from './manifolds.ts'
import { drawPart } from './parts.ts'

/** Hatches what lies between the two boxes, and takes that place. */
export function drawWalls(context: FrontContext, outer: LayoutBox, inner: LayoutBox): void {
  const { sheet } = context
  const hatch = sheet.hatchPattern('cab-wall', 1.2, INK.gray)
  const outline = ({ x0, y0, x1, y1 }: LayoutBox) => {
    const at = (x: number, y: number) => pathPoint(context, x, y)
    return `M${at(x0, y0)}L${at(x1, y0)}L${at(x1, y1)}L${at(x0, y1)}Z`
  }
  sheet.raw(
    `<path d="${outline(outer)}${outline(inner)}" fill="${hatch}" fill-rule="evenodd" stroke="none"/>`,
  )
  const bands = [
    { ...outer, x1: inner.x0 },
    { ...outer, x0: inner.x1 },
    { ...inner, y0: inner.y1, y1: outer.y1 },
    { ...inner, y0: outer.y0, y1: inner.y0 },
  ]
  for (const band of bands) sheet.occupy(boxOnSheet(context, band))
}

const PANEL_INSET = 20

export function drawPanel(context: FrontContext, { niche, frame }: CabinetLayout): void {
  if (frame?.variant !== 'panel') return

  const [x1, y1] = [niche.widthMm - PANEL_INSET, niche.heightMm - PANEL_INSET]
  const style = { fill: '#f6f6f6', w: LW.hair, color: INK.light }
  drawBox(context, { x0: PANEL_INSET, y0: PANEL_INSET, x1, y1 }, style)
}

/** Of ribs and slots. */
export const FINEST = 0.08

/** The ribs of the panel's corrugated sheet. */
export function drawPanelRibs(context: FrontContext, { niche, frame }: CabinetLayout): void {
  if (frame?.variant !== 'panel') return

  for (let x = PANEL_INSET + 25; x < niche.widthMm - PANEL_INSET - 5; x += 25) {
    drawLine(context, [x, niche.heightMm - 22], [x, 22], { w: FINEST, color: '#d2d2d2' })
  }
}

/** From a pipe's axis to the end of its clamp. */
export const CLAMP_REACH = 24

/** Returns the first one. */
function drawClamps(context: FrontContext, { frame }: CabinetLayout): SheetBox | undefined {
  const boxes = (frame?.clamps ?? []).map(([x, y]) => {
    const clamp = { x0: x - CLAMP_REACH, x1: x + CLAMP_REACH, y0: y - 6, y1: y + 6 }
    const placed = drawBox(context, clamp, { fill: METAL, w: LW.hair })
    for (const screw of [x - 17, x + 17]) drawDot(context, screw, y, 3)
    return placed
  })
  return boxes[0]
}

function drawCable({ sheet, X, Y, lines }: FrontContext, { kind, points }: CabinetCable): void {
  const onSheet = points.map(([x, y]): SheetPoint => [X(x), Y(y)])
  sheet.polyline(onSheet, { color: CABLE_INK, dash: cableDash(kind) })
  lines.push(...segmentBoxes(onSheet, 0.3))
}

/** Meters count by impulses, on a finer dash. */
export function cableDash(kind: CabinetCable['kind']): string {
  return kind === 'pulse' ? '0.5 0.4' : '1.2 0.6'
}

const ACCESS_STYLE = { fill: 'none', w: LW.thin, color: INK.gray, dash: '3 0.8 0.6 0.8' }

/** The outline of the opening in front of the node. */
export function drawHatch(context: FrontContext, box: LayoutBox): SheetBox {
  const placed = drawBox(context, box, ACCESS_STYLE)
  context.lines.push(...sidesOf(placed))
  return placed
}

/** Manifolds, clamps, cables and parts, the later over the earlier; their places go into `boxes`. */
export function drawNode(
  context: FrontContext,
  layout: CabinetLayout,
  { tags }: FrontOptions,
  boxes: Map<string, SheetBox>,
): void {
  const manifolds = manifoldOrder(layout)
  const tagBoxes = manifolds.map(({ water }) => {
    const own: SheetBox[] = []
    drawManifold(context, layout, water, tags, own)
    return own
  })
  // Pipes in front hide the tags behind them.
  const inFront = manifolds.findIndex(({ front }) => front)
  remember(boxes, 'labels', (tagBoxes[inFront] ?? tagBoxes.flat())[0])
  remember(boxes, 'node_frame', drawClamps(context, layout))
  for (const cable of layout.cables) drawCable(context, cable)
  for (const part of layout.parts) {
    drawPart(context, part)
    const placed = boxOnSheet(context, part.box)
    boxes.set(part.id, placed)
    context.sheet.occupy(placed)
  }
}

/** The manifold in front of the other one comes last. */
export function manifoldOrder({
  manifolds,
}: Pick<CabinetLayout, 'manifolds'>): CabinetLayout['manifolds'] {
  return [...manifolds.filter(({ front }) => !front), ...manifolds.filter(({ front }) => front)]
}

/** Keeps the first box of its name. */
export function remember(
  boxes: Map<string, SheetBox>,
  name: string,
  box: SheetBox | undefined,
): void {
  if (box && !boxes.has(name)) boxes.set(name, box)
}

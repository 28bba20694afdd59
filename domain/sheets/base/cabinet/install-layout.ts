// The layout of a cabinet over an installation as its front view shows it. The drywall box around the
// niche may be wider: then its wall stands where the leak protection's controller would be drawn.

import type { CabinetLayout, CabinetPart, LayoutBox } from '../../../design/cabinet/layout.ts'
import { type InstallGeometry, type InstallView, installGeometry } from './install-view.ts'

/** From a pipe to the cable along it. */
const CABLE_GAP = 8
/** From the wall to what hangs beside it. */
const GAP = 10

export function installLayout(layout: CabinetLayout, view: InstallView): CabinetLayout {
  const isBeside = ({ box }: CabinetPart) => box.x0 > layout.niche.widthMm
  const controller = layout.parts.find(isBeside)
  const shift = controller ? shiftOffWall(controller.box, installGeometry(layout, view)) : 0
  return {
    ...layout,
    parts: layout.parts.map((part) => (isBeside(part) ? shifted(part, shift) : part)),
    cables: shownCables(layout, shift),
  }
}

/** What the face of the wall would cut moves between it and the niche, or else out of the box. */
function shiftOffWall({ x0, x1 }: LayoutBox, { W, roomR }: InstallGeometry): number {
  if (x1 <= roomR || x0 >= roomR) return 0

  const spare = roomR - W - (x1 - x0)
  return spare >= 2 * GAP ? W + spare / 2 - x0 : roomR + GAP - x0
}

function shifted(part: CabinetPart, dx: number): CabinetPart {
  const { x, box } = part
  return { ...part, x: x + dx, box: { ...box, x0: box.x0 + dx, x1: box.x1 + dx } }
}

/** Cables lead along the rows over the pipes, where one sees them, and out to the controller. */
function shownCables(
  { cables, rows, pipeD, niche }: CabinetLayout,
  shift: number,
): CabinetLayout['cables'] {
  const rowYs = new Set(rows.map(({ y }) => y))
  return cables.map(({ kind, points }) => ({
    kind,
    points: points.map(([x, y]) => [
      x > niche.widthMm ? x + shift : x,
      rowYs.has(y) ? y + pipeD / 2 + CABLE_GAP : y,
    ]),
  }))
}

/** What the view has to show at least. */
export function installNaturalBox(layout: CabinetLayout, view: InstallView): LayoutBox {
  const { side, roomR, ceil } = installGeometry(layout, view)
  const right = Math.max(roomR, ...installLayout(layout, view).parts.map(({ box }) => box.x1))
  return { x0: -side, y0: 0, x1: right, y1: ceil }
}

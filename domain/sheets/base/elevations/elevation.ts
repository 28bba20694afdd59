// One wall of a room face-on, seen from inside, its start on the left: cut, openings, points at their
// natural size, chains, levels and the names of points.
// Each step keeps off what the steps before it drew: their order is part of the picture.

import type { SheetBox } from '../boxes.ts'
import { INK, LW } from '../inks.ts'
import type { Sheet } from '../sheet.ts'
import { cutHatch, drawArchitecture } from './architecture.ts'
import { drawBottomChains } from './bottom-chains.ts'
import { TITLE_H, TITLE_NOTE_GAP, TITLE_NOTE_H, wallElevationExtent } from './extent.ts'
import { drawPointChains } from './point-chains.ts'
import { drawPoints } from './points.ts'
import { drawHeightChain, drawTopChains } from './wall-chains.ts'
import { type WallElevation, wallTitle } from './wall-data.ts'
import { drawLeaders } from './wall-labels.ts'
import { type WallView, wallView } from './wall-view.ts'

export interface ElevationPlacement {
  /** N of the scale 1:N. */
  scale: number
  /** The wall's start at the ceiling. */
  x: number
  y: number
  /** Takes the ids of all elements drawn. */
  drawn?: Set<string>
  /** Takes "same-height" when dashed lines join points at the same height. */
  marks?: Set<string>
}

/** Draws the wall; returns the place that `wallElevationExtent` foresees for it. */
export function drawWallElevation(
  sheet: Sheet,
  elevation: WallElevation,
  { scale, x, y, drawn, marks }: ElevationPlacement,
): SheetBox {
  const view = wallView(sheet, elevation, scale, x, y)
  drawTitle(view)
  drawCut(view)
  const heights = drawArchitecture(view, drawn)
  const points = drawPoints(view, drawn)
  drawTopChains(view, points.topChains)
  if (drawPointChains(view, points.marks)) marks?.add('same-height')
  drawLeaders(sheet, points.labels, points.places, view.face)
  drawBottomChains(view)
  drawHeightChain(view, heights)

  const { left, right, top, bottom } = wallElevationExtent(elevation, scale)
  const { x0, y0, x1, y1 } = view.face
  return { x0: x0 - left, y0: y0 - top, x1: x1 + right, y1: y1 + bottom }
}

function drawTitle({ sheet, elevation, face, slab }: WallView): void {
  const { main, note } = wallTitle(elevation)
  const baseline = face.y0 - slab - 2.4
  const { x1 } = sheet.text(face.x0, baseline, main, { h: TITLE_H })
  sheet.line(face.x0, baseline + 0.9, x1 + 0.4, baseline + 0.9)
  if (!note) return

  sheet.text(x1 + TITLE_NOTE_GAP, baseline, note, { h: TITLE_NOTE_H, color: INK.gray })
}

/** The walls at both sides, the ceiling and the floor, hatched; and the wall's outline. */
function drawCut(view: WallView): void {
  const { sheet, face, side, slab } = view
  const { x0, y0, x1, y1 } = face
  const fill = cutHatch(view)
  const width = x1 - x0
  const height = y1 - y0
  const hatched = { w: 0, fill }
  sheet.rect(x0 - side, y0 - slab, side, height + 2 * slab, hatched)
  sheet.rect(x1, y0 - slab, side, height + 2 * slab, hatched)
  sheet.rect(x0, y0 - slab, width, slab, hatched)
  sheet.rect(x0, y1, width, slab, hatched)
  sheet.rect(x0, y0, width, height, { w: LW.thick })

  sheet.occupy({ x0: x0 - side, y0: y0 - slab, x1: x0 + 0.3, y1: y1 + slab })
  sheet.occupy({ x0: x1 - 0.3, y0: y0 - slab, x1: x1 + side, y1: y1 + slab })
  sheet.occupy({ x0, y0: y0 - slab, x1, y1: y0 + 0.3 })
  sheet.occupy({ x0, y0: y1 - 0.3, x1, y1: y1 + slab })
}

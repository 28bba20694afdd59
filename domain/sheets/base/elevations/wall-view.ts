// One wall on the sheet while it is being drawn: from plan millimetres on the wall to sheet points.

import type { SheetBox } from '../boxes.ts'
import type { Sheet } from '../sheet.ts'
import { CUT_SIDE_MM, CUT_SLAB_MM, type WallElevation } from './wall-data.ts'

/** Letter height of the figures in all chains of a wall. */
export const CHAIN_H = 2

export interface WallView {
  sheet: Sheet
  elevation: WallElevation
  /** N of the scale 1:N. */
  scale: number
  /** The wall itself, from its start at the ceiling to its end at the floor. */
  face: SheetBox
  /** Thickness of the cuts beside, above and below the wall. */
  side: number
  slab: number
  /** The sheet's x of `u` mm along the wall. */
  atU: (u: number) => number
  /** The sheet's y of `z` mm above the floor. */
  atZ: (z: number) => number
}

/** The view whose wall starts at (x, y) under the ceiling. */
export function wallView(
  sheet: Sheet,
  elevation: WallElevation,
  scale: number,
  x: number,
  y: number,
): WallView {
  const { wall, H } = elevation
  return {
    sheet,
    elevation,
    scale,
    face: { x0: x, y0: y, x1: x + wall.length / scale, y1: y + H / scale },
    side: CUT_SIDE_MM / scale,
    slab: CUT_SLAB_MM / scale,
    atU: (u) => x + u / scale,
    atZ: (z) => y + (H - z) / scale,
  }
}

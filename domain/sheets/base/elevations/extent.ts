// How much room the view of a wall takes on a sheet: its margins around the wall itself, known before
// anything is drawn, so that views can be packed into rows and pages.
//
//          Стена 1 — 3 450              ▽ +2,700
//        ┌───────────────────┐ ─╱─
//        │                   │  │ 2 700     left, right, top and bottom are the margins
//        └───────────────────┘ ─╱─  ▽ ±0,000
//         ─╱───╱─────────╱──╱─     `first`: binds points
//         ─╱─────╱────╱─────╱─     `second`: binds openings

import { levelText } from '../level-marks.ts'
import { textWidth } from '../text.ts'
import { bottomMargin } from './bottom-chains.ts'
import { CUT_SIDE_MM, CUT_SLAB_MM, type WallElevation, wallTitle } from './wall-data.ts'

/** Letter heights of the title and of the note beside it. */
export const TITLE_H = 3
export const TITLE_NOTE_H = 2.2
/** Distance of the title from its note. */
export const TITLE_NOTE_GAP = 1.5

/** Letter height of the levels beside the height chain. */
export const LEVEL_H = 1.9

/** From the right-hand cut to the height chain, and from there to the level marks. */
export const HEIGHT_CHAIN_GAP = 4.2
export const LEVEL_GAP = 2.3
/** What the height chain and the levels take beside its line. */
const LEVELS_WIDTH = 9.6

/** From a title to the ceiling level that had to move past it. */
const TITLE_CLEARANCE = 1.7
const LEVEL_SHELF_END = 0.8

/** In sheet millimetres, besides `H`. */
export interface ElevationExtent {
  left: number
  right: number
  top: number
  bottom: number
  /** Size of the wall itself. */
  w: number
  h: number
  /** Height of the wall in plan millimetres. */
  H: number
}

/** The margins at scale 1:N. */
export function wallElevationExtent(elevation: WallElevation, scale: number): ElevationExtent {
  const { wall, H } = elevation
  const side = CUT_SIDE_MM / scale
  const w = wall.length / scale
  return {
    left: side + 1,
    right: Math.max(
      side + HEIGHT_CHAIN_GAP + LEVELS_WIDTH,
      titleWidth(elevation) - w + 2,
      movedLevelEnd(elevation, scale),
    ),
    top: 5.5 + CUT_SLAB_MM / scale,
    bottom: bottomMargin(elevation, scale),
    w,
    h: H / scale,
    H,
  }
}

function titleWidth(elevation: WallElevation): number {
  const { main, note } = wallTitle(elevation)
  const width = textWidth(main, TITLE_H)
  return note === null ? width : width + TITLE_NOTE_GAP + textWidth(note, TITLE_NOTE_H)
}

/**
 * Where the ceiling's level mark stands, counted from the wall's right end. On a narrow wall the title
 * reaches over the height chain; the mark then stands past the title.
 */
export function ceilingLevelOffset(elevation: WallElevation, scale: number): number {
  const usual = CUT_SIDE_MM / scale + HEIGHT_CHAIN_GAP + LEVEL_GAP
  return Math.max(usual, titleWidth(elevation) - elevation.wall.length / scale + TITLE_CLEARANCE)
}

/** The right end of a ceiling level that had to move; 0 when it stands in its usual place. */
function movedLevelEnd(elevation: WallElevation, scale: number): number {
  const offset = ceilingLevelOffset(elevation, scale)
  if (offset === CUT_SIDE_MM / scale + HEIGHT_CHAIN_GAP + LEVEL_GAP) return 0

  const level = levelText(elevation.H)
  const text = elevation.heightAssumed ? `(${level})` : level
  return offset + textWidth(text, LEVEL_H) + LEVEL_SHELF_END
}

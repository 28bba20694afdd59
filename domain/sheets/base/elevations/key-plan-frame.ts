// Where a room's key plan stands on its sheet, and how large it is.

import {
  add,
  clamp,
  cross,
  scale as times,
  type Vec2,
  type WallLine,
  wallPoint,
} from '../../../room/geometry.ts'
import type { SolvedRoom, SolvedWall } from '../../../room/solver.ts'
import { boundsOf, type SheetPoint } from '../boxes.ts'
import { INK } from '../inks.ts'

/** Scales that are tried in this order. */
export const KEY_SCALES = [50, 75, 100, 150, 200] as const

/** Thickness of the walls in plan millimetres. */
export const BAND_MM = 150
/** Room for the bubbles around the walls. */
export const KEY_MARGIN = 8

export interface KeyPlanBox {
  x: number
  y: number
  width: number
  maxHeight: number
  /** Indices of the walls that this sheet shows. */
  onSheet: ReadonlySet<number>
}

export interface KeyPlanSize {
  /** N of the scale 1:N. */
  scale: number
  w: number
  h: number
}

/** The largest size that fits; at the last scale the plan may be larger than the box. */
export function elevationKeySize(
  { corners }: SolvedRoom,
  width: number,
  maxHeight: number,
): KeyPlanSize {
  const { x0, y0, x1, y1 } = boundsOfCorners(corners)
  const sizes = KEY_SCALES.map((scale) => ({
    scale,
    w: (x1 - x0 + 2 * BAND_MM) / scale + 2 * KEY_MARGIN,
    h: (y1 - y0 + 2 * BAND_MM) / scale + 2 * KEY_MARGIN,
  }))
  return sizes.find(({ w, h }) => w <= width && h <= maxHeight) ?? sizes.at(-1)!
}

export interface KeyPlanFrame extends KeyPlanSize {
  walls: readonly SolvedWall[]
  /** The outer corner at the start of each wall. */
  outer: readonly SheetPoint[]
  /** The sheet point `u` mm along a wall and `n` mm into the room; the wall reaches to −150. */
  at: (wall: WallLine, u: number, n: number) => SheetPoint
  inkOf: (wall: SolvedWall) => string
  /** Length of the arrows that point at the walls, in sheet millimetres. */
  arrow: number
}

/** From a wall to the tip of its arrow, in sheet millimetres. */
export const ARROW_GAP = 1.6

/** The plan in the middle of its box, at the top. */
export function keyPlanFrame(solved: SolvedRoom, box: KeyPlanBox): KeyPlanFrame {
  const size = elevationKeySize(solved, box.width, box.maxHeight)
  const { scale, w } = size
  const { x0, y0 } = boundsOfCorners(solved.corners)
  const left = box.x + (box.width - w) / 2 + KEY_MARGIN + BAND_MM / scale
  const top = box.y + KEY_MARGIN + BAND_MM / scale
  const place = ({ x, y }: Vec2): SheetPoint => [left + (x - x0) / scale, top + (y - y0) / scale]
  const shortest = Math.min(...solved.walls.map(({ length }) => length)) / scale
  return {
    ...size,
    arrow: clamp(0.45 * shortest, 2.8, 5),
    walls: solved.walls,
    outer: outerCorners(solved.walls).map(place),
    at: (wall, u, n) => place(wallPoint(wall, u, n)),
    inkOf: ({ index }) => (box.onSheet.has(index) ? INK.black : INK.light),
  }
}

function boundsOfCorners(corners: readonly Vec2[]) {
  return boundsOf(corners.map(({ x, y }) => [x, y] as const))
}

/** Where the outer faces of neighbouring walls meet. */
function outerCorners(walls: readonly SolvedWall[]): Vec2[] {
  return walls.map((wall, i) => {
    const before = walls.at(i - 1)!
    const start = wallPoint(wall, 0, -BAND_MM)
    const turn = cross(before.dir, wall.dir)
    if (Math.abs(turn) < 1e-9) return start

    const other = wallPoint(before, 0, -BAND_MM)
    const along = cross({ x: other.x - start.x, y: other.y - start.y }, before.dir) / -turn
    return add(start, times(wall.dir, along))
  })
}

// The four sides of an outline, along which dimension chains run.

import type { Vec2 } from '../../../room/geometry.ts'
import type { Box } from '../../../room/outlines.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import type { SheetBox, SheetPoint } from '../../base/boxes.ts'

export type SideName = 'top' | 'bottom' | 'left' | 'right'

export interface Side {
  name: SideName
  /** Away from the outline. */
  out: SheetPoint
  /** Along the side. */
  dir: SheetPoint
}

export const SIDES: readonly Side[] = [
  { name: 'top', out: [0, -1], dir: [1, 0] },
  { name: 'bottom', out: [0, 1], dir: [1, 0] },
  { name: 'left', out: [-1, 0], dir: [0, 1] },
  { name: 'right', out: [1, 0], dir: [0, 1] },
]

/** Where a chain along the side begins to measure. */
export function sideOrigin({ x0, y0, x1, y1 }: SheetBox, { name }: Side): SheetPoint {
  return [name === 'right' ? x1 : x0, name === 'bottom' ? y1 : y0]
}

/** The side of the bounds along which the wall lies, at most `within` mm further in; else null. */
export function sideOf(wall: PlacedWall, bounds: Box, within: number): SideName | null {
  const isAt = (value: (point: Vec2) => number, edge: number): boolean =>
    Math.abs(value(wall.start) - edge) <= within && Math.abs(value(wall.end) - edge) <= within
  const x = (point: Vec2) => point.x
  const y = (point: Vec2) => point.y
  if (isAt(y, bounds.minY)) return 'top'
  if (isAt(y, bounds.maxY)) return 'bottom'
  if (isAt(x, bounds.minX)) return 'left'
  return isAt(x, bounds.maxX) ? 'right' : null
}

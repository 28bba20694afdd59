// An even grid of spots over a room's rectangles. Millimetres.
// A grid is whole, so it can hold more spots than were asked for: five in 4 by 3 metres give 2 × 3.

import { distance, type Polygon, pointInPolygon, type Vec2 } from '../../room/geometry.ts'
import { leastBy, sum } from '../../room/lists.ts'
import { areaOf, shortSide } from '../../routes/room-legs.ts'
import { LIGHT_CLEARANCE } from './ceiling-spots.ts'
import type { UsableRect } from './usable-rects.ts'

export interface SpotGrid {
  points: readonly Vec2[]
  /** Of the grid in the largest rectangle. */
  rows: number
  columns: number
}

/** Spots go into narrower rectangles only when there are no others. */
const MIN_SPOT_SIDE = 800

/** From the wall to the first spot. */
const MIN_MARGIN = 500
const MAX_MARGIN = 700

/** What a spot beyond the asked number costs a grid, against cells that are not square. */
const EXTRA_SPOT = 0.5

/** `count` spots, without those outside the room, too near to another one, or refused by `accept`. */
export function spotGrid(
  rects: readonly UsableRect[],
  corners: Polygon,
  count: number,
  accept: (point: Vec2) => boolean,
): SpotGrid {
  const wide = rects.filter((rect) => shortSide(rect) >= MIN_SPOT_SIDE)
  const used = wide.length > 0 ? wide : rects
  const largest = Math.max(0, ...used.map(areaOf))

  const points: Vec2[] = []
  let size = { rows: 0, columns: 0 }
  if (largest === 0 || count <= 0) return { points, ...size }

  const shares = sharedByArea(used, count)
  used.forEach((rect, i) => {
    if (shares[i] === 0) return
    const grid = gridIn(rect, shares[i]!)
    if (areaOf(rect) === largest) size = { rows: grid.rows, columns: grid.columns }
    for (const point of grid.points) {
      const isApart = points.every((other) => distance(other, point) >= LIGHT_CLEARANCE)
      if (isApart && pointInPolygon(point, corners) && accept(point)) points.push(point)
    }
  })
  return { points, ...size }
}

/** Whole spots for each rectangle; those left over go to the largest remainders. */
function sharedByArea(rects: readonly UsableRect[], count: number): number[] {
  const total = sum(rects.map(areaOf))
  const exact = rects.map((rect) => (count * areaOf(rect)) / total)
  const shares = exact.map(Math.floor)
  const byRemainder = exact
    .map((share, i) => ({ i, remainder: share - Math.floor(share) }))
    .sort((a, b) => b.remainder - a.remainder)
  for (const { i } of byRemainder.slice(0, count - sum(shares))) shares[i]! += 1
  return shares
}

/** The grid of at least `count` spots whose cells come nearest to squares, row by row. */
export function gridIn({ x0, y0, x1, y1 }: UsableRect, count: number): SpotGrid {
  const width = x1 - x0
  const height = y1 - y0
  const sizes = Array.from({ length: count }, (_, i) => {
    const columns = i + 1
    return { columns, rows: Math.ceil(count / columns) }
  })
  const { rows, columns } = leastBy(
    sizes,
    ({ rows, columns }) => {
      const cell = [width / columns, height / rows]
      const stretch = Math.max(...cell) / Math.min(...cell) - 1
      return stretch + EXTRA_SPOT * (columns * rows - count)
    },
    1e-9,
  )!
  const xs = axisPositions(x0, width, columns)
  const points = axisPositions(y0, height, rows).flatMap((y) => xs.map((x) => ({ x, y })))
  return { points, rows, columns }
}

/** Even places along a side: half a step from its ends, but neither too near a wall nor too far. */
export function axisPositions(start: number, span: number, count: number): number[] {
  const margin = Math.min(Math.max(span / (2 * count), MIN_MARGIN), MAX_MARGIN)
  const inMiddles = count <= 1 || 2 * margin >= span
  return Array.from({ length: Math.max(1, count) }, (_, i) =>
    inMiddles
      ? start + (span * (i + 0.5)) / Math.max(1, count)
      : start + margin + ((span - 2 * margin) * i) / (count - 1),
  )
}

// The rectangles of a room over which ceiling lights are spread. Millimetres of the room's outline.
// No room measured by hand is quite square, so a wall that leans by up to two degrees counts as
// straight; the outline without the lean is cut.
//
//   ┌───────────────┐
//   │               │
//   ├───────┬───────┘
//   │       │
//   └───────┘

import { midpoint, type Polygon, pointInPolygon, rad, type Vec2 } from '../../room/geometry.ts'
import { leastBy, sum } from '../../room/lists.ts'
import { bbox } from '../../room/outlines.ts'
import { areaOf, type Rectangle, rectangles, shortSide } from '../../routes/room-legs.ts'

export type UsableRect = Rectangle

/** Narrower pieces are niches. */
const MIN_SIDE = 500
const MAX_LEAN = Math.tan(rad(2))

/** One rectangle around the whole room when a wall stands askew. */
export function usableRects(corners: Polygon): UsableRect[] {
  const straight = straightened(corners)
  if (!straight) {
    const { minX, minY, maxX, maxY } = bbox(corners)
    return [{ x0: minX, y0: minY, x1: maxX, y1: maxY }]
  }
  return rectangles(straight).filter((rect) => shortSide(rect) >= MIN_SIDE)
}

/** The middle of the largest rectangle, else of the whole room; null when neither lies inside. */
export function centerOf(rects: readonly UsableRect[], corners: Polygon): Vec2 | null {
  const largest = leastBy(rects, (rect) => -areaOf(rect))
  const { minX, minY, maxX, maxY } = bbox(corners)
  const whole = { x0: minX, y0: minY, x1: maxX, y1: maxY }
  const centers = [...(largest ? [largest] : []), whole].map(({ x0, y0, x1, y1 }) =>
    midpoint({ x: x0, y: y0 }, { x: x1, y: y1 }),
  )
  return centers.find((center) => pointInPolygon(center, corners)) ?? null
}

/** The outline in whole millimetres with each edge along an axis; null when one runs askew. */
function straightened(corners: Polygon): Vec2[] | null {
  const edges = corners.map((corner, i) => {
    const next = corners[(i + 1) % corners.length]!
    const width = Math.abs(next.x - corner.x)
    const height = Math.abs(next.y - corner.y)
    const lean = Math.min(width, height)
    const runs = lean < 1 || lean <= Math.max(width, height) * MAX_LEAN
    return { upright: height >= width, runs }
  })
  if (!edges.every(({ runs }) => runs)) return null

  const xs = shared(
    corners.map(({ x }) => x),
    edges.map(({ upright }) => upright),
  )
  const ys = shared(
    corners.map(({ y }) => y),
    edges.map(({ upright }) => !upright),
  )
  return corners.map((_, i) => ({ x: xs[i]!, y: ys[i]! }))
}

/** Corners that an edge joins get the mean of their values; `joined[i]` joins corner i to the next. */
function shared(values: readonly number[], joined: readonly boolean[]): number[] {
  const count = values.length
  const result = [...values]
  // An outline closes, so some edge runs the other way and parts the corners.
  const first = joined.indexOf(false) + 1
  let run: number[] = []
  for (let i = 0; i < count; i++) {
    const corner = (first + i) % count
    run.push(corner)
    if (joined[corner]) continue

    const mean = Math.round(sum(run.map((member) => values[member]!)) / run.length)
    for (const member of run) result[member] = mean
    run = []
  }
  return result
}

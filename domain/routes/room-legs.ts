// The straight legs of a corridor or hall, along whose middle cables run.
// Works in a room's own frame: x along its longest wall, y a quarter turn left of it.
//
//   ┌───────────────┐
//   │ leg 1         │
//   │       ┌───────┘
//   │ leg 2 │
//   └───────┘

import { dot, type Polygon, type Vec2, type WallLine } from '../room/geometry.ts'

/** A room's own axes. */
export interface RoomFrame {
  e1: Vec2
  e2: Vec2
  /** Every wall runs along one of the axes. */
  orthogonal: boolean
}

export interface Leg {
  x0: number
  y0: number
  x1: number
  y1: number
}

/** Coordinates nearer than this count as one, mm. */
export const SAME_LINE_MM = 0.01

/** Narrower pieces of a room are niches, not legs. */
const MIN_LEG_WIDTH = 600

/** How far a wall's direction may miss an axis and still run along it. */
const AXIS_SLACK = 0.001

export function frameOf(walls: readonly (WallLine & { length: number })[]): RoomFrame {
  let longest = walls[0]
  for (const wall of walls) if (longest && wall.length > longest.length) longest = wall

  const e1 = longest?.dir ?? { x: 1, y: 0 }
  const orthogonal = walls.every(({ dir }) => runsAcross(dir, e1) || runsAlong(dir, e1))
  return { e1, e2: { x: -e1.y, y: e1.x }, orthogonal }
}

export function runsAlong(dir: Vec2, axis: Vec2): boolean {
  return Math.abs(dot(dir, axis)) > 1 - AXIS_SLACK
}

export function runsAcross(dir: Vec2, axis: Vec2): boolean {
  return Math.abs(dot(dir, axis)) < AXIS_SLACK
}

export function toFrame({ e1, e2 }: RoomFrame, point: Vec2): Vec2 {
  return { x: dot(point, e1), y: dot(point, e2) }
}

/** Ascending, with values that count as one standing once. */
export function uniqueSorted(values: readonly number[]): number[] {
  const unique: number[] = []
  for (const value of [...values].sort((a, b) => a - b)) {
    const last = unique.at(-1)
    if (last === undefined || value - last > SAME_LINE_MM) unique.push(value)
  }
  return unique
}

export function isLevel(leg: Leg): boolean {
  return leg.x1 - leg.x0 >= leg.y1 - leg.y0
}

/** The outline cut into few large rectangles, of which the wide ones are legs. */
export function legs(outline: Polygon): Leg[] {
  const upright = slabs(outline)
  const swapped = slabs(outline.map(({ x, y }) => ({ x: y, y: x }))).map(
    ({ x0, y0, x1, y1 }): Leg => ({ x0: y0, y0: x0, x1: y1, y1: x1 }),
  )
  const uprightWins =
    upright.length === swapped.length
      ? largestArea(upright) >= largestArea(swapped)
      : upright.length < swapped.length
  return (uprightWins ? upright : swapped).filter(
    ({ x0, y0, x1, y1 }) => Math.min(x1 - x0, y1 - y0) >= MIN_LEG_WIDTH,
  )
}

function largestArea(rectangles: readonly Leg[]): number {
  return Math.max(0, ...rectangles.map(({ x0, y0, x1, y1 }) => (x1 - x0) * (y1 - y0)))
}

/** Rectangles between the outline's vertices, joined along x where they continue each other. */
function slabs(outline: Polygon): Leg[] {
  const closed: Leg[] = []
  let open: Leg[] = []
  const xs = uniqueSorted(outline.map(({ x }) => x))
  for (let i = 0; i + 1 < xs.length; i++) {
    const x0 = xs[i]!
    const x1 = xs[i + 1]!
    if (x1 - x0 < 1) continue

    const continued = new Set<Leg>()
    const current = stretchesAt(outline, (x0 + x1) / 2).map(([y0, y1]): Leg => {
      const previous = open.find(
        (leg) => !continued.has(leg) && Math.abs(leg.y0 - y0) < 1 && Math.abs(leg.y1 - y1) < 1,
      )
      if (!previous) return { x0, y0, x1, y1 }
      continued.add(previous)
      previous.x1 = x1
      return previous
    })
    closed.push(...open.filter((leg) => !continued.has(leg)))
    open = current
  }
  return [...closed, ...open]
}

/** Where the vertical line at `x` runs inside the outline. */
function stretchesAt(outline: Polygon, x: number): [number, number][] {
  const crossings: number[] = []
  outline.forEach((p, i) => {
    const q = outline[(i + 1) % outline.length]!
    if (p.x > x !== q.x > x) crossings.push(p.y + ((x - p.x) * (q.y - p.y)) / (q.x - p.x))
  })
  crossings.sort((a, b) => a - b)

  const stretches: [number, number][] = []
  for (let i = 0; i + 1 < crossings.length; i += 2) {
    stretches.push([crossings[i]!, crossings[i + 1]!])
  }
  return stretches
}

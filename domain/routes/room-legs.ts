// Rooms cut into rectangles: the straight legs of a corridor or hall, along whose middle cables run.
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

/** Along the axes; x0 < x1 and y0 < y1. */
export interface Rectangle {
  x0: number
  y0: number
  x1: number
  y1: number
}

export type Leg = Rectangle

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

/** The wide pieces of a room whose walls run along the axes. */
export function legs(outline: Polygon): Leg[] {
  return rectangles(outline).filter((leg) => shortSide(leg) >= MIN_LEG_WIDTH)
}

/** An outline whose edges run along the axes, cut into few large rectangles. */
export function rectangles(outline: Polygon): Rectangle[] {
  const upright = slabs(outline)
  const swapped = slabs(outline.map(({ x, y }) => ({ x: y, y: x }))).map(
    ({ x0, y0, x1, y1 }): Rectangle => ({ x0: y0, y0: x0, x1: y1, y1: x1 }),
  )
  const uprightWins =
    upright.length === swapped.length
      ? largestArea(upright) >= largestArea(swapped)
      : upright.length < swapped.length
  return uprightWins ? upright : swapped
}

export function shortSide({ x0, y0, x1, y1 }: Rectangle): number {
  return Math.min(x1 - x0, y1 - y0)
}

export function areaOf({ x0, y0, x1, y1 }: Rectangle): number {
  return (x1 - x0) * (y1 - y0)
}

function largestArea(rectangles: readonly Rectangle[]): number {
  return Math.max(0, ...rectangles.map(areaOf))
}

/** Rectangles between the outline's vertices, joined along x where they continue each other. */
function slabs(outline: Polygon): Rectangle[] {
  const closed: Rectangle[] = []
  let open: Rectangle[] = []
  const xs = uniqueSorted(outline.map(({ x }) => x))
  for (let i = 0; i + 1 < xs.length; i++) {
    const x0 = xs[i]!
    const x1 = xs[i + 1]!
    if (x1 - x0 < 1) continue

    const continued = new Set<Rectangle>()
    const current = stretchesAt(outline, (x0 + x1) / 2).map(([y0, y1]): Rectangle => {
      const previous = open.find(
        (known) =>
          !continued.has(known) && Math.abs(known.y0 - y0) < 1 && Math.abs(known.y1 - y1) < 1,
      )
      if (!previous) return { x0, y0, x1, y1 }
      continued.add(previous)
      previous.x1 = x1
      return previous
    })
    closed.push(...open.filter((known) => !continued.has(known)))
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

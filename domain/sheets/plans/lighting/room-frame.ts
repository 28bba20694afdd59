// A room's own directions, by which its ceiling lights stand in rows, and where straight lines run inside
// its outline. Plan millimetres.

import { dot, eachEdge, type Polygon, type Vec2 } from '../../../room/geometry.ts'
import type { BlockRoom } from '../block.ts'

/** Two unit vectors: along the longest wall, to the right or down the sheet, and across it. */
export interface RoomAxes {
  e1: Vec2
  e2: Vec2
}

export type Interval = readonly [lo: number, hi: number]

export function roomAxes({ placed }: BlockRoom): RoomAxes {
  const [first, ...others] = placed.walls
  const longest = others.reduce((best, wall) => (wall.length > best.length ? wall : best), first!)
  const { x, y } = first ? longest.dir : { x: 1, y: 0 }
  const isReversed = Math.abs(x) >= Math.abs(y) ? x < 0 : y < 0
  const e1 = isReversed ? { x: -x, y: -y } : { x, y }
  return { e1: withoutNoise(e1), e2: withoutNoise({ x: -e1.y, y: e1.x }) }
}

function withoutNoise({ x, y }: Vec2): Vec2 {
  const clean = (value: number) => (Math.abs(value) < 1e-9 ? 0 : value)
  return { x: clean(x), y: clean(y) }
}

/** Half a millimetre beside a row of lights the line meets no corner that is in line with them. */
const OFF_CORNERS_MM = 0.5

/** Where the line at `c` along `across` runs inside the outline, measured along `along`. */
export function scanline(outline: Polygon, along: Vec2, across: Vec2, c: number): Interval[] {
  const crossings: number[] = []
  eachEdge(outline, (p, q) => {
    const fromLine = dot(p, across) - c - OFF_CORNERS_MM
    const toLine = dot(q, across) - c - OFF_CORNERS_MM
    if (fromLine >= 0 === toLine >= 0) return

    const [start, end] = [dot(p, along), dot(q, along)]
    crossings.push(start + ((end - start) * fromLine) / (fromLine - toLine))
  })
  crossings.sort((a, b) => a - b)
  return crossings.flatMap((lo, i) => {
    const hi = crossings[i + 1]
    return i % 2 === 0 && hi !== undefined ? [[lo, hi] as const] : []
  })
}

export function isWithin([lo, hi]: Interval, value: number): boolean {
  return value >= lo - 1 && value <= hi + 1
}

/** Groups of items whose keys follow each other closely, by rising key. */
export function clusters<Item>(
  items: readonly Item[],
  keyOf: (item: Item) => number,
  tolerance: number,
): [Item, ...Item[]][] {
  const groups: [Item, ...Item[]][] = []
  for (const item of items.toSorted((a, b) => keyOf(a) - keyOf(b))) {
    const group = groups.at(-1)
    if (group && keyOf(item) - keyOf(group.at(-1)!) <= tolerance) group.push(item)
    else groups.push([item])
  }
  return groups
}

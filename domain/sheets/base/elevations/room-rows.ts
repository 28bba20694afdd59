// Packs the views of a room's walls into rows, and rows into pages, in the walk around the room.
// Sheet millimetres.

import { sum } from '../../../room/lists.ts'
import { FRAME } from '../frames.ts'
import { wallElevationExtent } from './extent.ts'
import type { WallElevation } from './wall-data.ts'

/** Where the elevations stand, left of the column with title, key plan and notes. */
export const ELEV_AREA = { x0: FRAME.x0 + 6, y0: FRAME.y0 + 3, x1: 319, y1: FRAME.y1 - 16 }

const AREA_WIDTH = ELEV_AREA.x1 - ELEV_AREA.x0
const AREA_HEIGHT = ELEV_AREA.y1 - ELEV_AREA.y0

/** Least distances of views in a row, and of rows. */
export const ROW_GAP = 3
export const ROW_SPACING = 2

/** More walls than this are cut into rows as they come, not in every possible way. */
const MOST_WALLS_TO_TRY = 14

/** Rows of indices into the room's walls. */
export type Rows = number[][]

interface Footprint {
  width: number
  height: number
}

export function footprintOf(elevation: WallElevation, scale: number): Footprint {
  const { left, right, top, bottom, w, h } = wallElevationExtent(elevation, scale)
  return { width: left + w + right, height: top + h + bottom }
}

/** The fewest and then the narrowest rows in which the walls of `order` fit one page; null for none. */
export function layoutRows(
  walls: readonly WallElevation[],
  order: readonly number[],
  scale: number,
): Rows | null {
  return rowsOfFootprints(
    order,
    order.map((index) => footprintOf(walls[index]!, scale)),
  )
}

/** Whether a new row starts with the view at this position. */
type StartsRow = (position: number) => boolean

/** `layoutRows` for views whose sizes are known. */
function rowsOfFootprints(order: readonly number[], footprints: readonly Footprint[]): Rows | null {
  if (order.length === 0) return []
  if (order.length > MOST_WALLS_TO_TRY) {
    const startsRow = filledRows(footprints)
    return widestRow(footprints, startsRow) === null ? null : cutInto(order, startsRow)
  }

  let best: StartsRow | null = null
  let fewest = Infinity
  let narrowest = Infinity
  // Each bit is a gap between two views: set where one row ends and the next begins.
  for (let cuts = 0; cuts < 2 ** (order.length - 1); cuts++) {
    const count = bitCount(cuts)
    if (count > fewest) continue

    const startsRow: StartsRow = (position) => ((cuts >> (position - 1)) & 1) === 1
    const width = widestRow(footprints, startsRow)
    if (width === null || (count === fewest && width >= narrowest - 1e-6)) continue
    best = startsRow
    fewest = count
    narrowest = width
  }
  return best && cutInto(order, best)
}

function bitCount(bits: number): number {
  let count = 0
  for (let rest = bits; rest > 0; rest >>= 1) count += rest & 1
  return count
}

/** The width of the widest row, or null when the rows don't fit the page. */
function widestRow(footprints: readonly Footprint[], startsRow: StartsRow): number | null {
  let widest = 0
  let rowWidth = -ROW_GAP
  let rowHeight = 0
  let height = 0
  for (let i = 0; i < footprints.length; i++) {
    if (i > 0 && startsRow(i)) {
      height += rowHeight + ROW_SPACING
      rowWidth = -ROW_GAP
      rowHeight = 0
    }
    rowWidth += ROW_GAP + footprints[i]!.width
    rowHeight = Math.max(rowHeight, footprints[i]!.height)
    widest = Math.max(widest, rowWidth)
    if (widest > AREA_WIDTH || height + rowHeight > AREA_HEIGHT) return null
  }
  return widest
}

/** Each row takes as many views as fit it. */
function filledRows(footprints: readonly Footprint[]): StartsRow {
  const starts = new Set<number>()
  let rowWidth = -ROW_GAP
  footprints.forEach(({ width }, i) => {
    rowWidth += ROW_GAP + width
    if (i === 0 || rowWidth <= AREA_WIDTH) return
    starts.add(i)
    rowWidth = width
  })
  return (position) => starts.has(position)
}

function cutInto(order: readonly number[], startsRow: StartsRow): Rows {
  const rows: Rows = []
  order.forEach((index, i) => {
    if (i === 0 || startsRow(i)) rows.push([index])
    else rows.at(-1)!.push(index)
  })
  return rows
}

/** Cuts `order` into `pages` runs whose widths differ least; null when they can't all fit a page. */
export function splitPages(
  walls: readonly WallElevation[],
  order: readonly number[],
  pages: number,
  scale: number,
): Rows[] | null {
  return pageSplitter(walls, order, scale)(pages)
}

/** `splitPages` for several numbers of pages. */
export function pageSplitter(
  walls: readonly WallElevation[],
  order: readonly number[],
  scale: number,
): (pages: number) => Rows[] | null {
  const count = order.length
  const footprints = order.map((index) => footprintOf(walls[index]!, scale))
  const widthOf = (from: number, to: number) =>
    sum(footprints.slice(from, to).map(({ width }) => width))

  const rowsOf = remembered((from, to) =>
    rowsOfFootprints(order.slice(from, to), footprints.slice(from, to)),
  )
  /** The least width of the widest page when the views from `from` on fill so many pages. */
  const bestWidth = remembered((from, pages): number => {
    if (pages === 0) return from === count ? 0 : Infinity
    let best = Infinity
    for (let to = from + 1; to <= count - pages + 1 && rowsOf(from, to); to++) {
      best = Math.min(best, Math.max(widthOf(from, to), bestWidth(to, pages - 1)))
    }
    return best
  })

  return (pages) => {
    const target = bestWidth(0, pages)
    if (pages > count || target === Infinity) return null

    // Of equally good splits the one with the shortest first pages.
    const split: Rows[] = []
    let from = 0
    for (let left = pages; left > 0; left--) {
      let to = from + 1
      while (widthOf(from, to) > target || bestWidth(to, left - 1) > target) to++
      split.push(rowsOf(from, to)!)
      from = to
    }
    return split
  }
}

/** The function's results, each worked out once. */
function remembered<Result>(
  work: (a: number, b: number) => Result,
): (a: number, b: number) => Result {
  const results = new Map<number, Result>()
  return (a, b) => {
    const key = a * 10_000 + b
    if (!results.has(key)) results.set(key, work(a, b))
    return results.get(key)!
  }
}

// Finds what lies near a place on a sheet without looking at all that is on it.

import type { SheetBox } from './boxes.ts'

/** Sheet millimetres. */
const CELL = 8
const ROWS = 4096

/** Whether any item whose box touches this one passes the test. An item may be tested more than once. */
export type NearbyQuery<Item> = (box: SheetBox, test: (item: Item) => boolean) => boolean

export function gridIndex<Item>(
  items: Iterable<Item>,
  boxOf: (item: Item) => SheetBox,
): NearbyQuery<Item> {
  const cells = new Map<number, { item: Item; box: SheetBox }[]>()
  for (const item of items) {
    const entry = { item, box: boxOf(item) }
    const { left, right, top, bottom } = rangeOf(entry.box)
    for (let column = left; column <= right; column++) {
      for (let row = top; row <= bottom; row++) {
        const cell = column * ROWS + row
        const known = cells.get(cell)
        if (known) known.push(entry)
        else cells.set(cell, [entry])
      }
    }
  }
  return (near, test) => {
    const { left, right, top, bottom } = rangeOf(near)
    for (let column = left; column <= right; column++) {
      for (let row = top; row <= bottom; row++) {
        for (const { item, box } of cells.get(column * ROWS + row) ?? NOTHING) {
          const isApart =
            box.x1 < near.x0 || box.x0 > near.x1 || box.y1 < near.y0 || box.y0 > near.y1
          if (!isApart && test(item)) return true
        }
      }
    }
    return false
  }
}

const NOTHING: readonly never[] = []

function rangeOf({ x0, y0, x1, y1 }: SheetBox) {
  return {
    left: Math.floor(x0 / CELL),
    right: Math.floor(x1 / CELL),
    top: Math.floor(y0 / CELL),
    bottom: Math.floor(y1 / CELL),
  }
}

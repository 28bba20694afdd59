// What is taken on a sheet, found without looking through all of it.

import { boxesOverlap, inflate, type SheetBox } from '../../base/boxes.ts'
import { gridIndex } from '../../base/grid-index.ts'
import type { Sheet } from '../../base/sheet.ts'

export interface FreeIndex {
  /** As the sheet's own `isFree`. */
  free: (box: SheetBox, margin: number) => boolean
  /** What takes the place, each once. */
  hits: (box: SheetBox, margin: number) => SheetBox[]
}

/**
 * What is taken on the sheet, but for the given boxes. Places that are taken later count too; they are few
 * and are looked through one by one.
 */
export function freeIndex(sheet: Sheet, leftOut: ReadonlySet<SheetBox> = new Set()): FreeIndex {
  const { occupied, width, height } = sheet
  const indexed = occupied.length
  const near = gridIndex(
    occupied.filter((box) => !leftOut.has(box)),
    (box) => box,
  )
  const isTaken = (box: SheetBox, margin: number, visit: (taken: SheetBox) => boolean): boolean => {
    const test = (taken: SheetBox): boolean => boxesOverlap(taken, box, margin) && visit(taken)
    if (near(inflate(box, margin), test)) return true
    for (let i = indexed; i < occupied.length; i++) if (test(occupied[i]!)) return true
    return false
  }
  return {
    free: (box, margin) => {
      const isOnSheet = box.x0 >= 0 && box.y0 >= 0 && box.x1 <= width && box.y1 <= height
      return isOnSheet && !isTaken(box, margin, () => true)
    },
    hits: (box, margin) => {
      const found = new Set<SheetBox>()
      isTaken(box, margin, (taken) => {
        found.add(taken)
        return false
      })
      return [...found]
    },
  }
}

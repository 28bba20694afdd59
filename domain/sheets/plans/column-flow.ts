// Lets the parts of a long column go on in further columns. Sheet millimetres.

import type { SheetBox } from '../base/boxes.ts'
import type { Sheet } from '../base/sheet.ts'

/** A table, or one note. */
export interface ColumnPart {
  /** Left over it, unless it opens a column. */
  gap: number
  height: number
  draw: (sheet: Sheet, x: number, y: number) => void
  /** As much of it as this height has room for, and the rest; null when it stays whole. */
  split?: (height: number) => readonly [ColumnPart, ColumnPart] | null
}

export interface PlacedPart {
  part: ColumnPart
  x: number
  y: number
}

/**
 * The parts in the columns, one after the other; null when these have no room for all. Parts are split only
 * when that is allowed.
 */
export function flow(
  parts: readonly ColumnPart[],
  columns: readonly SheetBox[],
  maySplit = false,
): PlacedPart[] | null {
  const placed: PlacedPart[] = []
  const pending = [...parts]
  let column = 0
  let y = columns[0]?.y0 ?? 0
  for (let part = pending.shift(); part; part = pending.shift()) {
    const here = columns[column]
    if (!here) return null

    const top = y + (y === here.y0 ? 0 : part.gap)
    if (top + part.height <= here.y1) {
      placed.push({ part, x: here.x0, y: top })
      y = top + part.height
      continue
    }
    const pieces = maySplit ? part.split?.(here.y1 - top) : null
    if (pieces) placed.push({ part: pieces[0], x: here.x0, y: top })
    pending.unshift(pieces ? pieces[1] : part)
    column++
    y = columns[column]?.y0 ?? 0
  }
  return placed
}

// Lets the parts of a long column go on in further columns. Sheet millimetres.

import type { SheetBox } from '../base/boxes.ts'
import type { Sheet } from '../base/sheet.ts'

/** A table, or one note. */
export interface ColumnPart {
  /** Left over it, unless it opens a column. */
  gap: number
  height: number
  draw: (sheet: Sheet, x: number, y: number) => void
}

export interface PlacedPart {
  part: ColumnPart
  x: number
  y: number
}

/** The parts in the columns, one after the other; null when these have no room for all. */
export function flow(
  parts: readonly ColumnPart[],
  columns: readonly SheetBox[],
): PlacedPart[] | null {
  const placed: PlacedPart[] = []
  let column = 0
  let y = columns[0]?.y0 ?? 0
  for (const part of parts) {
    const isFirst = () => y === columns[column]?.y0
    const top = () => y + (isFirst() ? 0 : part.gap)
    while (column < columns.length && top() + part.height > columns[column]!.y1) {
      column++
      y = columns[column]?.y0 ?? 0
    }
    const here = columns[column]
    if (!here) return null

    placed.push({ part, x: here.x0, y: top() })
    y = top() + part.height
  }
  return placed
}

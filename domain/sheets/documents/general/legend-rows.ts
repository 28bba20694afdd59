// The rows of a legend, as those who explain symbols hand them to whoever lays the legend out.

import type { Sheet } from '../../base/sheet.ts'
import { drawMarks, type Mark } from '../../base/symbol-marks.ts'

export type LegendRow = LegendSection | LegendSymbol

export interface LegendSection {
  section: string
}

export interface LegendSymbol {
  /** Draws the symbol around the middle of its cell. */
  draw: (x: number, y: number) => void
  label: string
  /** The least height of the row, where the symbol is a tall one. */
  h?: number
}

/** A row whose symbol is drawn with these marks. */
export function symbol(
  sheet: Sheet,
  marks: readonly Mark[],
  color: string,
  label: string,
  h?: number,
): LegendSymbol {
  return { draw: (x, y) => drawMarks(sheet, x, y, marks, color), label, ...(h && { h }) }
}

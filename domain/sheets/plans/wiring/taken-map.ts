// Maps of a sheet in small cells, on which one look tells that a place is taken or lies across a wall.
// They see no more than a quarter of a millimetre: where they see nothing, a closer look must follow.

import type { SheetBox } from '../../base/boxes.ts'
import { edgesOf, type SheetPolygon } from './polygons.ts'

/** Cells in a millimetre. */
const FINENESS = 2

/** The cells of a sheet, some of them marked. */
export class CellMap {
  readonly columns: number
  readonly rows: number
  readonly cells: Uint8Array
  /** How many cells are marked above and to the left of each corner. */
  #sums: Int32Array | null = null

  constructor(width: number, height: number) {
    this.columns = Math.ceil(width * FINENESS)
    this.rows = Math.ceil(height * FINENESS)
    this.cells = new Uint8Array(this.columns * this.rows)
  }

  mark(row: number, from: number, to: number, value: number): void {
    const [left, right] = [Math.max(0, from), Math.min(this.columns, to)]
    if (row < 0 || row >= this.rows || left >= right) return
    this.cells.fill(value, row * this.columns + left, row * this.columns + right)
  }

  valueAt(x: number, y: number): number {
    return this.cells[Math.floor(y * FINENESS) * this.columns + Math.floor(x * FINENESS)] ?? 0
  }

  hasMarksIn({ x0, y0, x1, y1 }: SheetBox): boolean {
    this.#sums ??= this.#summedUp()
    const left = Math.max(0, Math.floor(x0 * FINENESS))
    const right = Math.min(this.columns, Math.ceil(x1 * FINENESS))
    const top = Math.max(0, Math.floor(y0 * FINENESS)) * (this.columns + 1)
    const bottom = Math.min(this.rows, Math.ceil(y1 * FINENESS)) * (this.columns + 1)
    const sums = this.#sums
    return sums[bottom + right]! - sums[top + right]! - sums[bottom + left]! + sums[top + left]! > 0
  }

  #summedUp(): Int32Array {
    const stride = this.columns + 1
    const sums = new Int32Array(stride * (this.rows + 1))
    for (let row = 0; row < this.rows; row++) {
      let inRow = 0
      for (let column = 0; column < this.columns; column++) {
        if (this.cells[row * this.columns + column]! > 0) inRow++
        const corner = (row + 1) * stride + column + 1
        sums[corner] = inRow + sums[corner - stride]!
      }
    }
    return sums
  }
}

/** Answers for places whether anything takes a whole cell of them. */
export function takenMap(width: number, height: number, taken: Iterable<SheetBox>): CellMap {
  const map = new CellMap(width, height)
  for (const { x0, y0, x1, y1 } of taken) {
    const [left, right] = [Math.ceil(x0 * FINENESS), Math.floor(x1 * FINENESS)]
    for (let row = Math.ceil(y0 * FINENESS); row < Math.floor(y1 * FINENESS); row++) {
      map.mark(row, left, right, 1)
    }
  }
  return map
}

/** Each cell with the number of its room, from 1; 0 outside of all rooms. */
export function roomMap(width: number, height: number, rooms: readonly SheetPolygon[]): CellMap {
  const map = new CellMap(width, height)
  rooms.forEach((room, i) => {
    for (let row = 0; row < map.rows; row++) {
      const y = (row + 0.5) / FINENESS
      const crossings = edgesOf(room)
        .filter(([[, ay], [, by]]) => ay > y !== by > y)
        .map(([[ax, ay], [bx, by]]) => ax + ((y - ay) / (by - ay)) * (bx - ax))
        .sort((a, b) => a - b)
      for (let k = 0; k + 1 < crossings.length; k += 2) {
        const [from, to] = [crossings[k]!, crossings[k + 1]!]
        map.mark(row, Math.round(from * FINENESS), Math.round(to * FINENESS), i + 1)
      }
    }
  })
  return map
}

// The shelf of a label: a level line at the leader's end with the label's rows, the first one over it.
//
//          ВВГнг-LS 3×2,5 (гр.3, 4)
//        ╱──────────────────────────
//       ╱  2каб. ВВГнг-LS 3×1,5 (гр.6)

import type { SheetBox, SheetPoint } from '../../base/boxes.ts'
import type { Segment } from '../../base/segments.ts'
import type { Sheet } from '../../base/sheet.ts'
import { textWidth } from '../../base/text.ts'
import { CABLE_LABEL_H } from './net-groups.ts'
import { meets, moved, towards } from './vectors.ts'

/** Between the baselines of rows under the shelf. */
const ROW = 1.45 * CABLE_LABEL_H
/** How much longer the shelf is than its widest row, half of it on each side. */
const SHELF_END = 0.4
const DESCENT = 0.3 * CABLE_LABEL_H
/** Half the length of the strokes that mark named cables. */
export const TICK = 0.6

export class Shelf {
  readonly rows: readonly string[]
  readonly #length: number

  constructor(rows: readonly string[]) {
    this.rows = rows
    this.#length = Math.max(...rows.map((row) => textWidth(row, CABLE_LABEL_H))) + 2 * SHELF_END
  }

  /** The place of the shelf with its rows, from the leader's end to one side. */
  boxAt([x, y]: SheetPoint, isToRight: boolean): SheetBox {
    const x0 = isToRight ? x : x - this.#length
    const below = (this.rows.length - 1) * ROW + DESCENT
    return { x0, y0: y - 0.45 - CABLE_LABEL_H, x1: x0 + this.#length, y1: y + 0.45 + below }
  }
}

/** The stroke that marks a named cable, at right angles to the leader. */
function tickAt(middle: SheetPoint, way: SheetPoint): Segment {
  const across: SheetPoint = [-way[1], way[0]]
  return [moved(middle, across, -TICK), moved(middle, across, TICK)]
}

export interface Leader {
  /** From the cables to the shelf, with a bend or without. */
  path: readonly SheetPoint[]
  /** Where it crosses the cables that the label names. */
  crossings: readonly SheetPoint[]
  box: SheetBox
}

/** A label with its leader, as it was drawn. */
export interface DrawnLabel {
  path: readonly SheetPoint[]
  /** The middles of its strokes across the cables that it names. */
  ticks: readonly SheetPoint[]
  box: SheetBox
  /** Its thin lines besides the leader. */
  lines: readonly Segment[]
}

export function drawLeader(sheet: Sheet, leader: Leader, rows: readonly string[]): DrawnLabel {
  const { path, crossings, box } = leader
  const [start, next] = path
  const end = path.at(-1)!
  if (path.length === 2) sheet.line(...start!, ...end)
  else sheet.polyline(path)

  const way = towards(start!, next!)
  const shelf: Segment = [
    [box.x0, end[1]],
    [box.x1, end[1]],
  ]
  // Cables in a harness share one stroke.
  const marked = crossings.filter((at, i) => !crossings.slice(0, i).some((one) => meets(one, at)))
  const lines = [...marked.map((crossing) => tickAt(crossing, way)), shelf]
  for (const [from, to] of lines) sheet.line(...from, ...to)

  const isToRight = box.x0 >= end[0] - 1e-9
  const x = isToRight ? box.x0 + SHELF_END : box.x1 - SHELF_END
  rows.forEach((row, i) => {
    const baseline = i === 0 ? end[1] - 0.5 : end[1] + 0.5 + CABLE_LABEL_H + (i - 1) * ROW
    sheet.text(x, baseline, row, {
      h: CABLE_LABEL_H,
      anchor: isToRight ? 'start' : 'end',
      free: true,
    })
  })
  sheet.occupy(box)
  return { path, ticks: crossings, box, lines }
}

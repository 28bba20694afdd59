// How a callout is laid out once its box is known: its rows in the order in which their leaders don't
// cross, and the leaders from the rows to the items. Sheet millimetres.
//
//     ┌─●──●─┐  items
//       │   ╲
//   ────┘    ╲         H=1100       A row's leader begins at the end of its underline,
//             ╲_______________      on the side of the items.

import { clamp } from '../../../room/geometry.ts'
import { sum } from '../../../room/lists.ts'
import type { SheetBox, SheetPoint } from '../../base/boxes.ts'
import type { LeaderLine } from '../theme.ts'

/** Lines that describe the same things. */
export interface CalloutEntry {
  lines: readonly string[]
  /** What they describe. */
  targets: readonly SheetBox[]
}

export interface Callout {
  entries: readonly CalloutEntry[]
  /** Around all its items. */
  around: SheetBox
  /** From the wall into the room. */
  normal: SheetPoint
}

export const ROW_HEIGHT = 3.1
const UNDERLINE = 0.4

/** Rows stand beside the items of an upright wall, over or under those of a level one. */
export function standsBeside({ normal: [nx, ny] }: Pick<Callout, 'normal'>): boolean {
  return Math.abs(nx) > Math.abs(ny)
}

/** Whether the items lie to the right of the callout. */
export function isLeftOfItems({ around }: Callout, { x0, x1 }: SheetBox): boolean {
  return x0 + x1 < around.x0 + around.x1
}

/** Where the leaders begin. */
export function nearEdge(callout: Callout, box: SheetBox): number {
  return isLeftOfItems(callout, box) ? box.x1 : box.x0
}

/** The underline of a line of text, counted from the top. */
export function underlineOf({ y0 }: SheetBox, line: number): number {
  return y0 + (line + 1) * ROW_HEIGHT - UNDERLINE
}

/** The entries from top to bottom. */
export function orderedEntries(callout: Callout, box: SheetBox): CalloutEntry[] {
  const { entries, normal } = callout
  if (entries.length < 2) return [...entries]

  const near = nearEdge(callout, box)
  const marks = entries.map((entry) => {
    const { targets } = entry
    const x = sum(targets.map(({ x0, x1 }) => x0 + x1)) / (2 * targets.length)
    const y = sum(targets.map(({ y0, y1 }) => y0 + y1)) / (2 * targets.length)
    return { entry, y, across: Math.abs(x - near) }
  })
  const nearestFirst = normal[1] > 0 ? 1 : -1
  marks.sort((a, b) =>
    standsBeside(callout) ? a.y - b.y || a.across - b.across : nearestFirst * (a.across - b.across),
  )
  return marks.map(({ entry }) => entry)
}

export interface Leader {
  line: LeaderLine
  entry: CalloutEntry
}

/** One for each item, from the first line of its entry. */
export function leadersOf(callout: Callout, box: SheetBox): Leader[] {
  const x = nearEdge(callout, box)
  let line = 0
  return orderedEntries(callout, box).flatMap((entry) => {
    const from: SheetPoint = [x, underlineOf(box, line)]
    line += entry.lines.length
    return entry.targets.map(({ x0, y0, x1, y1 }): Leader => {
      const to: SheetPoint = [clamp(from[0], x0, x1), clamp(from[1], y0, y1)]
      return { line: [from, to], entry }
    })
  })
}

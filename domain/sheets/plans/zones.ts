// How a plan sheet is divided: blocks on the left, a column of tables and notes on the right, the title
// block under both. Sheet millimetres.

import type { SheetBox } from '../base/boxes.ts'
import { A3, FRAME, STAMP } from '../base/frames.ts'

/** Where the column begins, and how wide it is. */
export const RIGHT_COLUMN = { x: 322, y: FRAME.y0 + 8, width: 89 }

/** Where blocks may lie. */
export const PLAN_AREA: SheetBox = {
  x0: FRAME.x0 + 4,
  y0: FRAME.y0 + 16,
  x1: RIGHT_COLUMN.x - 4,
  y1: FRAME.y1 - 5,
}

/** The title block with a little air, from which blocks and labels stay away. */
export const STAMP_ZONE: SheetBox = {
  x0: FRAME.x1 - STAMP.width - 3,
  y0: FRAME.y1 - STAMP.height - 3,
  x1: FRAME.x1,
  y1: FRAME.y1,
}

/** Around the plan: the margins of the sheet, and the column. */
export const BORDERS: readonly SheetBox[] = [
  { x0: 0, y0: 0, x1: FRAME.x0, y1: A3.height },
  { x0: FRAME.x0, y0: 0, x1: FRAME.x1, y1: FRAME.y0 },
  { x0: FRAME.x0, y0: FRAME.y1, x1: FRAME.x1, y1: A3.height },
  { x0: RIGHT_COLUMN.x - 1, y0: 0, x1: A3.width, y1: A3.height },
]

// How a plan sheet is divided: blocks on the left, a column of tables and notes on the right, the title
// block under both. Sheet millimetres.

import type { SheetBox } from '../base/boxes.ts'
import { FRAME, STAMP } from '../base/frames.ts'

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

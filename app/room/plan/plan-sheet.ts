// The room's plan on the phone, as large as its canvas allows.

import { boxOfPoints } from '@crew/domain/drawing/boxes'
import { planDrawing } from '@crew/domain/drawing/plan'
import type { Room } from '@crew/domain/records/room'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { CEILING_SYMBOL_SCALE } from '../../drawing/paint'
import type { SheetRequest } from '../../drawing/readable'

const TEXT_PX = 13
const MAX_HEIGHT_PX = 520

/** Walls with their lengths and numbers on both sides of the floor, in text sizes. */
export const AROUND_PLAN = { width: 9.28, height: 9.28 }

export function planSheet(room: Room, solved: SolvedRoom, width: number): SheetRequest {
  const { corners } = solved
  const { minX, minY, maxX, maxY } = boxOfPoints(corners)
  return {
    draw: (textSize) =>
      planDrawing(room, solved, { textSize, ceilingSymbolScale: CEILING_SYMBOL_SCALE }),
    extent: corners.length > 0 ? { width: maxX - minX, height: maxY - minY } : NO_OUTLINE,
    canvas: { width, height: MAX_HEIGHT_PX },
    textPx: TEXT_PX,
  }
}

/** Only a line of text is drawn then. */
const NO_OUTLINE = { width: 1000, height: 1000 }

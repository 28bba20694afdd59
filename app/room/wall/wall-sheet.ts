// A wall's elevation in the editor, as large as its width and the zoom allow.

import type { WallSize } from '@crew/domain/drawing/dragging/wall-coordinates'
import { elevationDrawing } from '@crew/domain/drawing/elevation'
import type { Room } from '@crew/domain/records/room'
import type { SolvedRoom } from '@crew/domain/room/solver'
import type { SheetRequest } from '../../drawing/readable'

/** Sizes are drawn somewhat smaller than other texts: they come out 13 pixels high. */
const TEXT_PX = 15
const MAX_HEIGHT_PX = 420

/** The rows of sizes under a wall and beside it, in text sizes. */
export const AROUND_WALL = { width: 3.1853, height: 5.5 }

export function wallSheet(
  room: Room,
  solved: SolvedRoom,
  wallId: string,
  { length, height }: WallSize,
  frameWidth: number,
  zoom: number,
): SheetRequest {
  return {
    draw: (textSize) => elevationDrawing(room, solved, wallId, { textSize }),
    extent: { width: length, height },
    canvas: { width: frameWidth * zoom, height: MAX_HEIGHT_PX * zoom },
    textPx: TEXT_PX,
  }
}

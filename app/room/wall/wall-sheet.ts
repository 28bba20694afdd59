// A wall's elevation fitted into the editor so that its texts come out 13 pixels high, however long
// or short the wall is and however far it is zoomed in.

import {
  type Drawing,
  elevationDrawing,
  type Room,
  type SolvedRoom,
  type WallSize,
} from '@crew/domain/rooms'
import { type Fit, fitDrawing } from '../drawing/hit-test'

const TEXT_PX = 15
const MAX_HEIGHT_PX = 420

export interface WallSheet extends Fit {
  drawing: Drawing
  /** Of the drawing's texts, mm. */
  textSize: number
}

/** `maxWidth` pixels are the editor's width; the picture grows with the zoom. */
export function wallSheet(
  room: Room,
  solved: SolvedRoom,
  wallId: string,
  { length, height }: WallSize,
  maxWidth: number,
  zoom: number,
): WallSheet {
  const wide = Math.max(1, maxWidth) * zoom
  const high = MAX_HEIGHT_PX * zoom

  // Names and size chains around the wall take room in proportion to the texts. A first drawing
  // tells how much, and from that follows the text size at which the whole fits.
  const around = { x: 0, y: 0 }
  let textSize = 0
  let drawing: Drawing | undefined
  for (let pass = 0; pass < 3; pass++) {
    const next = Math.max(
      1,
      Math.round(
        Math.max(
          (TEXT_PX * length) / Math.max(wide / 3, wide - TEXT_PX * around.x),
          (TEXT_PX * height) / Math.max(high / 3, high - TEXT_PX * around.y),
        ),
      ),
    )
    if (drawing && Math.abs(next - textSize) <= 0.03 * textSize) break
    textSize = next
    drawing = elevationDrawing(room, solved, wallId, { textSize })
    around.x = (drawing.viewBox.width - length) / textSize
    around.y = (drawing.viewBox.height - height) / textSize
  }
  return { ...fitDrawing(drawing!.viewBox, maxWidth * zoom, high), drawing: drawing!, textSize }
}

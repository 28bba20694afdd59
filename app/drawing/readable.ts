// Chooses the text size at which a drawing's texts come out equally high on every canvas, however
// large or small the thing drawn is and however far it is zoomed in.

import type { Drawing } from '@crew/domain/drawing/shapes'
import { type Fit, fitDrawing } from './hit-test'

/** A drawing fitted into its canvas. */
export interface DrawingSheet extends Fit {
  drawing: Drawing
  /** Of the drawing's ordinary texts, mm. */
  textSize: number
}

interface Size {
  width: number
  height: number
}

interface Request {
  draw: (textSize: number) => Drawing
  /** Of the thing drawn without the texts around it, mm. */
  extent: Size
  /** The largest picture, px. */
  canvas: Size
  textPx: number
}

const PASSES = 3
const CLOSE_ENOUGH = 0.03

export function drawReadable({ draw, extent, canvas, textPx }: Request): DrawingSheet {
  // Names and sizes around the thing take room in proportion to the texts. Each drawing tells how
  // much, and from that follows the text size of the next.
  const sizeFor = (side: keyof Size, around: number): number => {
    const px = Math.max(1, canvas[side]) // 0 before the first layout
    return (textPx * extent[side]) / Math.max(px - textPx * around, px / 3)
  }
  let around: Size = { width: 4, height: 4 }
  let textSize = 0
  let drawing: Drawing | undefined
  for (let pass = 0; pass < PASSES; pass++) {
    const better = Math.max(sizeFor('width', around.width), sizeFor('height', around.height), 1)
    if (drawing && Math.abs(better - textSize) <= CLOSE_ENOUGH * textSize) break
    textSize = Math.round(better)
    drawing = draw(textSize)
    around = {
      width: (drawing.viewBox.width - extent.width) / textSize,
      height: (drawing.viewBox.height - extent.height) / textSize,
    }
  }
  drawing ??= draw(textSize)
  return { drawing, textSize, ...fitDrawing(drawing.viewBox, canvas.width, canvas.height) }
}

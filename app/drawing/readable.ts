// Chooses the text size at which a drawing's texts come out equally high on every canvas, however
// large or small the thing drawn is and however far it is zoomed in.
//
// Names and sizes around the thing take room in proportion to the texts. How much of it is known only
// once they are drawn: the last drawing tells it for the next one, which is nearly always right.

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

/** What to draw, and where. */
export interface SheetRequest {
  draw: (textSize: number) => Drawing
  /** Of the thing drawn without the texts around it, mm. */
  extent: Size
  /** The largest picture, px. */
  canvas: Size
  textPx: number
}

const PASSES = 3
const CLOSE_ENOUGH = 0.03

/** Draws one thing anew after each of its changes. */
export class SheetDrawer {
  /** The room around the thing, in text sizes. */
  #around: Size

  /** `around` is what is usual for such drawings. */
  constructor(around: Size) {
    this.#around = around
  }

  draw({ draw, extent, canvas, textPx }: SheetRequest): DrawingSheet {
    if (canvas.width <= 0) return NOTHING // before the first layout

    const sizeFor = (around: Size): number => {
      const sizeAlong = (side: keyof Size): number => {
        const px = canvas[side]
        return (textPx * extent[side]) / Math.max(px - textPx * around[side], px / 3)
      }
      return Math.max(sizeAlong('width'), sizeAlong('height'), 1)
    }
    for (let pass = 1; ; pass++) {
      const textSize = Math.round(sizeFor(this.#around))
      const drawing = draw(textSize)
      const { viewBox } = drawing
      const around: Size = {
        width: (viewBox.width - extent.width) / textSize,
        height: (viewBox.height - extent.height) / textSize,
      }
      const isClose = Math.abs(sizeFor(around) - textSize) <= CLOSE_ENOUGH * textSize
      if (isClose || pass === PASSES) {
        return { drawing, textSize, ...fitDrawing(viewBox, canvas.width, canvas.height) }
      }
      this.#around = around
    }
  }
}

const NOTHING: DrawingSheet = {
  drawing: { viewBox: { x: 0, y: 0, width: 0, height: 0 }, items: [] },
  textSize: 1,
  width: 0,
  height: 0,
  scale: 0,
}

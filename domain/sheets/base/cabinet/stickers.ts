// Stickers that name the water of a pipe: a white label beside it, where nothing else is drawn.

import { WATER_LABELS, type Water } from '../../../records/water-cabinet.ts'
import type { SheetBox, SheetPoint } from '../boxes.ts'
import { LW, PAPER } from '../inks.ts'
import { textWidth } from '../text.ts'
import { type FrontContext, WATER_INK } from './front-pen.ts'
import { SMALL_H } from './letters.ts'

const MARGIN = 0.5
const GAP = 0.2
export const STICKER_HEIGHT = SMALL_H + 2 * MARGIN

export function stickerWidth(water: Water): number {
  return textWidth(WATER_LABELS[water], SMALL_H) + 2 * MARGIN
}

/** `places` are middles of the sticker, the best one first, which serves where none is free. */
export function drawSticker(
  { sheet }: FrontContext,
  water: Water,
  places: readonly SheetPoint[],
): SheetBox | undefined {
  const halfWidth = stickerWidth(water) / 2
  const boxes = places.map(([x, y]) => ({
    x0: x - halfWidth,
    x1: x + halfWidth,
    y0: y - STICKER_HEIGHT / 2,
    y1: y + STICKER_HEIGHT / 2,
  }))
  const box = boxes.find((box) => sheet.isFree(box, GAP)) ?? boxes[0]
  if (!box) return undefined

  const color = WATER_INK[water]
  sheet.rect(box.x0, box.y0, 2 * halfWidth, STICKER_HEIGHT, { fill: PAPER, w: LW.hair, color })
  sheet.occupy(box)
  const letters = { h: SMALL_H, color, anchor: 'middle', free: true } as const
  sheet.text(box.x0 + halfWidth, box.y1 - MARGIN, WATER_LABELS[water], letters)
  return box
}

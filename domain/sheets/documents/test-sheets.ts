// What tests of schemes and lists ask of a drawn sheet.

import { boxesOverlap, type SheetBox } from '../base/boxes.ts'
import type { SheetFrame } from '../base/frames.ts'
import type { Sheet, SheetText } from '../base/sheet.ts'

export const TEST_FRAME: SheetFrame = {
  object: 'ул. Садовая, 12',
  brigade: 'Бригада',
  date: '12.05.2026',
  sheetNo: 2,
  sheets: 9,
}

export function textsOf({ texts }: Sheet): string[] {
  return texts.map(({ text }) => text)
}

/** Letters rarely fill the corners of their box. */
const SLACK = 0.15

/** «text» for each that an upright or level line crosses. */
export function crossedTexts(sheet: Sheet): string[] {
  const lines = sheet.parts.flatMap(lineBox)
  return sheet.texts
    .filter((text) => lines.some((line) => boxesOverlap(line, lettersOf(text), -SLACK)))
    .map(({ text }) => text)
}

/** «one» on «other» for each pair of texts that share a place. */
export function textsOnTexts({ texts }: Sheet): string[] {
  return texts.flatMap((one, i) =>
    texts
      .slice(i + 1)
      .filter((other) => boxesOverlap(lettersOf(one), lettersOf(other), -SLACK))
      .map((other) => `«${one.text}» on «${other.text}»`),
  )
}

/** Without the room under the baseline, which few letters use. */
function lettersOf({ box, h }: SheetText): SheetBox {
  const isLevel = Math.abs(box.y1 - box.y0 - 1.3 * h) < 1e-6
  return isLevel ? { ...box, y1: box.y1 - 0.3 * h } : { ...box, x1: box.x1 - 0.3 * h }
}

function lineBox(part: string): SheetBox[] {
  const [x1, y1, x2, y2] = [...part.matchAll(/ [xy][12]="([-\d.]+)"/g)].map(([, n]) => Number(n))
  if (!part.startsWith('<line') || (x1 !== x2 && y1 !== y2)) return []
  const box = { x0: Math.min(x1!, x2!), y0: Math.min(y1!, y2!) }
  return [{ ...box, x1: Math.max(x1!, x2!), y1: Math.max(y1!, y2!) }]
}

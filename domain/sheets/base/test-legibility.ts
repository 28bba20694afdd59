// Finds what a builder could not read on a sheet: texts on each other, texts crossed by lines or by the
// frame, texts outside the frame.

import { boxesOverlap, inflate, type SheetBox, type SheetPoint } from './boxes.ts'
import { FRAME } from './frames.ts'
import { LW } from './inks.ts'
import { type Segment, segmentHitsBox } from './segments.ts'
import type { Sheet, SheetText } from './sheet.ts'

/** Texts may touch by this much: letters rarely fill the corners of their box. */
const SLACK = 0.1

/** One line for each trouble. Lines thinner than `weight` may cross texts. */
export function legibilityFaults(sheet: Sheet, weight: number = LW.thick): string[] {
  const texts = sheet.texts
    .filter(({ text }) => text.trim() !== '')
    .map((text) => ({ text: text.text, box: inflate(lettersOf(text), -SLACK) }))
  const lines = linesOf(sheet, weight)
  return texts.flatMap(({ text, box }, i) => {
    const onOthers = texts
      .slice(i + 1)
      .filter((other) => boxesOverlap(box, other.box))
      .map((other) => `«${text}» on «${other.text}»`)
    const isCrossed = lines.some(([start, end]) => segmentHitsBox(start, end, box))
    const isOutside = box.y0 < FRAME.y0 || box.x1 > FRAME.x1 || box.y1 > FRAME.y1
    return [
      ...onOthers,
      ...(isCrossed ? [`«${text}» is crossed by a line`] : []),
      ...(isOutside ? [`«${text}» leaves the frame`] : []),
    ]
  })
}

/** The text's box without the room under its baseline, which few letters use. */
function lettersOf({ box, h }: SheetText): SheetBox {
  const isLevel = Math.abs(box.y1 - box.y0 - 1.3 * h) < 1e-6
  return isLevel ? { ...box, y1: box.y1 - 0.3 * h } : { ...box, x1: box.x1 - 0.3 * h }
}

/** The lines and the outlines of rectangles of at least this weight. */
function linesOf(sheet: Sheet, weight: number): Segment[] {
  return sheet.parts
    .filter((part) => Number(/ stroke-width="([\d.]+)"/.exec(part)?.[1]) >= weight)
    .flatMap((part): Segment[] => {
      const numbers = [...part.matchAll(/ (?:x|y|x1|y1|x2|y2|width|height)="([-\d.]+)"/g)]
      const [a, b, c, d] = numbers.map(([, number]) => Number(number)) as [
        number,
        number,
        number,
        number,
      ]
      if (part.startsWith('<line')) {
        return [
          [
            [a, b],
            [c, d],
          ],
        ]
      }
      if (!part.startsWith('<rect')) return []

      const corners: SheetPoint[] = [
        [a, b],
        [a + c, b],
        [a + c, b + d],
        [a, b + d],
      ]
      return corners.map((corner, i) => [corner, corners[(i + 1) % 4]!])
    })
}

// Labels over the pipes that leave a cabinet on the floor upward: «В1 от стояка». A label steps aside
// from its neighbours, and goes a row higher where that is not enough.

import type { CabinetPort } from '../../../design/cabinet/layout.ts'
import { boxesOverlap, type SheetBox } from '../boxes.ts'
import { PIPE_SYSTEM_CODE } from '../pipe-systems.ts'
import { textWidth } from '../text.ts'
import { type FrontContext, WATER_INK } from './front-pen.ts'
import { TEXT_H } from './letters.ts'

const ROW = 3.2
const ROWS = 3
/** From the pipe's axis to a label beside it. */
const ASIDE = 0.9

const PLACES = { start: ASIDE, middle: 0, end: -ASIDE } as const
type Anchor = keyof typeof PLACES

export function portText({ water, label }: Pick<CabinetPort, 'water' | 'label'>): string {
  return `${PIPE_SYSTEM_CODE[water]} ${label}`
}

/** `baseline` is that of the lowest row. */
export function drawUpperPortLabels(
  { sheet, X }: FrontContext,
  ports: readonly CabinetPort[],
  baseline: number,
): void {
  const sorted = ports.filter(({ dir }) => dir === 'up').toSorted((a, b) => a.x - b.x)
  const placed: SheetBox[] = []
  sorted.forEach((port, i) => {
    const text = portText(port)
    const width = textWidth(text, TEXT_H)
    const x = X(port.x)
    const isNear = (other: CabinetPort | undefined) =>
      other !== undefined && Math.abs(X(other.x) - x) < width / 2 + 3
    const anchors = anchorsFor(isNear(sorted[i - 1]), isNear(sorted[i + 1]))

    for (let row = 0; row < ROWS; row++) {
      const y = baseline - ROW * row
      const places = anchors.map((anchor) => {
        const start = x + PLACES[anchor] - { start: 0, middle: width / 2, end: width }[anchor]
        return { anchor, box: { x0: start, y0: y - TEXT_H, x1: start + width, y1: y + 0.6 } }
      })
      const free = places.find(({ box }) => !placed.some((other) => meets(box, other)))
      if (!free) continue

      const { anchor, box } = free
      sheet.text(x + PLACES[anchor], y, text, { h: TEXT_H, anchor, color: WATER_INK[port.water] })
      placed.push(box)
      return
    }
  })
}

/** Away from a near neighbour first. */
function anchorsFor(previousIsNear: boolean, nextIsNear: boolean): readonly Anchor[] {
  if (nextIsNear) return ['end', 'middle', 'start']
  return previousIsNear ? ['start', 'middle', 'end'] : ['middle', 'end', 'start']
}

/** Labels keep 1 mm between them in a row. */
function meets(box: SheetBox, other: SheetBox): boolean {
  return boxesOverlap({ ...box, x0: box.x0 - 1, x1: box.x1 + 1 }, other)
}

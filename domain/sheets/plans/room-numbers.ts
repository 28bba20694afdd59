// Places the number of each room, and under it the marks of the sheet's theme.
//
//      ( 3 )        number, underlined
//     ⊗ ×4 гр.2     a mark: its sign and its text

import { type Polygon, pointInPolygon } from '../../room/geometry.ts'
import { leastBy } from '../../room/lists.ts'
import { labelPoint } from '../../room/outlines.ts'
import { boxesOverlap, inflate, type SheetBox, type SheetPoint, unionOf } from '../base/boxes.ts'
import { PAPER } from '../base/inks.ts'
import type { Sheet } from '../base/sheet.ts'
import { esc, textWidth } from '../base/text.ts'
import type { BlockRoom } from './block.ts'
import type { DrawContext, RoomMark } from './theme.ts'

const NUMBER_H = { apartment: 3.5, alone: 4 }

interface NumberPlace {
  at: SheetPoint
  box: SheetBox
  /** From the middle of the room. */
  away: number
}

/** Draws the number and takes its place. `outline` is the room's on the sheet. */
export function drawRoomNumber(
  sheet: Sheet,
  { number, placed }: BlockRoom,
  { S, block }: DrawContext,
  outline: Polygon,
  { mask, keepOff }: { mask: boolean; keepOff: readonly SheetBox[] },
): SheetBox {
  const h = block.apartment ? NUMBER_H.apartment : NUMBER_H.alone
  const text = String(number)
  const half = textWidth(text, h) / 2
  const boxAt = ([x, y]: SheetPoint): SheetBox => {
    return { x0: x - half - 1, y0: y - h / 2 - 0.6, x1: x + half + 1, y1: y + h / 2 + 1.8 }
  }

  const middle = S(labelPoint(placed.outline))
  const places = [...around(middle)]
    .map(({ at, away }): NumberPlace => ({ at, away, box: boxAt(at) }))
    .filter(({ box }) => isInside(box, outline))
  const reach = inflate(unionOf(places.map(({ box }) => box)), 0.3)
  const taken = [...sheet.occupied, ...keepOff].filter((other) => boxesOverlap(other, reach))
  const isFree = ({ box }: NumberPlace) => !taken.some((other) => boxesOverlap(other, box, 0.3))
  const place = places.find(isFree) ??
    leastBy(places, (place) => disturbance(place, taken)) ?? { at: middle, box: boxAt(middle) }

  const { at, box } = place
  const [x, y] = at
  if (mask) sheet.rect(box.x0, box.y0, box.x1 - box.x0, box.y1 - box.y0, { w: 0, fill: PAPER })
  sheet.text(x, y + h / 2, text, { h, anchor: 'middle', free: true })
  const underline = y + h / 2 + 1.1
  sheet.line(x - half - 0.6, underline, x + half + 0.6, underline)
  sheet.occupy(box)
  return box
}

/** Points on ever larger ellipses: rooms are read from left to right, so they reach further across. */
function* around([x, y]: SheetPoint): Generator<{ at: SheetPoint; away: number }> {
  yield { at: [x, y], away: 0 }
  for (let away = 1.25; away <= 30; away += 1.25) {
    for (let k = 0; k < 16; k++) {
      const angle = (k * Math.PI) / 8
      yield { at: [x + Math.cos(angle) * away * 1.6, y + Math.sin(angle) * away], away }
    }
  }
}

function disturbance({ box, away }: NumberPlace, taken: readonly SheetBox[]): number {
  const wide = inflate(box, 0.3)
  let cost = away * 0.01
  for (const other of taken) {
    const width = Math.min(wide.x1, other.x1) - Math.max(wide.x0, other.x0)
    const height = Math.min(wide.y1, other.y1) - Math.max(wide.y0, other.y0)
    if (width > 0 && height > 0) cost += width * height + 0.05
  }
  return cost
}

function isInside({ x0, y0, x1, y1 }: SheetBox, outline: Polygon): boolean {
  return (
    pointInPolygon({ x: x0, y: y0 }, outline) &&
    pointInPolygon({ x: x1, y: y0 }, outline) &&
    pointInPolygon({ x: x1, y: y1 }, outline) &&
    pointInPolygon({ x: x0, y: y1 }, outline)
  )
}

const MARK_H = 2.2
const MARK_SIGN_WIDTH = 4.2
const MARK_LINE = 4.2
const MARK_SHIFTS = [0, 3, -9, 6, -12, 9, -3, -4.5, -6, -7.5]

/** A mark that finds no place is left out. */
export function drawRoomMarks(
  sheet: Sheet,
  marks: readonly RoomMark[],
  numberBox: SheetBox,
  outline: Polygon,
  { mask, keepOff, used }: { mask: boolean; keepOff: readonly SheetBox[]; used: Set<string> },
): void {
  marks.forEach((mark, i) => {
    const line = numberBox.y1 + 2.6 + i * MARK_LINE
    const width = MARK_SIGN_WIDTH + textWidth(mark.text, MARK_H)
    const middles = [
      (numberBox.x0 + numberBox.x1) / 2,
      numberBox.x1 + width / 2 + 2,
      numberBox.x0 - width / 2 - 2,
    ]
    const places = [
      ...MARK_SHIFTS.flatMap((shift) => middles.map((x): SheetPoint => [x, line + shift])),
      ...[...around([middles[0]!, line])].map(({ at }) => at),
    ].map(([x, y]) => ({ x0: x - width / 2, y0: y - 1.8, x1: x + width / 2, y1: y + 1.8 }))
    const isFree = (box: SheetBox) => isInside(box, outline) && sheet.isFree(box, 0.5)
    const isClear = (box: SheetBox) => !keepOff.some((other) => boxesOverlap(other, box, 0.3))
    const box = places.find((place) => isClear(place) && isFree(place)) ?? places.find(isFree)
    if (!box) return

    const y = (box.y0 + box.y1) / 2
    if (mask) sheet.rect(box.x0, box.y0, width, box.y1 - box.y0, { w: 0, fill: PAPER })
    sheet.raw(`<g data-el="${esc(mark.id)}">`)
    mark.draw(sheet, box.x0 + 1.6, y)
    sheet.raw('</g>')
    sheet.text(box.x0 + MARK_SIGN_WIDTH, y + 1.1, mark.text, { h: MARK_H, free: true })
    sheet.occupy(box)
    if (mark.legend) used.add(mark.legend)
  })
}

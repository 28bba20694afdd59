// What the steps of the front view over a toilet's installation share: where things stand on the sheet,
// and which places labels keep off. Sheet millimetres unless they say otherwise.

import type { CabinetLayout, CabinetPort } from '../../../design/cabinet/layout.ts'
import { boxesOverlap, type SheetBox, type SheetPoint } from '../boxes.ts'
import type { Sheet, TextOptions } from '../sheet.ts'
import { textWidth } from '../text.ts'
import {
  type FrontContext,
  type FrontOptions,
  type FrontPlacement,
  frontContext,
  wallBands,
} from './front-pen.ts'
import { type InstallGeometry, type InstallView, installGeometry } from './install-view.ts'
import { SMALL_H } from './letters.ts'

export interface InstallScene {
  sheet: Sheet
  layout: CabinetLayout
  view: InstallView
  options: FrontOptions
  /** The room in its own millimetres, with the drawn thickness of walls and slabs. */
  geometry: InstallGeometry & ReturnType<typeof wallBands>
  /** Draws heights above the clean floor, and above the niche's floor. */
  room: FrontContext
  niche: FrontContext
  /** The faces and the outer edges of the side walls. */
  leftFace: number
  rightFace: number
  leftEdge: number
  rightEdge: number
  ceilingY: number
  nicheTopY: number
  nicheBottomY: number
  floorY: number
  /** Where the pipe of each port ends. */
  stubEnds: Map<CabinetPort, SheetPoint>
  /** Dashed lines behind the labels: the toilet's frame, measured limits. */
  dashes: SheetBox[]
  /** The toilet and the labels of risers. */
  keepOut: SheetBox[]
  labels: SheetBox[]
}

export function installScene(
  sheet: Sheet,
  layout: CabinetLayout,
  view: InstallView,
  placement: FrontPlacement,
  options: FrontOptions,
): InstallScene {
  const geometry = { ...installGeometry(layout, view), ...wallBands(placement.scale) }
  const { B, H, side, roomR, ceil, wall } = geometry
  const lines: SheetBox[] = []
  const room = frontContext(sheet, placement, lines)
  return {
    sheet,
    layout,
    view,
    options,
    geometry,
    room,
    niche: frontContext(sheet, placement, lines, B),
    leftFace: room.X(-side),
    rightFace: room.X(roomR),
    leftEdge: room.X(-side - wall),
    rightEdge: room.X(roomR + wall),
    ceilingY: room.Y(ceil),
    nicheTopY: room.Y(B + H),
    nicheBottomY: room.Y(B),
    floorY: room.Y(0),
    stubEnds: new Map(),
    dashes: [],
    keepOut: [],
    labels: [],
  }
}

/** Whether a label may stand here as far as other labels and the toilet go. */
export function isClear({ keepOut, labels }: InstallScene, box: SheetBox, pad = 0.4): boolean {
  return ![...keepOut, ...labels].some((taken) => boxesOverlap(taken, box, pad))
}

/** Whether a dashed line, a pipe or a cable runs through the box. */
export function isOnLine({ room, dashes }: InstallScene, box: SheetBox): boolean {
  return [...room.lines, ...dashes].some((line) => boxesOverlap(line, box))
}

/** The inside of the drywall box. */
export const BOX_FILL = '#f4f4f4'

export type Anchor = 'start' | 'middle' | 'end'

/** Hides the dashed lines behind a label. */
export function coverLines({ sheet }: InstallScene, { x0, x1, y0, y1 }: SheetBox): void {
  sheet.rect(x0, y0, x1 - x0, y1 - y0, { fill: BOX_FILL, w: 0 })
}

/** The place of a level text, a little below its baseline included. */
export function levelBox(
  x: number,
  baseline: number,
  text: string,
  anchor: Anchor,
  h = SMALL_H,
  below = 0.6,
): SheetBox {
  const width = textWidth(text, h)
  const x0 = x - { start: 0, middle: width / 2, end: width }[anchor]
  return { x0, y0: baseline - h, x1: x0 + width, y1: baseline + below }
}

/** The place of a text that reads upward from y + its length to y; `below` is left of its baseline. */
export function turnedBox(x: number, y: number, text: string, below: number): SheetBox {
  return { x0: x - SMALL_H, y0: y, x1: x + below, y1: y + textWidth(text, SMALL_H) }
}

/** Writes a label, which later ones keep off. */
export function writeLabel(
  { sheet, labels }: InstallScene,
  x: number,
  y: number,
  text: string,
  options: TextOptions,
): void {
  labels.push(sheet.text(x, y, text, { h: SMALL_H, ...options }))
}

/** A label that reads upward; its end stands at y. */
export const TURNED = { rotate: -90, anchor: 'end' } as const

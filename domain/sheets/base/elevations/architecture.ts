// What stands on a wall besides its points: openings, radiators, pipes, risers and boxes.
// Each drawing keeps later texts off it; openings give their heights to the height chain.

import { doorHingeAtStart } from '../../../drawing/element-marks.ts'
import type { ElementType } from '../../../records/room.ts'
import { ELEMENT_NAMES } from '../../../room/element-names.ts'
import type { ResolvedElement } from '../../../room/elements.ts'
import { inflate, type SheetBox } from '../boxes.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { RISER_INK, RISER_LEADER } from '../risers.ts'
import type { StrokeOptions } from '../sheet.ts'
import { textWidth } from '../text.ts'
import { assumedSizes } from './wall-data.ts'
import type { WallView } from './wall-view.ts'

/** What the chain beside the wall measures, in plan millimetres above the floor. */
export interface WallHeights {
  ticks: number[]
  /** Heights that rest on a typical size. */
  assumed: Set<number>
  /** Sill and top of a window whose own height was measured. */
  measured: [sill: number, top: number][]
}

type DrawElement = (view: WallView, resolved: ResolvedElement, heights: WallHeights) => void

/** Null for points: they are drawn afterwards. */
const DRAW: Record<ElementType, DrawElement | null> = {
  window: drawWindow,
  door: drawDoorway,
  opening: drawDoorway,
  radiator: drawRadiator,
  heating_pipe: drawHeatingPipe,
  riser: drawRiserPipe,
  vent: drawBox,
  box: drawBox,
  socket: null,
  switch: null,
  light: null,
  plumbing: null,
  lowvoltage: null,
  led: null,
}

/** Draws openings, pipes and boxes in the room's order; adds their ids to `drawn`. */
export function drawArchitecture(view: WallView, drawn?: Set<string>): WallHeights {
  const { H, heightAssumed, elements } = view.elevation
  const heights: WallHeights = {
    ticks: [0, H],
    assumed: new Set(heightAssumed ? [H] : []),
    measured: [],
  }
  for (const resolved of elements) {
    const draw = DRAW[resolved.element.type]
    if (!draw) continue

    draw(view, resolved, heights)
    drawn?.add(resolved.element.id)
  }
  return heights
}

/** A part of the wall on the sheet. */
function boxOf(view: WallView, u: number, width: number, z: number, height: number): SheetBox {
  return {
    x0: view.atU(u),
    y0: view.atZ(z + height),
    x1: view.atU(u + width),
    y1: view.atZ(z),
  }
}

function drawRect({ sheet }: WallView, { x0, y0, x1, y1 }: SheetBox, style: StrokeOptions): void {
  sheet.rect(x0, y0, x1 - x0, y1 - y0, style)
}

const SASH_MM = 60
const SILL = { thickness: 40, overhang: 50 }

function drawWindow(view: WallView, resolved: ResolvedElement, heights: WallHeights): void {
  const { offset, width, elevation: sill, height } = resolved
  const { sheet, atU, scale } = view
  const frame = boxOf(view, offset, width, sill, height)
  const glass = inflate(frame, -SASH_MM / scale)
  drawRect(view, frame, { w: LW.main, fill: PAPER })
  if (glass.x0 < glass.x1 && glass.y0 < glass.y1) {
    const middle = atU(offset + width / 2)
    drawRect(view, glass, {})
    sheet.line(middle, glass.y0, middle, glass.y1)
  }
  const { thickness, overhang } = SILL
  const board = boxOf(view, offset - overhang, width + 2 * overhang, sill - thickness, thickness)
  drawRect(view, board, { fill: PAPER })
  sheet.occupy({ ...frame, y1: board.y1 })

  const top = sill + height
  const sizes = assumedSizes(resolved)
  heights.ticks.push(sill, top)
  if (sizes.includes('elevation')) heights.assumed.add(sill).add(top)
  if (sizes.includes('height')) heights.assumed.add(top)
  else heights.measured.push([sill, top])
}

/** From a door's edge away from its hinge to both ends of the handle. */
const HANDLE = { z: 1000, from: 1.6, to: 3.2 }

/** A door or an opening without one; openings may start above the floor. */
function drawDoorway(view: WallView, resolved: ResolvedElement, heights: WallHeights): void {
  const { element, offset, width, elevation: bottom, height } = resolved
  const { sheet, atZ } = view
  const frame = boxOf(view, offset, width, bottom, height)
  drawRect(view, frame, { w: LW.main, fill: PAPER })
  if (element.type === 'door') {
    const atStart = doorHingeAtStart(resolved)
    const hinge = atStart ? frame.x0 : frame.x1
    const free = atStart ? frame.x1 : frame.x0
    const inward = atStart ? -1 : 1
    const middle = (frame.y0 + frame.y1) / 2
    const leaf = [
      [free, frame.y0],
      [hinge, middle],
      [free, frame.y1],
    ] as const
    sheet.polyline(leaf, { w: LW.hair, dash: '1.2 0.8' })
    const handleY = atZ(HANDLE.z)
    const [from, to] = [free + inward * HANDLE.from, free + inward * HANDLE.to]
    sheet.line(from, handleY, to, handleY, { w: LW.main })
  }
  sheet.occupy(frame)

  const top = bottom + height
  heights.ticks.push(bottom, top)
  if (assumedSizes(resolved).includes('height')) heights.assumed.add(top)
}

const SECTION_MM = 80

function drawRadiator(view: WallView, resolved: ResolvedElement): void {
  const { offset, width, elevation, height } = resolved
  const { sheet, atU } = view
  const dash = assumedSizes(resolved).length > 0 ? '1 0.6' : undefined
  const frame = boxOf(view, offset, width, elevation, height)
  drawRect(view, frame, { dash, fill: PAPER })
  for (let u = SECTION_MM; u < width - 20; u += SECTION_MM) {
    const x = atU(offset + u)
    sheet.line(x, frame.y0 + 0.5, x, frame.y1 - 0.5, { w: LW.hair, dash })
  }
  sheet.occupy(frame)
}

function drawHeatingPipe(view: WallView, { offset, width, elevation }: ResolvedElement): void {
  drawRect(view, boxOf(view, offset, width, elevation, 25), { w: LW.hair, fill: PAPER })
}

function drawRiserPipe(view: WallView, { element, offset, width }: ResolvedElement): void {
  const { medium } = element
  const ink = medium && RISER_INK[medium]
  const pipe = boxOf(view, offset, width, 0, view.elevation.H)
  drawRect(view, pipe, ink ? { color: ink.stroke, fill: ink.fill } : { fill: '#f3f3f3' })
  view.sheet.occupy(pipe)
  const word = medium ? RISER_LEADER[medium] : ELEMENT_NAMES.riser
  writeUpright(view, pipe, word, { color: ink?.stroke ?? INK.gray, shift: 0.7, drop: 3 })
}

/** A hatched box up to the ceiling with its name on a white patch, upright where it is narrow. */
function drawBox(view: WallView, { element, offset, width }: ResolvedElement): void {
  const word = ELEMENT_NAMES[element.type]
  const { sheet, elevation, face } = view
  const box = boxOf(view, offset, width, 0, elevation.H)
  const wordWidth = textWidth(word, WORD_H)
  drawRect(view, box, { w: LW.main, fill: cutHatch(view) })
  sheet.occupy(box)
  if (wordWidth + 1.2 < box.x1 - box.x0) {
    const middle = (box.x0 + box.x1) / 2
    const lettering = { h: WORD_H, color: INK.gray, anchor: 'middle', free: true } as const
    sheet.rect(middle - (wordWidth + 1) / 2, face.y0 + 2.4, wordWidth + 1, 3, PATCH)
    sheet.text(middle, face.y0 + 4.6, word, lettering)
  } else {
    const patch = { width: 2.8, height: wordWidth + 1 }
    writeUpright(view, box, word, { color: INK.gray, shift: 0.8, drop: 2.5, patch })
  }
}

const WORD_H = 1.8
const PATCH = { w: 0, fill: PAPER }
/** What is narrower has its word beside it. */
const LEAST_WIDTH_FOR_WORD = WORD_H + 0.3

interface UprightWord {
  color: string
  /** From the middle of the box to the baseline, and from the ceiling to the end of the word. */
  shift: number
  drop: number
  /** A white place for the word. */
  patch?: { width: number; height: number }
}

/** Writes a word upward under the ceiling, in the box or beside it. */
function writeUpright(
  { sheet, face }: WallView,
  box: SheetBox,
  word: string,
  { color, shift, drop, patch }: UprightWord,
): void {
  const width = box.x1 - box.x0
  const top = face.y0 + drop
  const lettering = { h: WORD_H, rotate: -90, anchor: 'end', color } as const
  if (width < LEAST_WIDTH_FOR_WORD) {
    const right = box.x1 + 0.6 + WORD_H
    sheet.text(right < face.x1 - 0.6 ? right : box.x0 - 0.6, top, word, lettering)
    return
  }

  const middle = (box.x0 + box.x1) / 2
  if (patch) {
    const patchWidth = Math.min(patch.width, width - 0.3)
    sheet.rect(middle - patchWidth / 2, top - 0.5, patchWidth, patch.height, PATCH)
  }
  sheet.text(middle + shift, top, word, { ...lettering, free: true })
}

/** The fill of whatever the view cuts through, and of boxes. */
export function cutHatch({ sheet }: WallView): string {
  return sheet.hatchPattern('cut-hatch', 0.9, INK.gray, LW.hair)
}

// The slotted rails that carry the pipes of a cabinet, and where one sees them. Millimetres of the niche.

import type { CabinetLayout, LayoutBox } from '../../../design/cabinet/layout.ts'
import { boxesOverlap, type SheetBox } from '../boxes.ts'
import { INK, LW } from '../inks.ts'
import { boxOnSheet, drawBox, type FrontContext, segmentBoxes } from './front-pen.ts'
import { OUTPUT_PIPE } from './manifolds.ts'
import { FINEST } from './mounting.ts'

/** From the niche's sides to the rails. */
const INSET = 30

/** Returns a piece that nothing hides, for the rails' number. */
export function drawRails(context: FrontContext, layout: CabinetLayout): SheetBox | undefined {
  const { niche, frame } = layout
  for (const y of frame?.rails ?? []) {
    const rail = railPiece(y, INSET, niche.widthMm - INSET)
    context.lines.push(drawBox(context, rail, { fill: '#e4e4e4', w: LW.hair, color: INK.gray }))
    for (let x = 60; x < niche.widthMm - 50; x += 60) {
      const slot = { x0: x, x1: x + 22, y0: y - 5, y1: y + 5 }
      drawBox(context, slot, { w: FINEST, color: INK.gray })
    }
  }
  const seen = seenRail(layout)
  return seen && boxOnSheet(context, seen)
}

function railPiece(y: number, x0: number, x1: number): LayoutBox {
  return { x0, x1, y0: y - 21, y1: y + 20 }
}

/** The left end of the first rail if one sees it, or else the first piece of any that one sees. */
export function seenRail(layout: CabinetLayout): LayoutBox | undefined {
  const { niche, frame } = layout
  const rails = frame?.rails ?? []
  const pieces = (length: number): LayoutBox[] => {
    const places = Math.ceil((niche.widthMm - 2 * INSET - length) / 10)
    const starts = Array.from({ length: places }, (_, i) => INSET + 10 * i)
    return rails.flatMap((y) => starts.map((x) => railPiece(y, x, x + length)))
  }
  const inFront = placesInFront(layout)
  const ends = rails.slice(0, 1).map((y) => railPiece(y, INSET, 140))
  const isSeen = (piece: LayoutBox) => !inFront.some((place) => boxesOverlap(place, piece))
  return [...ends, ...pieces(60), ...pieces(20)].find(isSeen) ?? ends[0]
}

/** What fittings and pipes hide of the niche's back. */
function placesInFront({ parts, pipes, manifolds }: CabinetLayout): LayoutBox[] {
  const half = OUTPUT_PIPE / 2
  return [
    ...parts.map(({ box }) => box),
    ...pipes.flatMap(({ points, d }) => segmentBoxes(points, d / 2)),
    ...manifolds.flatMap(({ y, outputs }) =>
      outputs.flatMap(({ x, used }) => (used ? { x0: x - half, x1: x + half, y0: 0, y1: y } : [])),
    ),
  ]
}

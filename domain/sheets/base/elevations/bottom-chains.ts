// The two chains under the floor of a wall: the upper one binds its points, the lower one its openings
// and what stands out of it.
//
//   ─────┬────────┬───┬─────┬──  floor
//      ──╱────────│───│─────╱──  `first`: points
//      ──╱────────╱───╱─────╱──  `second`: openings, or the whole length

import type { SheetBox } from '../boxes.ts'
import { dimChain } from '../dimensions.ts'
import { Sheet } from '../sheet.ts'
import { mmText, textWidth } from '../text.ts'
import { assumedTicks, bindingTicks, chainLabels, innerTicks, openingTicks } from './ticks.ts'
import { CUT_SLAB_MM, type WallElevation, wallLengthText } from './wall-data.ts'
import { CHAIN_H, type WallView, wallView } from './wall-view.ts'

export interface BottomChainOffsets {
  /** Of the chain that binds points; null for a wall without any. */
  first: number | null
  /** Of the chain that binds openings, where the figures of the other leave it there. */
  second: number
}

/** How far under the floor line the chains stand, in sheet millimetres. */
export function bottomChainOffsets(elevation: WallElevation, scale: number): BottomChainOffsets {
  const nearest = CUT_SLAB_MM / scale + 4
  const ticks = bindingTicks(elevation)
  if (ticks.length === 0) return { first: null, second: nearest }

  const fits = allLabelsFit(elevation, innerTicks(elevation, ticks), scale)
  return { first: nearest, second: nearest + (fits ? 5 : 6.9) }
}

/** Whether every segment between the wall's ends and these ticks has room for its length. */
function allLabelsFit({ wall }: WallElevation, ticks: readonly number[], scale: number): boolean {
  const positions = [0, ...ticks, wall.length]
  return positions.slice(1).every((to, i) => {
    const length = to - positions[i]!
    return textWidth(mmText(length), CHAIN_H) + 0.8 <= length / scale
  })
}

const margins = new WeakMap<WallElevation, Map<number, number>>()

/** What the chains take under the floor line, in sheet millimetres. */
export function bottomMargin(elevation: WallElevation, scale: number): number {
  const known = margins.get(elevation) ?? new Map<number, number>()
  margins.set(elevation, known)
  let margin = known.get(scale)
  if (margin === undefined) {
    // Figures of narrow stretches stand further down where they crowd: only drawing them tells how far.
    const view = wallView(new Sheet(1e6, 1e6), elevation, scale, 100, 100)
    const { sheet, face, slab } = view
    sheet.occupy({ x0: 0, y0: 0, x1: 1e6, y1: face.y1 + slab })
    margin = Math.max(usualMargin(elevation, scale), drawBottomChains(view) - face.y1 + 0.5)
    known.set(scale, margin)
  }
  return margin
}

/** What the chains take while no figure has to stand further down than beside its line. */
function usualMargin(elevation: WallElevation, scale: number): number {
  const ticks = innerTicks(elevation, openingTicks(elevation))
  const { second } = bottomChainOffsets(elevation, scale)
  return second + (allLabelsFit(elevation, ticks, scale) ? 2.1 : 4.2)
}

/** From the lowest figures of the upper chain to the line of the lower one, whose own just fit between. */
const CHAIN_SPACING = 3.2
/** How far a chain's strokes reach past its line. */
const SLASH_END = 1.6
/** How far under its figures a chain's place reaches. */
const DESCENT = 0.3 * CHAIN_H

/** Draws both chains; returns the sheet's y of the lowest figure or line. */
export function drawBottomChains(view: WallView): number {
  const { sheet, elevation, scale, face, slab, atU } = view
  const { wall, lengthState } = elevation
  const offsets = bottomChainOffsets(elevation, scale)
  const openings = innerTicks(elevation, openingTicks(elevation))

  const lastLabel = (length: number): string | null => {
    if (lengthState === 'measured') return null
    return lengthState === 'derived' ? `(${mmText(length)})` : '?'
  }
  const labelsOf = (ticks: readonly number[], assumed: ReadonlySet<number>) =>
    chainLabels([0, ...ticks, wall.length], assumed, scale, lastLabel)
  const chainUnderFloor = (ticks: readonly number[], offset: number) =>
    ({
      origin: [face.x0, face.y1],
      dir: [1, 0],
      side: [0, 1],
      ticks: [0, ...ticks, wall.length].map((u) => ({ t: u / scale, from: slab })),
      offset,
      scale,
      h: CHAIN_H,
      slide: true,
    }) as const

  let offset = offsets.second
  if (offsets.first !== null) {
    const points = innerTicks(elevation, bindingTicks(elevation))
    const chain = dimChain(sheet, {
      ...chainUnderFloor(points, offsets.first),
      labels: labelsOf(points, assumedTicks(elevation, 'bind')),
      keepOff: [0, ...openings, wall.length].map((u) => lineDown(atU(u), face.y1 + slab + 0.5)),
    })
    if (chain) offset = Math.max(offset, chain.y1 - DESCENT - face.y1 + CHAIN_SPACING)
  }

  const labels =
    openings.length > 0
      ? labelsOf(openings, assumedTicks(elevation, 'open'))
      : [wallLengthText(elevation) ?? 'не замерена']
  const chain = dimChain(sheet, { ...chainUnderFloor(openings, offset), labels })
  return Math.max(face.y1 + offset + SLASH_END, (chain?.y1 ?? 0) - DESCENT)
}

/** An extension line of the lower chain, which leads down past the figures of the upper one. */
function lineDown(x: number, y0: number): SheetBox {
  return { x0: x - 0.12, y0, x1: x + 0.12, y1: y0 + 40 }
}

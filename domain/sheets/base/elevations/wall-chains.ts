// The dimension chains of one wall: over the outlets of fixtures, under the floor, and beside the wall
// with the levels of floor and ceiling. Those of single points are in `point-chains.ts`.

import { dimChain } from '../dimensions.ts'
import { levelMark } from '../level-marks.ts'
import { mmText } from '../text.ts'
import type { WallHeights } from './architecture.ts'
import {
  bottomChainOffsets,
  CHAIN_H,
  ceilingLevelOffset,
  HEIGHT_CHAIN_GAP,
  LEVEL_GAP,
  LEVEL_H,
} from './extent.ts'
import type { TopChainRequest } from './points.ts'
import { assumedTicks, bindingTicks, chainLabels, innerTicks, openingTicks } from './ticks.ts'
import { wallLengthText } from './wall-data.ts'
import type { WallView } from './wall-view.ts'

/** A chain over a fixture needs this much between its ticks to be read. */
const LEAST_TOP_SEGMENT = 3.2

/** Distances between a fixture's outlets and its axis, where there is room over them. */
export function drawTopChains(view: WallView, requests: readonly TopChainRequest[]): void {
  const { sheet, scale, atU } = view
  for (const { ticks, top, tops } of requests) {
    const xs = ticks.map(atU)
    const first = xs[0]!
    const isCramped = ticks.slice(1).some((u, i) => (u - ticks[i]!) / scale < LEAST_TOP_SEGMENT)
    const place = { x0: first - 2, y0: top - 5.6, x1: xs.at(-1)! + 2, y1: top - 0.6 }
    if (isCramped || !sheet.isFree(place, 0.2)) continue

    dimChain(sheet, {
      origin: [first, top],
      dir: [1, 0],
      side: [0, -1],
      ticks: ticks.map((tick, i) => ({ t: xs[i]! - first, from: top - (tops.get(tick) ?? top) })),
      offset: 2.4,
      scale,
      h: 1.8,
    })
  }
}

/** From all that the upper chain wrote to the line of the lower one: its figures just fit between. */
const CHAIN_SPACING = 3.2 + 1e-6

/** The chain that binds points, and under it the chain of openings and the whole length. */
export function drawBottomChains(view: WallView): void {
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
  const chainUnderFloor = (
    ticks: readonly number[],
    offset: number,
    labels: readonly (string | null)[],
    slide: boolean,
  ) =>
    dimChain(sheet, {
      origin: [face.x0, face.y1],
      dir: [1, 0],
      side: [0, 1],
      ticks: [0, ...ticks, wall.length].map((u) => ({ t: u / scale, from: slab })),
      offset,
      scale,
      h: CHAIN_H,
      labels,
      slide,
    })

  let offset = offsets.second
  if (offsets.first !== null) {
    // Figures of the upper chain keep off the lines that lead down to the lower one.
    for (const x of openings.map(atU)) {
      const y0 = face.y1 + slab + 0.5
      sheet.occupy({ x0: x - 0.12, y0, x1: x + 0.12, y1: face.y1 + offsets.second })
    }
    const points = innerTicks(elevation, bindingTicks(elevation))
    const labels = labelsOf(points, assumedTicks(elevation, 'bind'))
    const chain = chainUnderFloor(points, offsets.first, labels, true)
    if (chain) offset = Math.max(offset, chain.y1 - face.y1 + CHAIN_SPACING)
  }

  const labels =
    openings.length > 0
      ? labelsOf(openings, assumedTicks(elevation, 'open'))
      : [wallLengthText(elevation) ?? 'не замерена']
  chainUnderFloor(openings, offset, labels, false)
}

/** Heights beside the wall, and the levels of floor and ceiling. */
export function drawHeightChain(view: WallView, heights: WallHeights): void {
  const { sheet, elevation, scale, face, side } = view
  const { H, heightAssumed } = elevation
  dimChain(sheet, {
    origin: [face.x1, face.y1],
    dir: [0, -1],
    side: [1, 0],
    ticks: heights.ticks.map((z) => ({ t: z / scale, from: side })),
    offset: side + HEIGHT_CHAIN_GAP,
    scale,
    h: CHAIN_H,
    labels: chainLabels(heights.ticks, heights.assumed, scale, undefined, heights.measured),
  })

  const line = side + HEIGHT_CHAIN_GAP
  const levels = [
    { level: 0, y: face.y1, offset: line + LEVEL_GAP },
    { level: H, y: face.y0, offset: ceilingLevelOffset(elevation, scale) },
  ]
  for (const { level, y, offset } of levels) {
    const x = face.x1 + offset
    sheet.line(face.x1 + line + 1.5, y, x, y)
    levelMark(sheet, x, y, level, {
      h: LEVEL_H,
      stem: 3,
      parens: level !== 0 && heightAssumed,
    })
  }
}

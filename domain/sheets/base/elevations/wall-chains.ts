// The dimension chains over the outlets of fixtures, and beside the wall with the levels of floor and
// ceiling. Those under the floor and those of single points have modules of their own.

import { dimChain } from '../dimensions.ts'
import { levelMark } from '../level-marks.ts'
import type { WallHeights } from './architecture.ts'
import { ceilingLevelOffset, HEIGHT_CHAIN_GAP, LEVEL_GAP, LEVEL_H } from './extent.ts'
import type { TopChainRequest } from './points.ts'
import { chainLabels } from './ticks.ts'
import { CHAIN_H, type WallView } from './wall-view.ts'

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

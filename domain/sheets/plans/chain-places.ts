// Draws the dimension chains of a block so that the labels of each keep off the lines of all others.

import { boundsOf, inflate, type SheetBox, type SheetPoint } from '../base/boxes.ts'
import { type DimChainOptions, dimChain } from '../base/dimensions.ts'
import type { Sheet } from '../base/sheet.ts'

/** How far a dimension line runs past its ticks. */
const OVERSHOOT = 1.5

/** What a chain will take, for those that look for a place before it is drawn. */
export function chainFootprint(chain: DimChainOptions): SheetBox[] {
  const { ticks, offset, h = 2.5 } = chain
  if (ticks.length === 0) return []

  const [lo, hi] = reachOf(chain)
  const top = offset + h + 0.8
  const line = [
    pointOf(chain, lo, offset - 0.6),
    pointOf(chain, hi, offset - 0.6),
    pointOf(chain, lo, top),
    pointOf(chain, hi, top),
  ]
  const extensions = ticks.map(({ t, from = 0 }) =>
    inflate(boundsOf([pointOf(chain, t, from), pointOf(chain, t, offset + 1)]), 0.3),
  )
  return [inflate(boundsOf(line), 0.2), ...extensions]
}

/** `precious` is what no label should cover, even one that finds no free place. */
export function drawChains(
  sheet: Sheet,
  chains: readonly DimChainOptions[],
  precious: readonly SheetBox[],
): void {
  const lines = chains.map((chain) => {
    const [lo, hi] = reachOf(chain)
    const { offset } = chain
    const line = boundsOf([pointOf(chain, lo, offset), pointOf(chain, hi, offset)])
    return inflate(line, 0.6)
  })
  for (const line of lines) sheet.occupy(line)
  chains.forEach((chain, i) => {
    // Its own line must not keep a chain's labels away: exactly this box, another chain may have an equal one.
    sheet.occupied.splice(sheet.occupied.indexOf(lines[i]!), 1)
    dimChain(sheet, { ...chain, precious })
  })
}

function reachOf({ ticks }: DimChainOptions): [lo: number, hi: number] {
  const positions = ticks.map(({ t }) => t)
  return [Math.min(...positions) - OVERSHOOT, Math.max(...positions) + OVERSHOOT]
}

function pointOf({ origin, dir, side }: DimChainOptions, t: number, across: number): SheetPoint {
  return [origin[0] + dir[0] * t + side[0] * across, origin[1] + dir[1] * t + side[1] * across]
}

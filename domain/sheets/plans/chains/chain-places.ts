// Draws the dimension chains of a block so that the labels of each keep off the lines of all others.

import { boundsOf, inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { type DimChainOptions, dimChain } from '../../base/dimensions.ts'
import type { Sheet } from '../../base/sheet.ts'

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
  return [inflate(boundsOf(line), 0.2), ...extensionLines(chain).map((box) => inflate(box, 0.3))]
}

function extensionLines(chain: DimChainOptions): SheetBox[] {
  const { ticks, offset } = chain
  return ticks.map(({ t, from = 0 }) =>
    boundsOf([pointOf(chain, t, from), pointOf(chain, t, offset + 1)]),
  )
}

/** `precious` is what no label should cover, even one that finds no free place. */
export function drawChains(
  sheet: Sheet,
  chains: readonly DimChainOptions[],
  precious: readonly SheetBox[],
): void {
  const lines = chains.map((chain) => inflate(chainLine(chain), 0.6))
  for (const line of lines) sheet.occupy(line)
  chains.forEach((chain, i) => {
    // Its own line must not keep a chain's labels away: exactly this box, another chain may have an equal one.
    sheet.occupied.splice(sheet.occupied.indexOf(lines[i]!), 1)
    dimChain(sheet, { ...chain, precious })
  })
  // Labels of chains may stand between extension lines, later texts keep off them.
  for (const line of chains.flatMap(extensionLines)) sheet.occupy(line)
}

/** The place of a chain's dimension line. */
export function chainLine(chain: DimChainOptions): SheetBox {
  const { offset } = chain
  return boundsOf(reachOf(chain).map((t) => pointOf(chain, t, offset)))
}

function reachOf({ ticks }: DimChainOptions): [lo: number, hi: number] {
  const positions = ticks.map(({ t }) => t)
  return [Math.min(...positions) - OVERSHOOT, Math.max(...positions) + OVERSHOOT]
}

function pointOf({ origin, dir, side }: DimChainOptions, t: number, across: number): SheetPoint {
  return [origin[0] + dir[0] * t + side[0] * across, origin[1] + dir[1] * t + side[1] * across]
}

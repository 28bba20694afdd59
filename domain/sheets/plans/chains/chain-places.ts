// Draws the dimension chains of a block so that the labels of each keep off the lines of all others.

import { bandBoxes, boundsOf, inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { type DimChainOptions, dimChain } from '../../base/dimensions.ts'
import type { Sheet } from '../../base/sheet.ts'

/** How far a dimension line runs past its ticks. */
const OVERSHOOT = 1.5

/** What a chain will take, for those that look for a place before it is drawn. */
export function chainFootprint(chain: DimChainOptions): SheetBox[] {
  const { ticks, offset, h = 2.5 } = chain
  if (ticks.length === 0) return []

  const line = bandBoxes(lineOf(chain, offset - 0.6), lineOf(chain, offset + h + 0.8))
  return [
    ...line.map((box) => inflate(box, 0.2)),
    ...extensionLines(chain).map((box) => inflate(box, 0.3)),
  ]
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
  const lines = chains.map((chain) => {
    const line = lineOf(chain, chain.offset)
    return bandBoxes(line, line).map((box) => inflate(box, 0.6))
  })
  for (const box of lines.flat()) sheet.occupy(box)
  const extensions = chains.map(extensionLines)
  chains.forEach((chain, i) => {
    // Its own line must not keep a chain's labels away: exactly its boxes, another chain may have equal ones.
    for (const box of lines[i]!) sheet.occupied.splice(sheet.occupied.indexOf(box), 1)
    const keepOff = extensions.filter((_, other) => other !== i).flat()
    dimChain(sheet, { ...chain, precious, keepOff })
  })
  // Labels of chains may stand between extension lines, later texts keep off them.
  for (const line of extensions.flat()) sheet.occupy(line)
}

/** Around a chain's dimension line. */
export function chainLine(chain: DimChainOptions): SheetBox {
  return boundsOf(lineOf(chain, chain.offset))
}

function lineOf(chain: DimChainOptions, across: number): [SheetPoint, SheetPoint] {
  const positions = chain.ticks.map(({ t }) => t)
  const [lo, hi] = [Math.min(...positions) - OVERSHOOT, Math.max(...positions) + OVERSHOOT]
  return [pointOf(chain, lo, across), pointOf(chain, hi, across)]
}

function pointOf({ origin, dir, side }: DimChainOptions, t: number, across: number): SheetPoint {
  return [origin[0] + dir[0] * t + side[0] * across, origin[1] + dir[1] * t + side[1] * across]
}

// Protective devices of free-size diagrams, each on a vertical line from y1 down to y2. Pixels.

import type { SvgSheet } from '../svg-sheet.ts'

/** Where the supply comes in. */
export const INPUT_X = 46

export function breakerSymbol(svg: SvgSheet, x: number, y1: number, y2: number): void {
  const contact = y1 + 0.38 * (y2 - y1)
  const hinge = y1 + 0.72 * (y2 - y1)
  svg
    .line(x, y1, x, contact)
    .line(x, hinge, x - 9, contact + 3)
    .line(x - 3, contact - 3, x + 3, contact + 3)
    .line(x - 3, contact + 3, x + 3, contact - 3)
    .line(x, hinge, x, y2)
}

/** A breaker with the ring of a residual-current device below it. */
export function rcboSymbol(svg: SvgSheet, x: number, y1: number, y2: number): void {
  const middle = y1 + 0.62 * (y2 - y1)
  breakerSymbol(svg, x, y1, middle)
  svg.line(x, middle, x, y2).ellipse(x, (middle + y2) / 2, 9, 4.5)
}

/** On the input line unless `x` says otherwise. */
export function rcdSymbol(svg: SvgSheet, y1: number, y2: number, x: number = INPUT_X): void {
  const contact = y1 + 0.3 * (y2 - y1)
  const hinge = y1 + 0.55 * (y2 - y1)
  svg
    .line(x, y1, x, contact)
    .line(x, hinge, x - 9, contact + 3)
    .line(x, hinge, x, y2)
    .ellipse(x, (hinge + y2) / 2, 9, 4.5)
}

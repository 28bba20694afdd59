// A room with too few measurements is drawn as it may be. No chain prints such a length: somebody would
// build by it.

import type { SolvedWall } from '../../room/solver.ts'

export const NOT_MEASURED = 'не замерена'

/** Measured, or settled by other measurements. */
export function isLengthKnown({ measuredLength, lengthDerived }: SolvedWall): boolean {
  return measuredLength !== undefined || lengthDerived
}

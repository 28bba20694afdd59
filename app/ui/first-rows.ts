// Long lists in two steps, so that a screen opens as fast with a hundred rows as with ten.

import { useDeferredValue } from 'react'

/** They fill a tall phone. */
const FIRST_ROWS = 8

/** The rows to draw: the first ones at once, all of them a moment later. */
export function useFirstRows<Row>(rows: readonly Row[]): readonly Row[] {
  const count = useDeferredValue(rows.length, FIRST_ROWS)
  return rows.slice(0, count)
}

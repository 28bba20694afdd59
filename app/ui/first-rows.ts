// Long lists in steps, so that a screen opens as fast with a hundred rows as with ten: first the rows
// in sight, then the others, then what takes long to work out about the others.

import { startTransition, useDeferredValue, useEffect, useState } from 'react'

/** They fill a tall phone. */
export const FIRST_ROWS = 8

/** The rows to draw: the first ones at once, all of them a moment later. */
export function useFirstRows<Row>(rows: readonly Row[]): readonly Row[] {
  const count = useDeferredValue(rows.length, FIRST_ROWS)
  return rows.slice(0, count)
}

/** For a row that is not `inSight`: false until the whole list is there and nothing else is to do. */
export function useTimeToCount(inSight: boolean): boolean {
  const [isTime, setTime] = useState(inSight)
  useEffect(() => startTransition(() => setTime(true)), [])
  return isTime
}

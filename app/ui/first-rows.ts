// Long lists in steps, so that a screen opens as fast with a hundred rows as with ten: first the rows
// in sight, then the others in a few large steps. React's own way, many small ones, takes a third longer.

import { useEffect, useState } from 'react'

/** They fill a tall phone. */
export const FIRST_ROWS = 8
/** While it draws so many, a slow phone takes no touch for a quarter of a second. */
const NEXT_ROWS = 46

/** The rows to draw: the first ones at once, all of them a moment later. */
export function useFirstRows<Row>(rows: readonly Row[]): readonly Row[] {
  const [count, setCount] = useState(FIRST_ROWS)
  const isWhole = count >= rows.length
  const next = count + NEXT_ROWS >= rows.length ? Infinity : count + NEXT_ROWS // a list once whole stays so
  useEffect(() => {
    if (isWhole) return
    const timer = setTimeout(() => setCount(next))
    return () => clearTimeout(timer)
  }, [isWhole, next])
  return rows.slice(0, count)
}

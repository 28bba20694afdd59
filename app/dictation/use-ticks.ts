// What the user has ticked in a dictation's preview. Ticks belong to one AI reading: with another
// one, or none, they are gone, so that nothing is applied that the user has not seen.

import { useState } from 'react'

const NONE: ReadonlySet<string> = new Set()

export interface Ticks {
  ticked: ReadonlySet<string>
  /** Without `on` the tick is turned over. */
  tick: (id: string, on?: boolean) => void
}

export function useTicks(reading: object | null): Ticks {
  const [state, setState] = useState({ reading, ticked: NONE })
  const ticked = state.reading === reading ? state.ticked : NONE

  function tick(id: string, on = !ticked.has(id)) {
    const next = new Set(ticked)
    if (on) next.add(id)
    else next.delete(id)
    setState({ reading, ticked: next })
  }

  return { ticked, tick }
}

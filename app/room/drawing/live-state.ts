// State that changes with every move of a finger. It is kept outside React, so that only the few
// views that read the changing part are drawn again, and a touch always sees what the last one left.

import { useSyncExternalStore } from 'react'

export class LiveState<State> {
  private readonly listeners = new Set<() => void>()
  private current: State

  constructor(initial: State) {
    this.current = initial
  }

  readonly get = (): State => this.current

  readonly set = (next: State): void => {
    if (Object.is(next, this.current)) return
    this.current = next
    for (const listener of this.listeners) listener()
  }

  readonly subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }
}

/** One part of the state. `read` gives the same value until that part changes. */
export function useLive<State, Part>(live: LiveState<State>, read: (state: State) => Part): Part {
  const part = () => read(live.get())
  return useSyncExternalStore(live.subscribe, part, part)
}

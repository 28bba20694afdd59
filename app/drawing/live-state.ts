// State that changes with every move of a finger. It is kept outside React, so that only the few
// views that read the changing part are drawn again, and a touch always sees what the last one left.

import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'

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

/** As often as numbers can be read while they change. */
const READABLE_MS = 80

/** Hears of the changes in a calm rhythm; the last one is never left out. */
export function calmly(subscribe: LiveState<unknown>['subscribe']): typeof subscribe {
  return (listener) => {
    let waiting: ReturnType<typeof setTimeout> | undefined
    const stop = subscribe(() => {
      waiting ??= setTimeout(() => {
        waiting = undefined
        listener()
      }, READABLE_MS)
    })
    return () => {
      clearTimeout(waiting)
      stop()
    }
  }
}

/** Tells when something begins and ends. Nothing is drawn again for that. */
export function useReport<State>(
  live: LiveState<State>,
  isOn: (state: State) => boolean,
  report: (on: boolean) => void,
): void {
  const tell = useEffectEvent(report)
  const read = useEffectEvent(isOn)
  useEffect(() => {
    let told = false
    const listen = () => {
      const on = read(live.get())
      if (on !== told) tell(on)
      told = on
    }
    const stop = live.subscribe(listen)
    return () => {
      stop()
      if (told) tell(false)
    }
  }, [live])
}

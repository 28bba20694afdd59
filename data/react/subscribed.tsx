// Values that tell of their own changes, for the screens.

import { useSyncExternalStore } from 'react'

type Subscribe = (listener: () => void) => () => void

const noSubscription: Subscribe = () => () => {}

/** Draws the screen anew when the value has changed. Without a `subscribe` nothing is followed. */
export function useSubscribed<Value>(subscribe: Subscribe | undefined, get: () => Value): Value {
  return useSyncExternalStore(subscribe ?? noSubscription, get, get)
}

// Values that tell of their own changes, for the screens.
// A screen that lies under another one hears of them when it comes back into sight, so that an edit
// draws only the screen on which it was made.

import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useLayoutEffect,
  useState,
  useSyncExternalStore,
} from 'react'

type Subscribe = (listener: () => void) => () => void

const noSubscription: Subscribe = () => () => {}

/** Draws the screen anew when the value has changed. Without a `subscribe` nothing is followed. */
export function useSubscribed<Value>(subscribe: Subscribe | undefined, get: () => Value): Value {
  const news = useContext(NewsContext)
  const follow = useCallback<Subscribe>(
    (listener) => (subscribe ? news.follow(subscribe, listener) : noSubscription(listener)),
    [news, subscribe],
  )
  return useSyncExternalStore(follow, get, get)
}

/** What has changed for a screen, kept while the screen is covered. */
class News {
  #covered = false
  readonly #unheard = new Set<() => void>()

  follow(subscribe: Subscribe, listener: () => void): () => void {
    const unsubscribe = subscribe(() => {
      if (this.#covered) this.#unheard.add(listener)
      else listener()
    })
    return () => {
      unsubscribe()
      this.#unheard.delete(listener)
    }
  }

  setCovered(covered: boolean): void {
    this.#covered = covered
    if (covered) return

    const unheard = [...this.#unheard]
    this.#unheard.clear()
    for (const listener of unheard) listener()
  }
}

const NewsContext = createContext(new News())

/** Wraps a screen. It is up to date before anybody sees it again. */
export function Coverable({ covered, children }: { covered: boolean; children: ReactNode }) {
  const [news] = useState(() => new News())
  useLayoutEffect(() => news.setCovered(covered), [news, covered])
  return <NewsContext value={news}>{children}</NewsContext>
}

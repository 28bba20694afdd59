// A browser scrolls by itself, unless the first move of a touch is cancelled. So a finger that holds a
// thing drags it, and any other scrolls the page. The browser also sends a click after each touch: by
// then the touch may have opened another screen, where the click would press whatever lies under the
// finger.

import { type RefObject, useCallback, useEffect, useRef } from 'react'
import type { View } from 'react-native'

/** The touch is enough here, and a vanishing scroll bar would shift the view under the finger. */
export const STOPS_SCROLLER = false

/**
 * `holds` tells, while a finger moves, whether the view keeps the touch. Gives whether it can keep the
 * present one: a finger that has stopped the gliding page can only scroll it on.
 */
export function useOwnTouches(view: RefObject<View | null>, holds: () => boolean): () => boolean {
  const canKeep = useRef(true)
  useEffect(() => {
    const node = view.current as unknown as HTMLElement | null
    node?.style.setProperty('user-select', 'none')
    const begin = (event: Event) => {
      canKeep.current = event.cancelable
    }
    const keep = (event: TouchEvent) => {
      if (event.cancelable && holds()) event.preventDefault()
    }
    const end = (event: TouchEvent) => {
      if (!event.cancelable) return
      event.preventDefault()
      // What the click would have done: leave the box that is being typed into.
      if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    }
    // React listens passively, where a touch can't be cancelled.
    node?.addEventListener('touchstart', begin, { passive: false })
    node?.addEventListener('mousedown', begin)
    node?.addEventListener('touchmove', keep, { passive: false })
    node?.addEventListener('touchend', end, { passive: false })
    return () => {
      node?.removeEventListener('touchstart', begin)
      node?.removeEventListener('mousedown', begin)
      node?.removeEventListener('touchmove', keep)
      node?.removeEventListener('touchend', end)
    }
  }, [view, holds])
  return useCallback(() => canKeep.current, [])
}

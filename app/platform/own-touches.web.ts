// A browser scrolls by itself, unless the first move of a touch is cancelled. So a finger on a thing
// drags it, and a finger beside it scrolls the page.

import { type RefObject, useEffect } from 'react'
import type { View } from 'react-native'

/** `holds` tells, while a finger moves, whether the view keeps the touch. */
export function useOwnTouches(view: RefObject<View | null>, holds: () => boolean): void {
  useEffect(() => {
    const node = view.current as unknown as HTMLElement | null
    node?.style.setProperty('user-select', 'none')
    const keep = (event: TouchEvent) => {
      if (event.cancelable && holds()) event.preventDefault()
    }
    // React listens passively, where a touch can't be cancelled.
    node?.addEventListener('touchmove', keep, { passive: false })
    return () => node?.removeEventListener('touchmove', keep)
  }, [view, holds])
}

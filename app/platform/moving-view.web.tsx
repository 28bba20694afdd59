// A view that follows a finger. The browser moves it as a layer of its own: React, the page's layout
// and the drawing below stay untouched.

import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { View, type ViewStyle } from 'react-native'

interface Props {
  /** Calls back at every move; returns how to stop that. */
  subscribe: (onMove: () => void) => () => void
  /** Where the view is now, from its parent's corner; null hides it. */
  place: () => { x: number; y: number } | null
  style?: ViewStyle
  children: ReactNode
}

/** Hiding a view would make the browser sort its layers again; moving it away does not. */
const OUT_OF_SIGHT = 'translate(-10000px, 0px)'

export function MovingView({ subscribe, place, style, children }: Props) {
  const view = useRef<View>(null)
  useLayoutEffect(() => {
    const node = view.current as unknown as HTMLElement
    node.style.willChange = 'transform'
    // What changes inside does not make the page lay out anything else.
    node.style.contain = 'layout size'
    const still = standStill(node)
    let shown: string | undefined
    const follow = () => {
      const now = place()
      const transform = now ? `translate(${now.x}px, ${now.y}px)` : OUT_OF_SIGHT
      if (transform === shown) return
      shown = transform
      node.style.transform = transform
    }
    follow()
    const stop = subscribe(follow)
    return () => {
      stop()
      still.cancel()
    }
  }, [subscribe, place])

  return (
    <View
      ref={view}
      style={[{ position: 'absolute', left: 0, top: 0, pointerEvents: 'none' }, style]}
    >
      {children}
    </View>
  )
}

/**
 * An animation that changes nothing. Chromium sorts all layers of the page anew when one of them
 * moves, but not when that one is being animated.
 */
function standStill(node: HTMLElement): Animation {
  const nothing = { transform: ['none', 'none'] }
  const animation = node.animate(nothing, { duration: 1_000_000, composite: 'add' })
  animation.pause()
  return animation
}

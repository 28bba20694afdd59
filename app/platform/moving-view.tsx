// A view that follows a finger. It is moved without being drawn again, sixty times a second.

import { type ReactNode, useLayoutEffect, useState } from 'react'
import { Animated, type ViewStyle } from 'react-native'

interface Props {
  /** Calls back at every move; returns how to stop that. */
  subscribe: (onMove: () => void) => () => void
  /** Where the view is now, from its parent's corner; null hides it. */
  place: () => { x: number; y: number } | null
  style?: ViewStyle
  children: ReactNode
}

export function MovingView({ subscribe, place, style, children }: Props) {
  const [at] = useState(() => new Animated.ValueXY(place() ?? undefined))
  const [opacity] = useState(() => new Animated.Value(0))
  useLayoutEffect(() => {
    const follow = () => {
      const now = place()
      opacity.setValue(now ? 1 : 0)
      if (now) at.setValue(now)
    }
    follow()
    return subscribe(follow)
  }, [at, opacity, subscribe, place])

  return (
    <Animated.View
      style={[
        { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' },
        style,
        { opacity, transform: at.getTranslateTransform() },
      ]}
    >
      {children}
    </Animated.View>
  )
}

// A view that follows a finger. The phone moves it by itself: a move costs no drawing and no layout.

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
  const [x] = useState(() => new SentValue(place()?.x ?? 0))
  const [y] = useState(() => new SentValue(place()?.y ?? 0))
  const [opacity] = useState(() => new SentValue(place() ? 1 : 0))
  useLayoutEffect(() => {
    const follow = () => {
      const now = place()
      opacity.send(now ? 1 : 0)
      if (!now) return
      x.send(now.x)
      y.send(now.y)
    }
    follow()
    return subscribe(follow)
  }, [x, y, opacity, subscribe, place])

  const moved = {
    opacity: opacity.value,
    transform: [{ translateX: x.value }, { translateY: y.value }],
  }
  return (
    <Animated.View
      style={[{ position: 'absolute', left: 0, top: 0, pointerEvents: 'none' }, style, moved]}
    >
      {children}
    </Animated.View>
  )
}

/** A number that the phone applies without React. It is sent only when it changes. */
class SentValue {
  readonly value: Animated.Value
  private last: number

  constructor(initial: number) {
    this.value = new Animated.Value(initial, { useNativeDriver: true })
    this.last = initial
  }

  send(next: number): void {
    if (next === this.last) return
    this.last = next
    this.value.setValue(next)
  }
}

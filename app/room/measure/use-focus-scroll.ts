// Scrolls once to the block that a question led to, as soon as the block has its place.

import { type RefObject, useEffect, useRef } from 'react'
import type { LayoutChangeEvent, ScrollView } from 'react-native'
import { space } from '../../ui/theme'

/** Blocks above may still grow in the same moment. */
const SETTLE_MS = 50

/** Gives the `onLayout` of each block, which must lie directly in the scrolled content. */
export function useFocusScroll(
  focus: string | undefined,
  scrollRef: RefObject<ScrollView | null>,
): (key: string) => (event: LayoutChangeEvent) => void {
  const scrolledTo = useRef<string>(undefined)
  // A tab that was out of sight may be led to the same block again.
  useEffect(
    () => () => {
      scrolledTo.current = undefined
    },
    [],
  )

  return (key) => (event) => {
    if (key !== focus || scrolledTo.current === focus) return

    scrolledTo.current = focus
    const y = Math.max(0, event.nativeEvent.layout.y - space.md)
    setTimeout(() => scrollRef.current?.scrollTo({ y, animated: true }), SETTLE_MS)
  }
}

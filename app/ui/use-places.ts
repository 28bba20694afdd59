// Brings the place of a mistake into view: on a long form it may be far from the send button.

import { type RefCallback, type RefObject, useCallback, useRef } from 'react'
import type { ScrollView, View } from 'react-native'

/** Gives the ref of what is shown at a named place. */
export type PlaceRef = (name: string) => RefCallback<View>

interface Places {
  scrollRef: RefObject<ScrollView | null>
  /** Of the view that holds all places, right under the scroller's own padding. */
  contentRef: RefObject<View | null>
  placeRef: PlaceRef
  scrollTo: (name: string) => void
}

export function usePlaces(): Places {
  const scrollRef = useRef<ScrollView>(null)
  const contentRef = useRef<View>(null)
  const views = useRef(new Map<string, View>())

  const placeRef = useCallback(
    (name: string) => (view: View | null) => {
      if (view) views.current.set(name, view)
      else views.current.delete(name)
    },
    [],
  )

  function scrollTo(name: string) {
    const content = contentRef.current
    if (!content) return
    views.current.get(name)?.measureLayout(content, (_, top) => {
      scrollRef.current?.scrollTo({ y: top, animated: true })
    })
  }

  return { scrollRef, contentRef, placeRef, scrollTo }
}

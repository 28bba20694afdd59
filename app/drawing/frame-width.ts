// The width that a drawing may take, in whole pixels. Before the first layout it is what the caller
// expects: a drawing that came a moment later would push down all that follows it.
// A browser gives a screen no width while another one covers it. The drawing keeps its size meanwhile:
// else the screen would come back scrolled to another place.

import { useCallback, useState } from 'react'
import { Dimensions, type LayoutChangeEvent } from 'react-native'
import { space } from '../ui/theme'

/** The card's border and padding, and the screen's padding, on both sides. */
const AROUND_CARD = 2 * (1 + space.lg + space.lg)

/** Of a drawing in a card that lies right on the screen. */
export function widthInCard(): number {
  return Dimensions.get('window').width - AROUND_CARD
}

export function useFrameWidth(
  expected: () => number = () => 0,
): [width: number, onLayout: (event: LayoutChangeEvent) => void] {
  const [width, setWidth] = useState(expected)
  const onLayout = useCallback(({ nativeEvent }: LayoutChangeEvent) => {
    const next = Math.floor(nativeEvent.layout.width)
    if (next > 0) setWidth(next)
  }, [])
  return [width, onLayout]
}

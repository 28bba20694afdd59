// The width that a drawing may take, in whole pixels; 0 before the first layout.
// A browser gives a screen no width while another one covers it. The drawing keeps its size meanwhile:
// else the screen would come back scrolled to another place.

import { useCallback, useState } from 'react'
import type { LayoutChangeEvent } from 'react-native'

export function useFrameWidth(): [width: number, onLayout: (event: LayoutChangeEvent) => void] {
  const [width, setWidth] = useState(0)
  const onLayout = useCallback(({ nativeEvent }: LayoutChangeEvent) => {
    const next = Math.floor(nativeEvent.layout.width)
    if (next > 0) setWidth(next)
  }, [])
  return [width, onLayout]
}

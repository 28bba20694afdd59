// A whole drawing fitted to the width of its place. With `onPressRef` it is one button that tells
// which thing was pressed.

import type { Drawing, Shape } from '@crew/domain/drawing/shapes'
import type { Vec2 } from '@crew/domain/room/geometry'
import { useMemo, useRef } from 'react'
import { Pressable, View } from 'react-native'
import { HIT_PX, localPoint } from './drag'
import { useFrameWidth } from './frame-width'
import { fitDrawing, hitTest, pxToMm, toDrawing } from './hit-test'
import { type Paint, paintFor } from './paint'
import { Picture } from './shape-view'

interface Props {
  drawing: Drawing
  maxHeight?: number
  onPressRef?: (refId: string) => void
  /** Shapes that can be pressed; all of them without it. */
  accept?: (shape: Shape) => boolean
  /** Overrides the usual look of some shapes. */
  paint?: (shape: Shape) => Paint | undefined
  /** Read aloud. */
  title: string
}

export function DrawingView({ drawing, maxHeight, onPressRef, accept, paint, title }: Props) {
  const [maxWidth, onLayout] = useFrameWidth()
  // The press itself does not say where it was in a browser; the touch that began it does.
  const touched = useRef<Vec2 | null>(null)
  const { viewBox } = drawing
  const { width, height, scale } = fitDrawing(viewBox, maxWidth, maxHeight)
  const shapes = useMemo(
    () => drawing.items.map((shape) => ({ shape, paint: paint?.(shape) ?? paintFor(shape) })),
    [drawing, paint],
  )

  function press() {
    if (scale === 0 || !touched.current) return
    const point = toDrawing(viewBox, scale, touched.current)
    const refId = hitTest(drawing, point, pxToMm(HIT_PX, scale), accept)
    if (refId !== null) onPressRef?.(refId)
  }

  const picture = width > 0 && (
    <Picture shapes={shapes} viewBox={viewBox} width={width} height={height} title={title} />
  )
  return (
    <View style={{ width: '100%', alignItems: 'center' }} onLayout={onLayout}>
      {onPressRef ? (
        <Pressable
          onPressIn={({ nativeEvent }) => {
            touched.current = localPoint(nativeEvent)
          }}
          onPress={press}
          accessibilityRole="button"
          accessibilityLabel={title}
          style={{ width, height }}
        >
          {picture}
        </Pressable>
      ) : (
        picture
      )}
    </View>
  )
}

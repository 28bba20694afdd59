// The touches on a drawing in a scrolling screen, or on what is dragged onto one. The screen may take a
// touch at any time until the finger holds something.
//
// A browser lets the view refuse each move of the finger. Android's scroller asks only as the finger
// goes down, when nothing is held yet. So the caller stops the scrollers around the drawing as soon as
// the finger holds something, before it can have gone far enough to scroll.

import type { Vec2 } from '@crew/domain/room/geometry'
import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Dimensions, PanResponder, type View } from 'react-native'
import { useOwnTouches } from '../platform/own-touches'
import { heightInSight, localPoint } from './drag'
import { Grip } from './grip'

export type CanvasTouch =
  /** The finger goes down, that many pixels from the canvas's corner and from the window's. */
  | { kind: 'touch'; px: Vec2; page: Vec2 }
  /** It takes hold of what it has touched, if that can be dragged. */
  | { kind: 'hold' }
  /** It is `by` pixels from where it went down. */
  | { kind: 'move'; by: Vec2 }
  | { kind: 'lift' }
  /** The screen or the system has taken the touch. */
  | { kind: 'cancel' }

interface Canvas {
  /** Whether the finger holds something now. */
  holds: () => boolean
  onTouch: (touch: CanvasTouch) => void
  /** How long a finger rests before it holds something. */
  restMs?: number
}

/** `inSight` is how much of the canvas's height is in sight under a finger, and endless without one. */
export function useCanvasTouches(view: RefObject<View | null>, canvas: Canvas) {
  const latest = useRef(canvas)
  useLayoutEffect(() => {
    latest.current = canvas
  })
  const holds = useCallback(() => latest.current.holds(), [])
  const canHold = useOwnTouches(view, holds)

  const inSight = useRef(Number.POSITIVE_INFINITY)
  const [{ grip, panHandlers }] = useState(() => {
    const send = (touch: CanvasTouch) => latest.current.onTouch(touch)
    const grip = new Grip(() => send({ kind: 'hold' }), canvas.restMs)
    const end = (touch: CanvasTouch) => {
      grip.end()
      inSight.current = Number.POSITIVE_INFINITY
      send(touch)
    }
    const { panHandlers } = PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onPanResponderGrant: ({ nativeEvent }) => {
        inSight.current = heightInSight(nativeEvent, Dimensions.get('window').height)
        const { pageX: x, pageY: y } = nativeEvent
        send({ kind: 'touch', px: localPoint(nativeEvent), page: { x, y } })
        if (canHold()) grip.touch()
      },
      onPanResponderMove: ({ nativeEvent }, { dx, dy }) => {
        const by = { x: dx, y: dy }
        grip.move(by, isMouse(nativeEvent))
        send({ kind: 'move', by })
      },
      onPanResponderRelease: () => end({ kind: 'lift' }),
      onPanResponderTerminate: () => end({ kind: 'cancel' }),
      onPanResponderTerminationRequest: () => !holds(),
      onShouldBlockNativeResponder: () => false,
    })
    return { grip, panHandlers }
  })
  useEffect(() => () => grip.end(), [grip])
  return { panHandlers, inSight }
}

/** Only a browser tells what moves. */
function isMouse(event: object): boolean {
  return 'type' in event && event.type === 'mousemove'
}

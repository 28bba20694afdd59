// Many people press everything twice. The second tap must not reach what the first one has opened: the
// next screen's button, or the yes to a question that nobody has read.

import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { type GestureResponderEvent, StyleSheet, View } from 'react-native'
import { DOUBLE_TAP_MS, isSamePlace } from './second-tap'

interface Props {
  /** On top of everything else. */
  isOpen: boolean
  children: ReactNode
}

type Touch = GestureResponderEvent['nativeEvent']

/** The last two touches on the phone. Each passes several of these views on its way in. */
let touches: [before?: Touch, latest?: Touch] = []

/** A screen or dialog that leaves out the second half of the double tap that opened it. */
export function AfterDoubleTap({ isOpen, children }: Props) {
  const openedAtMs = useRef(Number.NEGATIVE_INFINITY)
  useLayoutEffect(() => {
    if (isOpen) openedAtMs.current = Date.now()
  }, [isOpen])

  /** Whoever takes a touch keeps it from all that lies inside. */
  function takesTouch({ nativeEvent: touch }: GestureResponderEvent): boolean {
    if (touch.timestamp !== touches[1]?.timestamp) touches = [touches[1], touch]
    const [before] = touches
    return (
      Date.now() - openedAtMs.current < DOUBLE_TAP_MS &&
      before !== undefined &&
      isSamePlace({ x: before.pageX, y: before.pageY }, { x: touch.pageX, y: touch.pageY })
    )
  }

  return (
    <View onStartShouldSetResponderCapture={takesTouch} style={styles.whole}>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  whole: { flex: 1 },
})

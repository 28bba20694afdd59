// Many people press everything twice. The second tap must not reach what the first one has opened: the
// next screen's button, or the yes to a question that nobody has read.

import { type ReactNode, useLayoutEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

/** Android's own limit for two taps to be one double tap. */
const DOUBLE_TAP_MS = 300

interface Props {
  /** On top of everything else. */
  isOpen: boolean
  children: ReactNode
}

/** A screen or dialog that takes touches only when a double tap that opened it is over. */
export function AfterDoubleTap({ isOpen, children }: Props) {
  const [takesTouches, setTakesTouches] = useState(false)
  useLayoutEffect(() => {
    if (!isOpen) return
    const timer = setTimeout(() => setTakesTouches(true), DOUBLE_TAP_MS)
    return () => {
      clearTimeout(timer)
      setTakesTouches(false)
    }
  }, [isOpen])

  return (
    <View pointerEvents={takesTouches ? 'auto' : 'none'} style={styles.whole}>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  whole: { flex: 1 },
})

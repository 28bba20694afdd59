// A layer over the whole screen, for whatever lies on top of it until it is closed.

import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { Modal, Pressable, StyleSheet } from 'react-native'
import { holdBrowserBack } from '../platform/browser-back'
import { AfterDoubleTap } from '../platform/double-tap'
import { colors } from './theme'

interface Props {
  visible: boolean
  /** By the system's Back, or a browser's: that would otherwise leave the screen below. */
  onClose: () => void
  children: ReactNode
}

export function Overlay({ visible, onClose, children }: Props) {
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (!visible) return
    return holdBrowserBack(async () => {
      close()
      return false
    })
  }, [visible])

  return (
    <Modal
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <AfterDoubleTap isOpen={visible}>{children}</AfterDoubleTap>
    </Modal>
  )
}

/** Dims the screen below. Screen readers close the layer by its own buttons. */
export function Scrim({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      onPress={onPress}
      focusable={false}
      aria-hidden
      importantForAccessibility="no"
      style={styles.scrim}
    />
  )
}

const styles = StyleSheet.create({
  scrim: {
    position: 'absolute',
    inset: 0,
    backgroundColor: colors.scrim,
    // A browser gives it the focus all the same, and would draw a frame around the screen.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
})

// A framed square control with a sign in it, beside a field or a wide button.

import type { ReactNode } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { useReadOnly } from './read-only'
import { colors, radius, TOUCH } from './theme'

interface Props {
  /** What the control does, read aloud in place of its sign. */
  label: string
  onPress: () => void
  children: ReactNode
}

export function SquareButton({ label, onPress, children }: Props) {
  const readOnly = useReadOnly()
  return (
    <Pressable
      onPress={onPress}
      disabled={readOnly}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ disabled: readOnly }}
      style={({ pressed }) => [
        styles.square,
        pressed && { backgroundColor: colors.primarySoft },
        readOnly && { opacity: 0.45 },
      ]}
    >
      {children}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  square: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    borderWidth: 1.5,
    borderColor: colors.primary,
    borderRadius: radius.md,
  },
})

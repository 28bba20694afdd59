// A card that stacks its content, the heading inside it, and the heading above a group of cards or rows.

import type { ReactNode, Ref } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Text } from './text'
import { colors, sheet, space, type ToneName, tones, type } from './theme'
import { titleStyle } from './title-style'

interface CardProps {
  children: ReactNode
  /** Tints the card and marks its left edge. */
  accent?: ToneName
  style?: StyleProp<ViewStyle>
  ref?: Ref<View>
}

export function Card({ children, accent, style, ref }: CardProps) {
  const tone = accent && tones[accent]
  return (
    <View
      ref={ref}
      style={[
        styles.card,
        tone && { backgroundColor: tone.tint, borderLeftWidth: 4, borderLeftColor: tone.ink },
        style,
      ]}
    >
      {children}
    </View>
  )
}

export function CardTitle({ children }: { children: string }) {
  return (
    <Text accessibilityRole="header" aria-level={2} style={type.strong}>
      {children}
    </Text>
  )
}

interface SectionTitleProps {
  children: ReactNode
  /** Stands at the far end of the row. */
  right?: ReactNode
}

export function SectionTitle({ children, right }: SectionTitleProps) {
  const text = typeof children === 'string' ? children : undefined
  return (
    <View style={styles.section}>
      <Text
        accessibilityRole="header"
        aria-level={2}
        style={[titleStyle(23, text), styles.heading]}
      >
        {children}
      </Text>
      {right ? <View>{right}</View> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  card: { ...sheet, padding: space.lg, gap: space.md },
  section: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.md,
    marginTop: space.sm,
  },
  heading: { flexShrink: 1, color: colors.text },
})

// One measured or computed value with its label above it, for rows of a few side by side.

import { StyleSheet, View } from 'react-native'
import { Text } from '../ui/text'
import { colors, family, font, space } from '../ui/theme'

interface Props {
  label: string
  value: string
  /** The value is missing or only computed. */
  warn?: boolean
}

export function Fact({ label, value, warn = false }: Props) {
  return (
    <View style={styles.fact}>
      <Text style={styles.label}>{label}</Text>
      <Text style={[styles.value, warn && styles.warn]}>{value}</Text>
    </View>
  )
}

/** Lays facts side by side, and below one another where they don't fit. */
export const FACTS_ROW = { flexDirection: 'row', flexWrap: 'wrap', gap: space.lg } as const

const styles = StyleSheet.create({
  fact: { flexGrow: 1, gap: 2 },
  label: { fontSize: 13, lineHeight: 18, color: colors.muted },
  value: { fontFamily: family.mono, fontSize: font.body, lineHeight: 24, color: colors.text },
  warn: { color: colors.warning },
})

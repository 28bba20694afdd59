// One choice among a few short options, in a single row of equal segments.

import { Pressable, StyleSheet, View } from 'react-native'
import { useReadOnly } from './read-only'
import { Text } from './text'
import { colors, radius } from './theme'

interface Props<Value extends string> {
  options: readonly { value: Value; label: string }[]
  value: Value | undefined
  onChange: (value: Value) => void
  /** What is chosen here, read aloud. */
  label: string
}

export function Segmented<Value extends string>({ options, value, onChange, label }: Props<Value>) {
  const readOnly = useReadOnly()
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={label} style={styles.strip}>
      {options.map((option) => {
        const selected = option.value === value
        return (
          <Pressable
            key={option.value}
            onPress={() => onChange(option.value)}
            disabled={readOnly}
            accessibilityRole="radio"
            accessibilityLabel={option.label}
            accessibilityState={{ checked: selected, selected, disabled: readOnly }}
            aria-checked={selected}
            style={({ pressed }) => [
              styles.segment,
              pressed && styles.held,
              selected && styles.selected,
              readOnly && !selected && styles.locked,
            ]}
          >
            <Text
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[styles.label, selected && styles.selectedLabel]}
            >
              {option.label}
            </Text>
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    gap: 3,
    padding: 3,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  segment: {
    flex: 1,
    minHeight: 46,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: radius.sm,
  },
  held: { backgroundColor: colors.primarySoft },
  selected: { backgroundColor: colors.primary },
  locked: { opacity: 0.45 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.textSoft },
  selectedLabel: { color: '#ffffff' },
})

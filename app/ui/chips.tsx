// One choice among several, as a row of chips that wraps.

import { Pressable, StyleSheet, View } from 'react-native'
import { useReadOnly } from './read-only'
import { Text } from './text'
import { colors, radius, space } from './theme'

interface Props<Value extends string | number> {
  options: readonly { value: Value; label: string }[]
  value: Value | undefined
  onChange: (value: Value) => void
  /** What is chosen here, read aloud. */
  label: string
}

export function Chips<Value extends string | number>({
  options,
  value,
  onChange,
  label,
}: Props<Value>) {
  const readOnly = useReadOnly()
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={label} style={styles.group}>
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
              styles.chip,
              pressed && styles.held,
              selected && styles.selected,
              readOnly && !selected && styles.locked,
            ]}
          >
            <Text style={[styles.label, selected && styles.selectedLabel]}>{option.label}</Text>
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  group: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  chip: {
    minHeight: 46,
    justifyContent: 'center',
    paddingHorizontal: 14,
    paddingVertical: space.xs,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  held: { backgroundColor: colors.primarySoft },
  selected: { backgroundColor: colors.primary, borderColor: colors.primary },
  locked: { opacity: 0.45 },
  label: { fontSize: 16, lineHeight: 21, fontWeight: '600', color: colors.textSoft },
  selectedLabel: { color: '#ffffff' },
})

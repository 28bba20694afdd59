// A yes or no of a form. The whole row can be pressed, since a gloved thumb misses a small switch.

import { Pressable, StyleSheet, View } from 'react-native'
import { useReadOnly } from '../../ui/read-only'
import { Text } from '../../ui/text'
import { colors, radius, space, TOUCH, type } from '../../ui/theme'

interface Props {
  label: string
  hint: string
  value: boolean
  onChange: (value: boolean) => void
}

export function SwitchRow({ label, hint, value, onChange }: Props) {
  const readOnly = useReadOnly()
  return (
    <Pressable
      onPress={() => onChange(!value)}
      disabled={readOnly}
      accessibilityRole="switch"
      accessibilityLabel={label}
      accessibilityHint={hint}
      accessibilityState={{ checked: value, disabled: readOnly }}
      aria-checked={value}
      style={({ pressed }) => [
        styles.row,
        pressed && { backgroundColor: colors.cardPressed },
        readOnly && { opacity: 0.45 },
      ]}
    >
      <View style={styles.text}>
        <Text style={type.strong}>{label}</Text>
        <Text style={type.note}>{hint}</Text>
      </View>
      <View style={[styles.track, value && styles.trackOn]}>
        <View style={styles.knob} />
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    padding: space.md,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  text: { flex: 1, gap: 2 },
  track: {
    width: 52,
    padding: 3,
    alignItems: 'flex-start',
    backgroundColor: colors.borderStrong,
    borderRadius: radius.pill,
  },
  trackOn: { alignItems: 'flex-end', backgroundColor: colors.primary },
  knob: { width: 24, height: 24, backgroundColor: colors.onColor, borderRadius: radius.pill },
})

// Where the crew types how much was done: a large number with its unit, and steps for whole pieces.

import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Text, TextInput } from '../../ui/text'
import { colors, family, font, radius, space, TOUCH, type } from '../../ui/theme'
import { fieldUnit } from './model/amounts'

interface Props {
  value: string
  unit: string
  /** Read aloud. */
  label: string
  placeholder: string
  /** The app filled it in, or waits for it. */
  auto: boolean
  wrong: boolean
  onChange: (text: string) => void
  /** Shows the step buttons. */
  onStep?: ((step: number) => void) | undefined
}

export function AmountField({
  value,
  unit,
  label,
  placeholder,
  auto,
  wrong,
  onChange,
  onStep,
}: Props) {
  const [focused, setFocused] = useState(false)
  return (
    <View style={styles.row}>
      {onStep && <StepButton label="Меньше" sign="−" onPress={() => onStep(-1)} />}
      <TextInput
        value={value}
        onChangeText={onChange}
        inputMode="decimal"
        selectTextOnFocus
        placeholder={placeholder}
        accessibilityLabel={label}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[
          styles.field,
          value !== '' && styles.number,
          auto && styles.auto,
          focused && styles.focused,
          wrong && styles.wrong,
        ]}
      />
      {onStep && <StepButton label="Больше" sign="+" onPress={() => onStep(1)} />}
      <Text style={styles.unit}>{fieldUnit(value, unit)}</Text>
    </View>
  )
}

interface StepProps {
  label: string
  sign: string
  onPress: () => void
}

export function StepButton({ label, sign, onPress }: StepProps) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={label}
      style={({ pressed }) => [styles.step, pressed && { backgroundColor: colors.primarySoft }]}
    >
      <Text style={styles.sign}>{sign}</Text>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  field: {
    flex: 1,
    minWidth: 0,
    maxWidth: 180,
    height: TOUCH,
    paddingHorizontal: space.md,
    fontSize: font.body,
    color: colors.text,
    backgroundColor: colors.field,
    borderWidth: 1.5,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
    outlineStyle: 'solid', // the frame itself shows the focus
    outlineWidth: 0,
  },
  number: { fontSize: font.title, fontFamily: family.mono },
  focused: { borderColor: colors.primary },
  auto: { borderColor: colors.primary, backgroundColor: colors.primaryTint },
  wrong: { borderColor: colors.danger },
  unit: { ...type.soft, flexShrink: 1 },
  step: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    borderWidth: 1.5,
    borderColor: colors.primary,
    borderRadius: radius.md,
  },
  sign: { fontSize: 26, lineHeight: 30, fontWeight: '600', color: colors.primary },
})

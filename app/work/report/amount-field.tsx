// Where the crew types how much was done: a large number with its unit, and steps for whole pieces.

import { StyleSheet, View } from 'react-native'
import { SquareButton } from '../../ui/square-button'
import { Text } from '../../ui/text'
import { TextBox } from '../../ui/text-box'
import { colors, family, font, space, type } from '../../ui/theme'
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
  /** Shows the step buttons; `about` names the work when they are read aloud. */
  onStep?: ((step: number) => void) | undefined
  about?: string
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
  about = '',
}: Props) {
  return (
    <View style={styles.row}>
      {onStep && <StepButton label={`Меньше, ${about}`} sign="−" onPress={() => onStep(-1)} />}
      <TextBox
        value={value}
        onChangeText={onChange}
        inputMode="decimal"
        selectTextOnFocus
        placeholder={placeholder}
        accessibilityLabel={label}
        wrong={wrong}
        style={[styles.field, value !== '' && styles.number, auto && styles.auto]}
      />
      {onStep && <StepButton label={`Больше, ${about}`} sign="+" onPress={() => onStep(1)} />}
      <Text style={styles.unit}>{fieldUnit(value, unit)}</Text>
    </View>
  )
}

interface StepProps {
  label: string
  sign: string
  onPress: () => void
}

function StepButton({ label, sign, onPress }: StepProps) {
  return (
    <SquareButton label={label} onPress={onPress}>
      <Text style={styles.sign}>{sign}</Text>
    </SquareButton>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  field: { flex: 1, minWidth: 0, maxWidth: 180, fontSize: font.body },
  number: { fontSize: font.title, fontFamily: family.mono },
  auto: { borderColor: colors.primary, backgroundColor: colors.primaryTint },
  unit: { ...type.soft, flexShrink: 1 },
  sign: { fontSize: 26, lineHeight: 30, fontWeight: '600', color: colors.primary },
})

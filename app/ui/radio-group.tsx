// One choice among several, told to assistive technology and locked by the read-only scope.
// `Chips` and `Segmented` give it its two looks; the chosen option keeps its own when locked.

import { Pressable, type TextProps, type TextStyle, View, type ViewStyle } from 'react-native'
import { useReadOnly } from './read-only'
import { Text } from './text'
import { colors } from './theme'

export interface Choice<Value extends string | number> {
  options: readonly { value: Value; label: string }[]
  value: Value | undefined
  onChange: (value: Value) => void
  /** What is chosen here, read aloud. */
  label: string
}

interface Props<Value extends string | number> extends Choice<Value> {
  groupStyle: ViewStyle
  optionStyle: ViewStyle
  labelStyle: TextStyle
  labelProps?: TextProps
}

export function RadioGroup<Value extends string | number>({
  options,
  value,
  onChange,
  label,
  groupStyle,
  optionStyle,
  labelStyle,
  labelProps,
}: Props<Value>) {
  const readOnly = useReadOnly()
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={label} style={groupStyle}>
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
              optionStyle,
              pressed && { backgroundColor: colors.primarySoft },
              selected && { backgroundColor: colors.primary, borderColor: colors.primary },
              readOnly && !selected && { opacity: 0.45 },
            ]}
          >
            <Text
              {...labelProps}
              style={[labelStyle, { color: selected ? colors.onColor : colors.textSoft }]}
            >
              {option.label}
            </Text>
          </Pressable>
        )
      })}
    </View>
  )
}

// A square control with an icon alone: back, edit, close, sign out. The read-only scope does not
// lock it; a screen that must lock one says so with `disabled`.

import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { Icon, type IconName } from './icon'
import { colors, radius } from './theme'

interface Props {
  icon: IconName
  /** What the control does, read aloud in place of the icon. */
  label: string
  onPress: () => void
  color?: string
  disabled?: boolean
  style?: StyleProp<ViewStyle>
}

export function IconButton({
  icon,
  label,
  onPress,
  color = colors.primary,
  disabled = false,
  style,
}: Props) {
  return (
    <Pressable
      onPress={onPress}
      disabled={disabled}
      hitSlop={8}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ disabled }}
      style={({ pressed }) => [
        styles.button,
        pressed && styles.held,
        disabled && styles.disabled,
        style,
      ]}
    >
      <Icon name={icon} size={24} color={color} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
  },
  held: { backgroundColor: colors.primarySoft },
  disabled: { opacity: 0.35 },
})

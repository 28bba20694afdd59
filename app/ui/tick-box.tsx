// The box of a line that can be ticked. The line itself is the control and tells its state.

import { StyleSheet, View } from 'react-native'
import { Icon } from './icon'
import { colors, radius, tones } from './theme'

interface Props {
  /** "mixed": only a part is done. */
  checked: boolean | 'mixed'
  tone?: 'info' | 'ok'
  small?: boolean
}

export function TickBox({ checked, tone = 'info', small = false }: Props) {
  const { ink } = tones[tone]
  return (
    <View
      style={[
        styles.box,
        small && styles.small,
        checked === true && { backgroundColor: ink, borderColor: ink },
        checked === 'mixed' && styles.mixed,
      ]}
    >
      {checked === true && (
        <Icon name="check" size={small ? 16 : 20} color={colors.onColor} strokeWidth={3} />
      )}
      {checked === 'mixed' && <View style={styles.dash} />}
    </View>
  )
}

const styles = StyleSheet.create({
  box: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.field,
    borderWidth: 2,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  small: { width: 24, height: 24 },
  mixed: { backgroundColor: colors.warningSoft, borderColor: colors.warning },
  dash: { width: 14, height: 3, backgroundColor: colors.warning, borderRadius: radius.sm },
})

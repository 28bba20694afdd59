// A small line with an icon: where an amount came from, what the form has just done, or what is wrong.

import { StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '../../ui/icon'
import { Text } from '../../ui/text'
import { colors, space } from '../../ui/theme'

const LOOKS = {
  auto: { icon: 'refresh', color: colors.primary },
  warning: { icon: 'alert', color: colors.warning },
  error: { icon: 'alert', color: colors.danger },
} satisfies Record<string, { icon: IconName; color: string }>

interface Props {
  tone: keyof typeof LOOKS
  text: string
}

export function Note({ tone, text }: Props) {
  const { icon, color } = LOOKS[tone]
  return (
    <View style={styles.line} {...(tone === 'error' && { accessibilityRole: 'alert' })}>
      <View style={styles.icon}>
        <Icon name={icon} size={17} color={color} />
      </View>
      <Text style={[styles.text, { color }]}>{text}</Text>
    </View>
  )
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: space.sm },
  icon: { marginTop: 2 },
  text: { flex: 1, fontSize: 15, lineHeight: 21, fontWeight: '600' },
})

// A small line with an icon: where an amount came from, what the form has just done, or what is wrong.

import { StyleSheet, View } from 'react-native'
import type { IconName } from '../../ui/icon'
import { StatusLine } from '../../ui/status-line'
import { colors } from '../../ui/theme'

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
    <View {...(tone === 'error' && { accessibilityRole: 'alert' })}>
      <StatusLine icon={icon} color={color} text={text} textStyle={[styles.text, { color }]} />
    </View>
  )
}

const styles = StyleSheet.create({
  text: { fontSize: 15, lineHeight: 21, fontWeight: '600' },
})

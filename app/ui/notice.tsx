// A tinted panel that tells how things stand: a summary, a warning, a success.

import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Icon, type IconName } from './icon'
import { Text } from './text'
import { colors, radius, space, type ToneName, tones, type } from './theme'

interface Props {
  tone: ToneName
  title?: string
  text?: string
  icon?: IconName
  children?: ReactNode
}

export function Notice({ tone, title, text, icon, children }: Props) {
  const { ink, tint, line } = tones[tone]
  return (
    <View style={[styles.panel, { backgroundColor: tint, borderColor: line }]}>
      {icon && <Icon name={icon} color={ink} />}
      <View style={styles.body}>
        {title && <Text style={[type.strong, { color: ink }]}>{title}</Text>}
        {text && <Text style={styles.text}>{text}</Text>}
        {children}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: {
    flexDirection: 'row',
    gap: space.md,
    padding: space.lg,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  body: { flex: 1, gap: space.xs },
  text: { fontSize: 16, lineHeight: 22, color: colors.textSoft },
})

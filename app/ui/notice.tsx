// A tinted panel that tells how things stand: a summary, a warning, a success. Pressed, it may lead to
// where the matter is settled.

import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon, type IconName } from './icon'
import { Text } from './text'
import { colors, radius, space, type ToneName, tones, type } from './theme'

interface Props {
  tone: ToneName
  title?: string
  text?: string
  icon?: IconName
  /** Takes little height, above what the screen is about. */
  slim?: boolean
  onPress?: (() => void) | undefined
  children?: ReactNode
}

export function Notice({ tone, title, text, icon, slim = false, onPress, children }: Props) {
  const { ink, soft, tint, line } = tones[tone]
  const content = (
    <>
      {icon && <Icon name={icon} color={ink} />}
      <View style={styles.body}>
        {title && <Text style={[type.strong, { color: ink }]}>{title}</Text>}
        {text && <Text style={slim ? type.note : styles.text}>{text}</Text>}
        {children}
      </View>
    </>
  )
  const look = [styles.panel, slim && styles.slim, { backgroundColor: tint, borderColor: line }]
  if (!onPress) return <View style={look}>{content}</View>

  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      style={({ pressed }) => [look, pressed && { backgroundColor: soft }]}
    >
      {content}
      <View style={styles.way}>
        <Icon name="chevron" color={ink} />
      </View>
    </Pressable>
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
  slim: { paddingVertical: space.sm },
  body: { flex: 1, gap: space.xs },
  way: { alignSelf: 'center' },
  text: { fontSize: 16, lineHeight: 22, color: colors.textSoft },
})

// What stands in place of an empty list or a missing record.

import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Text } from './text'
import { colors, space, type } from './theme'

/**
 * Stacks a title, an optional text and an optional action in one centred column, and leaves what
 * the action does to the caller.
 */
interface Props {
  title: string
  text?: string
  /** Usually a button. */
  action?: ReactNode
}

export function EmptyState({ title, text, action }: Props) {
  return (
    <View style={styles.column}>
      <Text style={[type.title, styles.centred]}>{title}</Text>
      {text && <Text style={[type.body, styles.centred, styles.text]}>{text}</Text>}
      {action}
    </View>
  )
}

/**
 * The text stops at 360 wide to keep its lines short on a broad screen; its colour is applied
 * after the body style and wins.
 */
const styles = StyleSheet.create({
  column: {
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingVertical: space.xxl,
  },
  centred: { textAlign: 'center' },
  text: { maxWidth: 360, color: colors.muted },
})

// The one-line notice that the project on screen can only be looked at.

import { LOCK_STRIP, type LockKind } from '@crew/data/project-lock'
import { StyleSheet, View } from 'react-native'
import { Icon } from './icon'
import { Text } from './text'
import { colors, space, type } from './theme'

export function LockStrip({ lock }: { lock: LockKind }) {
  return (
    <View role="status" aria-label={LOCK_STRIP[lock]} style={styles.strip}>
      <Icon name="lock" size={16} color={colors.textSoft} />
      <Text style={type.label}>{LOCK_STRIP[lock]}</Text>
    </View>
  )
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.lg,
    paddingVertical: 6,
    backgroundColor: colors.inset,
    borderBottomWidth: 1,
    borderBottomColor: colors.border,
  },
})

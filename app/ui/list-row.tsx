// One row of a list: something at the left, a title with a subtitle, something at the right.
// Only a row with `onPress` can be pressed.

import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon } from './icon'
import { Text } from './text'
import { colors, sheet, space, TOUCH, type } from './theme'
import { unbrokenPieces } from './vocabulary/words'

interface Props {
  title: string
  subtitle?: ReactNode
  left?: ReactNode
  right?: ReactNode
  onPress?: () => void
  chevron?: boolean
}

/** Hold a flat's number, or all sizes of an element, on a narrow phone with large letters. */
const LINES = 4

export function ListRow({ title, subtitle, left, right, onPress, chevron = true }: Props) {
  const content = (
    <>
      {left}
      <View style={styles.body}>
        <Text style={type.strong} numberOfLines={LINES}>
          {title}
        </Text>
        {typeof subtitle === 'string' ? (
          <Text style={type.note} numberOfLines={LINES}>
            {unbrokenPieces(subtitle)}
          </Text>
        ) : (
          subtitle
        )}
      </View>
      {right ? <View>{right}</View> : null}
    </>
  )
  if (!onPress) return <View style={styles.row}>{content}</View>

  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      style={({ pressed }) => [styles.row, pressed && styles.held]}
    >
      {content}
      {chevron && <Icon name="chevron" color={colors.primary} />}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: {
    ...sheet,
    minHeight: TOUCH + 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingVertical: space.md,
  },
  held: { backgroundColor: colors.cardPressed },
  body: { flex: 1, gap: 2 },
})

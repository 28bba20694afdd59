// Small marks: a labelled badge, and the tile that tells how many questions a room still has.

import { StyleSheet, View } from 'react-native'
import { Icon, type IconName } from './icon'
import { Text } from './text'
import { colors, font, radius, space, type ToneName, tones } from './theme'

/**
 * Both marks take their colours from the theme's tones and hold no state, so their props alone
 * decide what is drawn. The badge uses one ink for border, icon and words, while the tile chooses
 * between the ok and the error tone by its count.
 */
interface BadgeProps {
  text: string
  tone?: ToneName
  icon?: IconName
}

export function Badge({ text, tone = 'neutral', icon }: BadgeProps) {
  const { ink } = tones[tone]
  return (
    <View style={[styles.badge, { borderColor: ink }]}>
      {icon && <Icon name={icon} size={13} color={ink} strokeWidth={2.5} />}
      <Text style={[styles.badgeText, { color: ink }]}>{text}</Text>
    </View>
  )
}

/** A tick when nothing is missing, else the number of open questions; null keeps their place free. */
export function CompletenessBadge({ errors }: { errors: number | null }) {
  // Must come before the comparison with 0: null would fail it and be drawn as an error. The empty
  // tile keeps the border's width and the least size, so its neighbours don't move when a
  // one-digit count arrives.
  if (errors === null) return <View style={[styles.tile, styles.freeTile]} />

  // 0 gives the tick; 3 gives the figure 3, read aloud as "Вопросов: 3", since the bare figure
  // wouldn't tell what it counts.
  const complete = errors === 0
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={complete ? 'Все замеры есть' : `Вопросов: ${errors}`}
      style={[styles.tile, complete ? styles.okTile : styles.errorTile]}
    >
      {complete ? (
        <Icon name="check" size={20} color={tones.ok.ink} strokeWidth={2.5} />
      ) : (
        <Text style={styles.count}>{errors}</Text>
      )}
    </View>
  )
}

/**
 * The tile's 34 is a minimum, so a longer number widens it.
 */
const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: 6,
    paddingVertical: 1,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderRadius: radius.sm,
  },
  badgeText: {
    flexShrink: 1,
    fontSize: 12,
    lineHeight: 17,
    letterSpacing: 0.4,
    fontWeight: '600',
    textTransform: 'uppercase',
  },
  tile: {
    minWidth: 34,
    minHeight: 34,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.xs,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  freeTile: { borderColor: 'transparent' },
  okTile: { backgroundColor: tones.ok.soft, borderColor: tones.ok.line },
  errorTile: { backgroundColor: tones.error.soft, borderColor: tones.error.line },
  count: { fontSize: font.body, lineHeight: 22, fontWeight: '600', color: tones.error.ink },
})

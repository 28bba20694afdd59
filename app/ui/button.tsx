// The labelled button of screens, sheets and dialogs. Inside a read-only scope it is blocked unless
// `allowReadOnly` lifts that block; a block of the caller's own always holds.

import type { ReactNode } from 'react'
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { Icon, type IconName } from './icon'
import { useReadOnly } from './read-only'
import { Text } from './text'
import { colors, font, radius, space, TOUCH } from './theme'

/**
 * A button takes its colours from a table of looks by its variant. Two conditions stop a press: an
 * inactive button is dimmed as well, while a loading one shows a spinner in place of its content.
 * The button keeps no record of a running action, so the caller must set and clear `loading` to
 * hold off a second press.
 */
interface Variant {
  background: string
  /**
   * The background while the button is pressed.
   */
  held: string
  ink: string
  border: string
  /**
   * Adds a hard shadow below, which goes away while the button is pressed or inactive.
   */
  edge: boolean
}

/**
 * `satisfies` checks the entries but keeps their names, from which ButtonVariant is derived: a new
 * entry here is a new variant for callers. A look without a visible border has a transparent one,
 * so that it takes the same room as the others.
 */
const VARIANTS = {
  primary: {
    background: colors.primary,
    held: colors.primaryPressed,
    ink: colors.onColor,
    border: 'transparent',
    edge: true,
  },
  secondary: {
    background: colors.card,
    held: colors.primarySoft,
    ink: colors.primary,
    border: colors.primary,
    edge: false,
  },
  danger: {
    background: colors.card,
    held: colors.dangerSoft,
    ink: colors.danger,
    border: colors.danger,
    edge: false,
  },
  ghost: {
    background: 'transparent',
    held: colors.primarySoft,
    ink: colors.primary,
    border: 'transparent',
    edge: false,
  },
} satisfies Record<string, Variant>

export type ButtonVariant = keyof typeof VARIANTS

interface Props {
  title: string
  /** What it acts on, read aloud after the title where several buttons share it. */
  about?: string | undefined
  onPress: () => void
  variant?: ButtonVariant
  icon?: IconName
  disabled?: boolean
  /**
   * Replaces icon, title and children, but the label for screen readers still names the button.
   */
  loading?: boolean
  compact?: boolean
  /** Stays usable on the screen of an archived project. */
  allowReadOnly?: boolean
  /**
   * Follows the title in the same row.
   */
  children?: ReactNode
  style?: StyleProp<ViewStyle>
}

export function Button({
  title,
  about,
  onPress,
  variant = 'primary',
  icon,
  disabled = false,
  loading = false,
  compact = false,
  allowReadOnly = false,
  children,
  style,
}: Props) {
  const readOnly = useReadOnly()
  // Loading is left out here, so a busy button isn't dimmed; the press is blocked by either.
  const inactive = disabled || (readOnly && !allowReadOnly)
  const look: Variant = VARIANTS[variant]

  // In the list of styles the later ones win, so the caller's `style` can override any of them,
  // even the dimming. `compact` has to follow the base style to replace its height and padding.
  return (
    <Pressable
      onPress={onPress}
      disabled={inactive || loading}
      accessibilityRole="button"
      accessibilityLabel={about ? `${title}, ${about}` : title}
      accessibilityState={{ disabled: inactive || loading, busy: loading }}
      style={({ pressed }) => [
        styles.button,
        compact && styles.compact,
        {
          backgroundColor: pressed ? look.held : look.background,
          borderColor: look.border,
        },
        look.edge && !pressed && !inactive && styles.edge,
        inactive && styles.inactive,
        style,
      ]}
    >
      {loading ? (
        <ActivityIndicator color={look.ink} />
      ) : (
        <View style={styles.row}>
          {icon && <Icon name={icon} size={compact ? 18 : 22} color={look.ink} />}
          <Text style={[styles.title, compact && styles.compactTitle, { color: look.ink }]}>
            {title}
          </Text>
          {children}
        </View>
      )}
    </Pressable>
  )
}

/**
 * Heights are minimums: a title that wraps makes the button taller instead of being cut.
 */
const styles = StyleSheet.create({
  button: {
    minHeight: TOUCH,
    justifyContent: 'center',
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    borderWidth: 1.5,
    borderRadius: radius.md,
  },
  compact: { minWidth: 48, minHeight: 48, paddingHorizontal: space.md, paddingVertical: space.xs },
  edge: { boxShadow: `0 2px 0 ${colors.primaryPressed}` },
  inactive: { opacity: 0.45 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.sm },
  title: {
    flexShrink: 1,
    fontSize: font.body,
    lineHeight: 22,
    fontWeight: '600',
    textAlign: 'center',
  },
  compactTitle: { fontSize: 15, lineHeight: 20 },
})

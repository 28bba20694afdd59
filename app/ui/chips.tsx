// One choice among several, as a row of chips that wraps.

import { StyleSheet } from 'react-native'
import { type Choice, RadioGroup } from './radio-group'
import { colors, radius, space } from './theme'

/**
 * Hands the whole choice on to the radio group and adds nothing but looks. The styles stand after
 * the spread, so they win over any of the same name in `choice`.
 */
export function Chips<Value extends string | number>(choice: Choice<Value>) {
  return (
    <RadioGroup
      {...choice}
      groupStyle={styles.group}
      optionStyle={styles.chip}
      labelStyle={styles.label}
    />
  )
}

/**
 * 48 is the least size, so a one-letter label still leaves enough to press.
 */
const styles = StyleSheet.create({
  group: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  chip: {
    minWidth: 48,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 14,
    paddingVertical: space.xs,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  label: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
})

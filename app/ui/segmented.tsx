// One choice among a few short options, in a single row of equal segments. Where a label needs more than its
// share, a phone makes it smaller and a browser gives it the room of the others.

import { StyleSheet } from 'react-native'
import { type Choice, RadioGroup } from './radio-group'
import { colors, radius } from './theme'

export function Segmented<Value extends string | number>(choice: Choice<Value>) {
  return (
    <RadioGroup
      {...choice}
      groupStyle={styles.strip}
      optionStyle={styles.segment}
      labelStyle={styles.label}
      labelProps={{ numberOfLines: 1, adjustsFontSizeToFit: true }}
    />
  )
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 3,
    padding: 3,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  segment: {
    flex: 1,
    minWidth: 'auto',
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: radius.sm,
  },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
})

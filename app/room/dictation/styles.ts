// The look that the dictation sheets' parts share.

import { StyleSheet } from 'react-native'
import { colors, radius, space, type } from '../../ui/theme'

export const dictationSheetStyles = StyleSheet.create({
  hint: { ...type.body, color: colors.textSoft },
  small: type.note,
  label: type.label,
  /** A line that can be chosen or ticked, large enough for a thumb. */
  choice: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.xs,
    borderRadius: radius.md,
  },
  choicePressed: { backgroundColor: colors.cardPressed },
  choiceText: { flex: 1, fontSize: 16, lineHeight: 22, color: colors.text },
  choiceOff: { color: colors.muted },
})

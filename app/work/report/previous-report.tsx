// The button that takes over the works of the previous report: most days go on where the last one ended.

import { formatReportDate } from '@crew/domain/contract/date-texts'
import { formatReportDay } from '@crew/domain/contract/reports/reports'
import type { ReportSuggestions } from '@crew/domain/dictation/report/suggestions'
import { pluralRu } from '@crew/domain/language/words'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon } from '../../ui/icon'
import { Text } from '../../ui/text'
import { colors, radius, space, TOUCH, type } from '../../ui/theme'
import { shortReportDate } from '../../ui/vocabulary/times'

interface Props {
  last: NonNullable<ReportSuggestions['last']>
  /** How many works it repeats. */
  count: number
  onPress: () => void
}

export function PreviousReportButton({ last, count, onPress }: Props) {
  const works = `${count} ${pluralRu(count, 'работа', 'работы', 'работ')}`
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={`Как в прошлый раз, ${formatReportDate(last.date)}`}
      style={({ pressed }) => [styles.button, pressed && { backgroundColor: colors.primarySoft }]}
    >
      <Icon name="refresh" color={colors.primary} />
      <View style={styles.texts}>
        <Text style={[type.strong, { color: colors.primary }]}>
          {`Как в прошлый раз (${shortReportDate(last.date)})`}
        </Text>
        <Text style={type.note}>
          {`${works}, ${formatReportDay(last.day)} — объёмы впишете сами`}
        </Text>
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    backgroundColor: colors.primaryTint,
    borderWidth: 1.5,
    borderColor: colors.primary,
    borderRadius: radius.md,
  },
  texts: { flex: 1 },
})

// One daily report in the project's list: its day, its works in short, and how far its review is.

import type { ReportRecord } from '@crew/data/db/records'
import { formatReportDate } from '@crew/domain/contract/date-texts'
import { formatReportDay } from '@crew/domain/contract/reports/reports'
import { reportItemLabel } from '@crew/domain/dictation/report/labels'
import type { ReportItem } from '@crew/domain/records/reports'
import { Pressable, StyleSheet, View } from 'react-native'
import { Button } from '../ui/button'
import { Icon, type IconName } from '../ui/icon'
import { Text } from '../ui/text'
import { colors, radius, sheet, space, type ToneName, tones, type } from '../ui/theme'
import { amountText } from '../work/report/model/amounts'
import { type ReportState, reportStateText } from '../work/report/model/state'

const LOOKS: Record<ReportState['kind'], { tone: ToneName; icon: IconName; needsFix?: true }> = {
  rejected: { tone: 'error', icon: 'alert', needsFix: true },
  waiting: { tone: 'warning', icon: 'upload' },
  submitted: { tone: 'info', icon: 'report' },
  confirmed: { tone: 'ok', icon: 'check' },
  returned: { tone: 'error', icon: 'alert', needsFix: true },
}

/** A confirmed report whose author's correction came too late: there is something to read. */
const LATE = { tone: 'warning', icon: 'alert' } as const

export function needsFix({ kind }: ReportState): boolean {
  return LOOKS[kind].needsFix === true
}

interface Props {
  record: ReportRecord
  state: ReportState
  photos: number
  /** By estimate line: what tells works of the same name apart. */
  suffixes: ReadonlyMap<string, string>
  onOpen: () => void
}

export function ReportCard({ record, state, photos, suffixes, onOpen }: Props) {
  const { date, day, items } = record.data
  const isLate = state.kind === 'confirmed' && state.late
  const { icon, tone } = isLate ? LATE : LOOKS[state.kind]
  const { ink, tint } = tones[tone]
  const returned = needsFix(state)
  const title = `Отчёт за ${formatReportDate(date)}`

  return (
    <View style={[styles.card, returned && styles.returned]}>
      <Pressable
        onPress={onOpen}
        accessibilityRole="button"
        accessibilityLabel={title}
        style={({ pressed }) => [styles.content, pressed && styles.held]}
      >
        <View style={styles.head}>
          <Text style={[type.strong, styles.fill]}>
            {`${formatReportDate(date)} · ${formatReportDay(day)}`}
          </Text>
          <Icon name="chevron" size={20} color={colors.primary} />
        </View>
        <Text style={styles.works} numberOfLines={2}>
          {worksText(items, suffixes)}
        </Text>
        <View style={styles.footer}>
          <Text style={type.note}>{photos > 0 ? `${photos} фото` : 'без фото'}</Text>
          <View style={[styles.status, { backgroundColor: tint }]}>
            <View>
              <Icon name={icon} size={18} color={ink} />
            </View>
            <Text style={[type.label, styles.statusText, { color: ink }]}>
              {reportStateText(state)}
            </Text>
          </View>
        </View>
      </Pressable>
      {returned && (
        <Button
          title="Исправить"
          about={title.toLowerCase()}
          icon="edit"
          compact
          onPress={onOpen}
          style={styles.fix}
        />
      )}
    </View>
  )
}

/** «Штукатурка стен: 12,5 м², ещё 2» */
function worksText(items: readonly ReportItem[], suffixes: ReadonlyMap<string, string>): string {
  const [first] = items
  if (!first) return ''

  const more = items.length > 1 ? `, ещё ${items.length - 1}` : ''
  return `${reportItemLabel(first, suffixes)}: ${amountText(first.quantity, first.unit)}${more}`
}

const styles = StyleSheet.create({
  card: { ...sheet, overflow: 'hidden' },
  returned: { borderWidth: 2, borderColor: colors.dangerLine },
  content: { gap: space.xs, paddingHorizontal: space.lg, paddingVertical: space.md },
  held: { backgroundColor: colors.cardPressed },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  fill: { flex: 1 },
  works: { fontSize: 16, lineHeight: 22, color: colors.textSoft },
  // A long reason of a return takes a line of its own.
  footer: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
  status: {
    maxWidth: '100%',
    flexDirection: 'row',
    gap: space.sm,
    paddingHorizontal: space.sm,
    paddingVertical: space.xs,
    borderRadius: radius.md,
  },
  statusText: { flexShrink: 1 },
  fix: { marginHorizontal: space.lg, marginBottom: space.md },
})

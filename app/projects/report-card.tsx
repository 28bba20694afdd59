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

const NO_BREAK_SPACE = '\u00a0'

interface Look {
  tone: ToneName
  icon: IconName
  needsFix?: true
}

const LOOKS: Record<ReportState['kind'], Look> = {
  rejected: { tone: 'error', icon: 'alert', needsFix: true },
  waiting: { tone: 'warning', icon: 'upload' },
  submitted: { tone: 'info', icon: 'report' },
  confirmed: { tone: 'ok', icon: 'check' },
  returned: { tone: 'error', icon: 'alert', needsFix: true },
}

/** A confirmed report whose author's correction came too late: there is something to read. */
const LATE: Look = { tone: 'warning', icon: 'alert' }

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

/** What has to be mended comes first: a small phone may show no more of the card. */
export function ReportCard(props: Props) {
  const { record, state, photos, suffixes, onOpen } = props
  const isLate = state.kind === 'confirmed' && state.late
  if (!needsFix(state) && !isLate) return <ReportLine {...props} />

  const { items } = record.data
  const title = titleOf(record)
  return (
    <View style={[styles.card, needsFix(state) && styles.returned]}>
      <Pressable
        onPress={onOpen}
        accessibilityRole="button"
        accessibilityLabel={title}
        style={({ pressed }) => [styles.content, pressed && styles.held]}
      >
        <Text style={[type.strong, needsFix(state) && styles.besideFix]}>{dayOf(record)}</Text>
        <Status state={state} look={isLate ? LATE : LOOKS[state.kind]} />
        <Text style={styles.works} numberOfLines={2}>
          {worksText(items, suffixes)}
        </Text>
        <Text style={type.note}>{photosText(photos)}</Text>
      </Pressable>
      {needsFix(state) && (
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

/** A report with which nothing is to be done stays low: beside its state stands what fits of its works. */
function ReportLine({ record, state, photos, suffixes, onOpen }: Props) {
  return (
    <Pressable
      onPress={onOpen}
      accessibilityRole="button"
      accessibilityLabel={titleOf(record)}
      style={({ pressed }) => [styles.card, styles.line, pressed && styles.held]}
    >
      <View style={styles.lineTexts}>
        <Text style={[type.soft, styles.day]}>
          {`${dayOf(record)} · ${photosText(photos).replace(' ', NO_BREAK_SPACE)}`}
        </Text>
        <View style={styles.progress}>
          <Status state={state} look={LOOKS[state.kind]} />
          <Text style={[type.note, styles.cut]} numberOfLines={1}>
            {worksText(record.data.items, suffixes)}
          </Text>
        </View>
      </View>
      <Icon name="chevron" size={20} color={colors.primary} />
    </Pressable>
  )
}

function titleOf({ data }: ReportRecord): string {
  return `Отчёт за ${formatReportDate(data.date)}`
}

function dayOf({ data }: ReportRecord): string {
  return `${formatReportDate(data.date)} · ${formatReportDay(data.day)}`
}

function Status({ state, look: { icon, tone } }: { state: ReportState; look: Look }) {
  const { ink, tint } = tones[tone]
  return (
    <View style={[styles.status, { backgroundColor: tint }]}>
      <View>
        <Icon name={icon} size={18} color={ink} />
      </View>
      <Text style={[type.label, styles.statusText, { color: ink }]}>{reportStateText(state)}</Text>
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

function photosText(photos: number): string {
  return photos > 0 ? `${photos} фото` : 'без фото'
}

const styles = StyleSheet.create({
  card: { ...sheet, overflow: 'hidden' },
  line: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingLeft: space.md,
    paddingRight: space.sm,
    paddingVertical: space.xs,
  },
  lineTexts: { flex: 1, gap: 2 },
  day: { fontSize: 15, lineHeight: 20 },
  progress: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.sm },
  // Less than a name of a work says nothing: it then takes a line of its own.
  cut: { flex: 1, minWidth: 96 },
  returned: { borderWidth: 2, borderColor: colors.dangerLine },
  content: { gap: space.xs, paddingHorizontal: space.lg, paddingVertical: space.sm },
  held: { backgroundColor: colors.cardPressed },
  /** Two lines beside the button that lies over the card's corner. */
  besideFix: { minHeight: 46, marginRight: 140 },
  works: { fontSize: 16, lineHeight: 22, color: colors.textSoft },
  status: {
    maxWidth: '100%',
    alignSelf: 'flex-start',
    flexDirection: 'row',
    gap: space.sm,
    paddingHorizontal: space.sm,
    paddingVertical: space.xs,
    borderRadius: radius.md,
  },
  statusText: { flexShrink: 1 },
  fix: { position: 'absolute', top: space.sm, right: space.sm },
})

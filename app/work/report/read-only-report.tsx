// A report that can no longer be changed: one that the foreman has confirmed, or any of an archived
// project.

import type { ReportRecord } from '@crew/data/db/records'
import { usePhotos } from '@crew/data/react/records'
import { formatReportDate } from '@crew/domain/contract/date-texts'
import { formatReportDay } from '@crew/domain/contract/reports/reports'
import { reportItemLabel } from '@crew/domain/dictation/report/labels'
import { StyleSheet, View } from 'react-native'
import { SectionTitle } from '../../ui/card'
import { ListRow } from '../../ui/list-row'
import { Notice } from '../../ui/notice'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { amountText } from './model/amounts'
import { wallsText } from './model/row-notes'
import { type ReportState, reportStateText } from './model/state'
import { ReportPhotos } from './photos'
import { useListedWorks, useWorkList } from './use-work-list'

interface Props {
  record: ReportRecord
  state: ReportState
}

export function ReadOnlyReport({ record, state }: Props) {
  const { projectId, date, day, items, note } = record.data
  const { works, reports } = useListedWorks(projectId, record.id)
  const list = useWorkList({ projectId, works, reports, date, editingId: record.id })
  const photos = usePhotos({ reportId: record.id })
  const isConfirmed = state.kind === 'confirmed'
  const when = `${formatReportDate(date)} · ${formatReportDay(day)}.`

  return (
    <>
      <Notice
        tone={isConfirmed ? 'ok' : 'neutral'}
        icon={isConfirmed ? 'check' : 'report'}
        title={reportStateText(state)}
        text={isConfirmed ? `${when} ${CONFIRMED}` : when}
      />
      <View style={styles.group}>
        <SectionTitle>Работы</SectionTitle>
        {items.map((item) => {
          const { id, roomId, wallIds = [], quantity, unit } = item
          const walls = wallsText(list.analysisFor(roomId), wallIds)
          const place = [list.roomName(roomId), walls].filter(Boolean).join(' · ')
          return (
            <ListRow
              key={id}
              title={reportItemLabel(item, list.suffixes)}
              subtitle={place || undefined}
              right={<Text style={type.strong}>{amountText(quantity, unit)}</Text>}
            />
          )
        })}
      </View>
      <View style={styles.group}>
        <SectionTitle>Фото работы</SectionTitle>
        <ReportPhotos
          photos={photos}
          busy={false}
          error={null}
          readOnly
          onTake={() => {}}
          onRemove={() => {}}
        />
      </View>
      {note && <Text style={type.soft}>{`«${note}»`}</Text>}
    </>
  )
}

const CONFIRMED = 'Подтверждённый отчёт изменить нельзя — если что-то не так, скажите бригадиру.'

const styles = StyleSheet.create({ group: { gap: space.sm } })

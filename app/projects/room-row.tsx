// One room in the project's list: its area, walls and open questions.

import { errorCount, floorAreaText } from '@crew/data/analysis'
import type { RoomRecord } from '@crew/data/db/records'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { useRouter } from 'expo-router'
import { uncheckedAll, uncheckedShort } from '../room/unchecked'
import { CompletenessBadge } from '../ui/badge'
import { ListRow } from '../ui/list-row'
import { roomKindLabel } from '../ui/vocabulary/rooms'
import { plural } from '../ui/vocabulary/words'

interface Props {
  record: RoomRecord
  analysis: RoomAnalysis
}

export function RoomRow({ record, analysis }: Props) {
  const router = useRouter()
  return (
    <ListRow
      title={record.data.room.name}
      subtitle={summaryText(record, analysis)}
      right={<CompletenessBadge errors={errorCount(analysis.issues)} />}
      onPress={() =>
        router.navigate({ pathname: '/rooms/[roomId]', params: { roomId: record.id } })
      }
    />
  )
}

/** Such as «Кухня · 12,40 м² · 4 стены · 2 вопроса». */
function summaryText(record: RoomRecord, analysis: RoomAnalysis): string {
  const { name, kind, walls } = record.data.room
  const kindLabel = roomKindLabel(kind)
  const errors = errorCount(analysis.issues)
  const unchecked = uncheckedAll(record.data.room).length

  return [
    kindLabel === name ? undefined : kindLabel,
    floorAreaText(record),
    `${walls.length} ${plural(walls.length, 'стена', 'стены', 'стен')}`,
    errors > 0 ? `${errors} ${plural(errors, 'вопрос', 'вопроса', 'вопросов')}` : 'всё есть',
    unchecked > 0 && uncheckedShort(unchecked),
  ]
    .filter(Boolean)
    .join(' · ')
}

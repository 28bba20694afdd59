// One project in the list: where and for whom, how many rooms, and how many questions are open.

import { questionCount } from '@crew/data/analysis'
import type { ProjectRecord } from '@crew/data/db/records'
import { LOCK_BADGE, lockOf } from '@crew/data/project-lock'
import { useDbValue } from '@crew/data/react/records'
import { useRouter } from 'expo-router'
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { Badge, CompletenessBadge } from '../ui/badge'
import { ListRow } from '../ui/list-row'
import { Text } from '../ui/text'
import { space, type } from '../ui/theme'
import { plural } from '../ui/vocabulary/words'

interface Props {
  project: ProjectRecord
}

export const ProjectRow = memo(function ProjectRow({ project }: Props) {
  const router = useRouter()
  const roomCount = useDbValue((db) => db.rooms(project.id).length, 0)
  const questions = useDbValue((db) => questionCount(db, project.id), 0)
  const { name, address, clientName, sample } = project.data
  const details = [address, clientName].filter(Boolean).join(' · ')
  const lock = lockOf(project)

  return (
    <ListRow
      title={name}
      subtitle={
        <View style={styles.lines}>
          {details !== '' && (
            <Text numberOfLines={1} style={type.note}>
              {details}
            </Text>
          )}
          <View style={styles.meta}>
            {sample && <Badge text="Пример" tone="info" />}
            <Text style={type.note}>{countsText(roomCount, questions)}</Text>
          </View>
          {lock && <Badge text={LOCK_BADGE[lock]} icon="lock" />}
        </View>
      }
      right={roomCount > 0 && <CompletenessBadge errors={questions} />}
      onPress={() =>
        router.navigate({ pathname: '/projects/[projectId]', params: { projectId: project.id } })
      }
    />
  )
})

function countsText(rooms: number, questions: number): string {
  if (rooms === 0) return 'Нет комнат'

  const counted = `${rooms} ${plural(rooms, 'комната', 'комнаты', 'комнат')}`
  if (questions === 0) return counted
  return `${counted} · ${questions} ${plural(questions, 'вопрос', 'вопроса', 'вопросов')}`
}

const styles = StyleSheet.create({
  lines: { gap: 3 },
  meta: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
})

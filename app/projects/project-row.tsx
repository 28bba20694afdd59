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
  /** Counting questions analyses every room: the other rows wait for it. */
  mayCount: boolean
}

/**
 * `memo` spares a row while its `project` and `mayCount` stay the same, which matters in a long
 * list. Room and question counts are not props: they come through `useDbValue`, so a row can still
 * follow them without its parent.
 */
export const ProjectRow = memo(function ProjectRow({ project, mayCount }: Props) {
  const router = useRouter()
  const roomCount = useDbValue((db) => db.rooms(project.id).length, 0)
  const { name, address, clientName, sample } = project.data
  // Empty parts are dropped before joining, so a project with an address but no client shows no
  // stray dot. With neither, the text is empty and its line is left out.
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
            {roomCount > 0 ? (
              <Counts projectId={project.id} mayCount={mayCount} rooms={roomCount} />
            ) : (
              <Text style={type.note}>Нет комнат</Text>
            )}
          </View>
          {lock && <Badge text={LOCK_BADGE[lock]} icon="lock" />}
        </View>
      }
      right={roomCount > 0 && <Completeness projectId={project.id} mayCount={mayCount} />}
      onPress={() =>
        router.navigate({ pathname: '/projects/[projectId]', params: { projectId: project.id } })
      }
    />
  )
})

interface QuestionsProps {
  projectId: string
  mayCount: boolean
}

/** Null until they have been counted. */
function useQuestions({ projectId, mayCount }: QuestionsProps): number | null {
  // The test of `mayCount` stands inside the reader so that the costly count is not run at all for
  // a waiting row. Null has to stay distinct from 0, which means counted and nothing open.
  return useDbValue((db) => (mayCount ? questionCount(db, projectId) : null), 0)
}

function Counts({ rooms, ...project }: QuestionsProps & { rooms: number }) {
  const questions = useQuestions(project)
  const counts = [`${rooms} ${plural(rooms, 'комната', 'комнаты', 'комнат')}`]
  // Skips both null and 0: three rooms give «3 комнаты» until counted or when nothing is open, and
  // «3 комнаты · 5 вопросов» with five open questions.
  if (questions) {
    counts.push(`${questions} ${plural(questions, 'вопрос', 'вопроса', 'вопросов')}`)
  }
  return <Text style={type.note}>{counts.join(' · ')}</Text>
}

/**
 * Sits at the other end of the row from `Counts`, so it reads the number for itself. Null is
 * passed on as it is, not turned into 0.
 */
function Completeness(project: QuestionsProps) {
  return <CompletenessBadge errors={useQuestions(project)} />
}

/**
 * `meta` wraps, so that badges and counts go to a second line on a narrow screen.
 */
const styles = StyleSheet.create({
  lines: { gap: 3 },
  meta: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
})

// The hub of one project: how complete its measurements are, its client, the day's reports and
// earnings, what to buy, and its rooms.

import { analysisWithAi, errorCount } from '@crew/data/analysis'
import { isUnsent } from '@crew/data/db/records'
import { useAuth } from '@crew/data/react/auth'
import { usePhotoAi } from '@crew/data/react/photo-ai'
import { useIsBehind, useProject, useProjectLock, useRooms } from '@crew/data/react/records'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { StyleSheet, View } from 'react-native'
import { uncheckedAll, uncheckedText, uncheckedTitle } from '../room/unchecked'
import { Button } from '../ui/button'
import { SectionTitle } from '../ui/card'
import { EmptyState } from '../ui/empty-state'
import { IconButton } from '../ui/icon-button'
import { Notice } from '../ui/notice'
import { Screen } from '../ui/screen'
import { space } from '../ui/theme'
import { PurchasesEntry } from '../work/purchases/entry'
import { CameBack } from './came-back'
import { ClientCard } from './client-card'
import { BtiCard } from './floor-plan/card'
import { ReportsBlock } from './reports-block'
import { RoomRow } from './room-row'
import { SampleBanner } from './sample-banner'
import { StillToCome } from './still-to-come'

/**
 * Everything shown is worked out anew on each render from the stored project and its rooms. One
 * analysis per room is made here and used twice, by the summary at the top and by the room's own
 * row, so the two cannot disagree about what is open. Tapping the summary leads into a room, while
 * the edit and add buttons lead to forms that receive the project id as a route parameter.
 */
export function ProjectScreen() {
  const router = useRouter()
  const { projectId } = useLocalSearchParams<{ projectId: string }>()
  const project = useProject(projectId)
  const records = useRooms(projectId)
  const isBehind = useIsBehind()
  const lock = useProjectLock(projectId)
  const { suggestionsFor } = usePhotoAi(projectId)
  const { brigade } = useAuth()

  // This return has to stay below all the hooks, because React needs the same hooks in the same
  // order on every render, and a project can vanish while its screen is open. Everything after it
  // may rely on a project being there.
  if (!project) {
    return (
      <Screen title="Объект" back="/projects">
        <EmptyState title="Объект не найден" text="Возможно, его удалили." />
      </Screen>
    )
  }

  const { name, address, sample, clientName, clientPhone } = project.data
  // The suggestions are looked up by record id and merged in before any counting, so the numbers
  // below already take them into account.
  const rooms = records.map((record) => ({
    record,
    analysis: analysisWithAi(record, suggestionsFor(record.id)),
  }))
  // Rooms with 2, 0 and 3 errors give 5. Other issues in an analysis add nothing, since errorCount
  // is what is summed.
  const questions = rooms.reduce((sum, { analysis }) => sum + errorCount(analysis.issues), 0)
  // Takes the first such room in the order of the rows below, and is undefined exactly when the
  // sum above is 0.
  const unfinished = rooms.find(({ analysis }) => errorCount(analysis.issues) > 0)?.record.id
  // One flat list over all rooms: its length goes into the notice's title and its entries into the
  // text, and an empty list hides the notice.
  const unchecked = records.flatMap(({ data }) => uncheckedAll(data.room))

  // A lock disables the edit button for everyone but a foreman; without a lock the role does not
  // matter. When no brigade is known, the role is undefined and so counts as not a foreman. The
  // summary is held back while there are no rooms, as zero questions would otherwise read as all
  // measurements being in place.
  return (
    <Screen
      title={name}
      subtitle={address}
      back="/projects"
      lock={lock}
      right={
        <IconButton
          icon="edit"
          label="Изменить объект"
          disabled={!!lock && brigade?.role !== 'foreman'}
          onPress={() => router.navigate({ pathname: '/projects/new', params: { projectId } })}
        />
      }
      footer={
        <Button
          title="Добавить комнату"
          icon="plus"
          onPress={() =>
            router.navigate({ pathname: '/projects/[projectId]/room', params: { projectId } })
          }
        />
      }
      contentStyle={styles.content}
    >
      <CameBack project={project} />
      {sample && <SampleBanner projectId={projectId} name={name} />}
      {rooms.length > 0 && <Summary questions={questions} unfinished={unfinished} />}
      {unchecked.length > 0 && (
        <Notice
          tone="warning"
          icon="alert"
          slim
          title={uncheckedTitle(unchecked.length)}
          text={uncheckedText(unchecked)}
        />
      )}
      <ClientCard clientName={clientName} clientPhone={clientPhone} />
      <ReportsBlock projectId={projectId} />
      <PurchasesEntry projectId={projectId} />
      <BtiCard projectId={projectId} rooms={records} />
      <SectionTitle>Комнаты</SectionTitle>
      {rooms.length === 0 ? (
        <NoRooms mayCome={isBehind && !isUnsent(project)} />
      ) : (
        <View style={styles.rows}>
          {rooms.map(({ record, analysis }) => (
            <RoomRow key={record.id} record={record} analysis={analysis} />
          ))}
        </View>
      )}
    </Screen>
  )
}

/**
 * The caller passes true when the phone is behind the service and the project itself is not
 * unsent. In every other case an empty list is taken at its word and the user is invited to add a
 * room.
 */
function NoRooms({ mayCome }: { mayCome: boolean }) {
  return mayCome ? (
    <StillToCome what="Комнаты" />
  ) : (
    <EmptyState
      title="Комнат пока нет"
      text="Добавьте комнату и введите замеры — план нарисуется сам."
    />
  )
}

/**
 * Both values come from the same error counts, so they are either both set or the pair is 0 and
 * undefined.
 */
interface SummaryProps {
  questions: number
  /** The first room that has some. */
  unfinished: string | undefined
}

/**
 * The choice hangs on the room id rather than on the number, because the error notice needs a room
 * to open. It lands on that room's questions tab.
 */
function Summary({ questions, unfinished }: SummaryProps) {
  const router = useRouter()
  return unfinished ? (
    <Notice
      tone="error"
      onPress={() =>
        router.navigate({
          pathname: '/rooms/[roomId]',
          params: { roomId: unfinished, tab: 'questions' },
        })
      }
      icon="alert"
      slim
      title={`Осталось вопросов: ${questions}`}
      text="Ответьте на них до ухода с объекта — иначе план и развёртки не закончить."
    />
  ) : (
    <Notice tone="ok" icon="check" title="Все замеры на месте" slim />
  )
}

const styles = StyleSheet.create({
  // What stands above the rooms is slim, so that the first of them shows without scrolling.
  content: { gap: space.sm },
  rows: { gap: space.sm },
})

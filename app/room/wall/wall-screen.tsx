// One wall of a room: its length and height, its elevation to work on, everything that stands on it,
// and its photos.

import { errorCount } from '@crew/data/analysis'
import { storage } from '@crew/data/app'
import { updateRoom } from '@crew/data/mutations/rooms'
import { useAnalysis, useProjectLock, useRoom } from '@crew/data/react/records'
import type { Wall } from '@crew/domain/records/room'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { wallHeight } from '@crew/domain/room/kinds'
import type { SolvedWall } from '@crew/domain/room/solver'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { LiveState } from '../../drawing/live-state'
import { Button } from '../../ui/button'
import { Card, SectionTitle } from '../../ui/card'
import { EmptyState } from '../../ui/empty-state'
import { useLeaveQuestion } from '../../ui/leave-question'
import { ListRow } from '../../ui/list-row'
import { useRedTexts } from '../../ui/red-texts'
import { Screen } from '../../ui/screen'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { usePlaces } from '../../ui/use-places'
import { ElementMark } from '../element/element-mark'
import { wallRowSubtitle } from '../element/row-text'
import { elementTitle } from '../element-titles'
import { FACTS_ROW, Fact } from '../fact'
import { PhotoStrip } from '../photos/photo-strip'
import { WallPhotoAi } from '../photos/wall-hints'
import { StillScreen } from '../still-screen'
import { UncheckedCard } from '../unchecked-card'
import { WallEditor } from './wall-editor'

const PALETTE = 'palette'
/** `focus` of the route for a question about a photo. */
export const PHOTO_HINTS = 'hints'
/** The drawing takes its height a moment after the screen has opened. */
const SETTLE_MS = 300

export function WallScreen() {
  const { roomId, wallId, focus } = useLocalSearchParams<{
    roomId: string
    wallId: string
    focus?: string
  }>()
  const router = useRouter()
  const record = useRoom(roomId)
  const analysis = useAnalysis(record)
  const lock = useProjectLock(record?.data.projectId)
  const [dragging] = useState(() => new LiveState(false))
  const places = usePlaces()
  const red = useRedTexts()
  useLeaveQuestion(red.isAny)

  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls once
  useEffect(() => {
    if (focus !== PHOTO_HINTS) return
    const timer = setTimeout(() => places.scrollTo(PHOTO_HINTS), SETTLE_MS)
    return () => clearTimeout(timer)
  }, [focus])

  const back = { pathname: '/rooms/[roomId]', params: { roomId, tab: 'plan' } } as const
  const wall = record?.data.room.walls.find(({ id }) => id === wallId)
  const solvedWall = analysis?.solved.walls.find((solved) => solved.wallId === wallId)
  if (!record || !analysis || !wall || !solvedWall) {
    return (
      <Screen title="Стена" back={back}>
        <EmptyState title="Стена не найдена" text="Возможно, её убрали из комнаты." />
      </Screen>
    )
  }

  const { projectId, room } = record.data
  const number = room.walls.indexOf(wall) + 1
  const openElement = (params: { elementId: string; placed?: '1' } | { wallId: string }) =>
    router.navigate({ pathname: '/rooms/[roomId]/element', params: { roomId, ...params } })

  return (
    <StillScreen
      title={`Стена ${number}`}
      subtitle={room.name}
      back={back}
      lock={lock}
      scrollRef={places.scrollRef}
      redTexts={red}
      dragging={dragging}
    >
      <View ref={places.contentRef} style={styles.drawing}>
        <Facts wall={wall} solvedWall={solvedWall} height={wallHeight(room, wall)} />
        <Card>
          <WallEditor
            room={room}
            solved={analysis.solved}
            wallId={wallId}
            readOnly={lock !== null}
            onEdit={(change) => updateRoom(storage().db, roomId, change)}
            onOpenElement={(elementId, placed) =>
              openElement({ elementId, ...(placed && { placed: '1' }) })
            }
            onDragging={dragging.set}
            paletteRef={places.placeRef(PALETTE)}
            onMarked={() => places.reveal(PALETTE)}
            // The zoom's buttons stand under the drawing: they stay under the finger.
            onGrown={places.follow}
          />
        </Card>
      </View>
      <Text style={styles.hint}>
        Вид изнутри комнаты: левый угол стены — слева. Чтобы передвинуть точку, задержите на ней
        палец и тяните. Нажмите — цифры, держите дольше — выбрать несколько.
      </Text>
      <SectionTitle>Элементы на стене</SectionTitle>
      <UncheckedCard room={room} wallId={wallId} />
      <ElementRows
        analysis={analysis}
        wallId={wallId}
        onOpen={(elementId) => openElement({ elementId })}
      />
      <Button
        title="Добавить элемент на эту стену"
        icon="plus"
        variant="secondary"
        onPress={() => openElement({ wallId })}
      />
      <SectionTitle>Фото стены</SectionTitle>
      <Card>
        <PhotoStrip projectId={projectId} roomId={roomId} wallId={wallId} wallLabel={`${number}`} />
        <View ref={places.placeRef(PHOTO_HINTS)}>
          <WallPhotoAi projectId={projectId} roomId={roomId} wallId={wallId} />
        </View>
      </Card>
    </StillScreen>
  )
}

interface FactsProps {
  wall: Wall
  solvedWall: SolvedWall
  height: number | undefined
}

function Facts({ wall, solvedWall, height }: FactsProps) {
  const { length } = wall
  return (
    <Card style={FACTS_ROW}>
      <Fact
        label="Длина"
        value={length === undefined ? `≈${Math.round(solvedWall.fittedLength)} мм` : `${length} мм`}
        warn={length === undefined}
      />
      <Fact
        label="Высота"
        value={height === undefined ? 'нет' : `${height} мм`}
        warn={height === undefined}
      />
    </Card>
  )
}

interface RowsProps {
  analysis: RoomAnalysis
  wallId: string
  onOpen: (elementId: string) => void
}

function ElementRows({ analysis: { room, issues }, wallId, onOpen }: RowsProps) {
  return (room.elements ?? [])
    .filter((element) => element.wallId === wallId)
    .map((element) => (
      <ListRow
        key={element.id}
        title={elementTitle(element)}
        subtitle={wallRowSubtitle(element)}
        right={
          <ElementMark
            element={element}
            errors={errorCount(issues.filter(({ elementId }) => elementId === element.id))}
          />
        }
        onPress={() => onOpen(element.id)}
      />
    ))
}

const styles = StyleSheet.create({
  // The magnifier may hang out of the card, above what follows.
  drawing: { gap: space.lg, zIndex: 1 },
  hint: { ...type.note, textAlign: 'center' },
})

// The screen of one room. Its tabs share one analysis of the room, with what the AI saw on photos
// and the unchecked points among the questions. The open tab and what it highlights are the route's
// own parameters, replaced in place, so that Back leaves the room.

import { analysisWithAi, errorCount } from '@crew/data/analysis'
import type { RoomRecord } from '@crew/data/db/records'
import { usePhotoAi } from '@crew/data/react/photo-ai'
import { useProject, useProjectLock, useRoom } from '@crew/data/react/records'
import { CeilingLightKind } from '@crew/domain/records/room'
import type { RoomIssue } from '@crew/domain/room/issues'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { Activity, type ReactNode, useEffect, useMemo, useRef, useState } from 'react'
import type { ScrollView } from 'react-native'
import { is } from 'valibot'
import { LiveState, useLive } from '../drawing/live-state'
import { Button } from '../ui/button'
import { EmptyState } from '../ui/empty-state'
import { useHeldBack } from '../ui/held-back'
import { IconButton } from '../ui/icon-button'
import { useLeaveQuestion } from '../ui/leave-question'
import { useRedTexts } from '../ui/red-texts'
import { Screen } from '../ui/screen'
import { Tabs } from '../ui/tabs'
import { ElementsTab } from './element/elements-tab'
import { MeasureTab } from './measure/measure-tab'
import { isDiagonalFilled, NO_DIAGONAL } from './measure/new-diagonal'
import { PhotosTab } from './photos/photos-tab'
import { PlacingBar } from './plan/placing-bar'
import { PlanTab } from './plan/plan-tab'
import { issueTarget } from './questions/issue-target'
import { QuestionsTab } from './questions/questions-tab'
import { StillScreen } from './still-screen'
import { withUncheckedPoints } from './unchecked'
import { PHOTO_HINTS } from './wall/wall-screen'

const TABS = [
  { value: 'measure', label: 'Замеры' },
  { value: 'elements', label: 'Элементы' },
  { value: 'plan', label: 'План' },
  { value: 'questions', label: 'Вопросы' },
  { value: 'photos', label: 'Фото' },
] as const

type Tab = (typeof TABS)[number]['value']

type Params = { roomId: string; tab?: string; focus?: string; place?: string }

/** `focus` of a ceiling light: the rest is the light's id. */
const LIGHT = 'light:'

export function RoomScreen() {
  const { roomId } = useLocalSearchParams<Params>()
  const record = useRoom(roomId)
  if (!record) {
    return (
      <Screen title="Комната" back="/projects">
        <EmptyState title="Комната не найдена" text="Возможно, её удалили." />
      </Screen>
    )
  }
  return <OpenRoom record={record} />
}

function OpenRoom({ record }: { record: RoomRecord }) {
  const roomId = record.id
  const { projectId, room, inputs } = record.data
  const router = useRouter()
  const params = useLocalSearchParams<Params>()
  const project = useProject(projectId)
  const lock = useProjectLock(projectId)
  const { suggestionsFor } = usePhotoAi(projectId)
  const [dragging] = useState(() => new LiveState(false))
  const scrollRef = useRef<ScrollView>(null)
  const [newDiagonal] = useState(() => new LiveState(NO_DIAGONAL))
  const isFilled = useLive(newDiagonal, isDiagonalFilled)
  const red = useRedTexts()
  /** Tabs that were left with a red text: it stays in its box, out of sight. */
  const [redTabs, setRedTabs] = useState<readonly Tab[]>([])
  const [isLedToRed, setIsLedToRed] = useState(false)

  const analysis = useMemo(
    () => withUncheckedPoints(analysisWithAi(record, suggestionsFor(record.id)), record.data.room),
    [record, suggestionsFor],
  )

  const tab = TABS.find(({ value }) => value === params.tab)?.value ?? 'measure'
  const { focus } = params
  const focusLight = focus?.startsWith(LIGHT) ? focus.slice(LIGHT.length) : undefined
  const place = is(CeilingLightKind, params.place) ? params.place : undefined
  const isPlacing = tab === 'plan' && place !== undefined && !lock
  useHeldBack(isPlacing, async () => {
    endPlacing()
    return false
  })
  const hiddenRed = redTabs.find((each) => each !== tab)
  useLeaveQuestion(!isPlacing && (red.isAny || !!hiddenRed || isFilled), () => {
    if (red.leadThere()) return
    if (!hiddenRed) return show('measure', 'diagonals')
    setIsLedToRed(true)
    show(hiddenRed)
  })
  const scrollsItself = focus !== undefined && focusLight === undefined

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another tab starts at its top
  useEffect(() => {
    if (!scrollsItself) scrollRef.current?.scrollTo({ y: 0, animated: false })
  }, [tab])

  // Its box can take the cursor only once the tab is in sight.
  useEffect(() => {
    if (isLedToRed && red.leadThere()) setIsLedToRed(false)
  })

  function show(next: Tab, nextFocus?: string) {
    setRedTabs((others) => [...others.filter((each) => each !== tab), ...(red.isAny ? [tab] : [])])
    router.setParams({ tab: next, focus: nextFocus, place: undefined })
  }

  function endPlacing() {
    router.setParams({ place: undefined })
  }

  function openElement(elementId?: string, field?: string) {
    router.navigate({
      pathname: '/rooms/[roomId]/element',
      params: { roomId, ...(elementId && { elementId }), ...(field && { focus: field }) },
    })
  }

  function openWall(wallId: string, part?: typeof PHOTO_HINTS) {
    router.navigate({
      pathname: '/rooms/[roomId]/walls/[wallId]',
      params: { roomId, wallId, ...(part && { focus: part }) },
    })
  }

  function openIssue(issue: RoomIssue) {
    const target = issueTarget(issue)
    switch (target.kind) {
      case 'elements':
        return show('elements')
      case 'ceiling':
        return show('plan', LIGHT + target.lightId)
      case 'measure':
        return show('measure', target.focus)
      case 'wall':
        return openWall(target.wallId, PHOTO_HINTS)
      case 'element':
        return openElement(target.elementId, target.field)
    }
  }

  /** Of a tab with boxes. */
  function panel(of: Tab, children: ReactNode) {
    if (tab !== of && !redTabs.includes(of)) return null
    return <Activity mode={tab === of ? 'visible' : 'hidden'}>{children}</Activity>
  }

  const questions = errorCount(analysis.issues)
  return (
    <StillScreen
      title={room.name}
      subtitle={project?.data.name}
      back={{ pathname: '/projects/[projectId]', params: { projectId } }}
      lock={lock}
      scrollRef={scrollRef}
      dragging={dragging}
      redTexts={red}
      right={
        <IconButton
          icon="edit"
          label="Изменить комнату"
          disabled={!!lock}
          onPress={() =>
            router.navigate({
              pathname: '/projects/[projectId]/room',
              params: { projectId, roomId },
            })
          }
        />
      }
      below={
        <Tabs
          items={TABS.map((item) =>
            item.value === 'questions' ? { ...item, count: questions } : item,
          )}
          value={tab}
          onChange={(next) => show(next)}
        />
      }
      footer={
        tab === 'elements' ? (
          <Button title="Добавить элемент" icon="plus" onPress={() => openElement()} />
        ) : (
          isPlacing && <PlacingBar kind={place} onCancel={endPlacing} />
        )
      }
    >
      {panel(
        'measure',
        <MeasureTab
          projectId={projectId}
          roomId={roomId}
          room={room}
          analysis={analysis}
          focus={focus}
          scrollRef={scrollRef}
          inputs={inputs}
          newDiagonal={newDiagonal}
        />,
      )}
      {tab === 'elements' && (
        <ElementsTab
          room={room}
          analysis={analysis}
          onOpen={openElement}
          onOpenLight={(lightId) => show('plan', LIGHT + lightId)}
        />
      )}
      {panel(
        'plan',
        <PlanTab
          roomId={roomId}
          room={room}
          analysis={analysis}
          onOpenWall={(wallId) => openWall(wallId)}
          readOnly={!!lock}
          onDragging={dragging.set}
          place={place}
          onPlaceDone={endPlacing}
          focusLight={focusLight}
        />,
      )}
      {tab === 'questions' && (
        <QuestionsTab room={room} analysis={analysis} onOpenIssue={openIssue} />
      )}
      {tab === 'photos' && <PhotosTab projectId={projectId} roomId={roomId} room={room} />}
    </StillScreen>
  )
}

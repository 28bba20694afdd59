// The form of one wall element: a new one, one that is there, or one that the AI saw on a photo.
// Nothing is stored before its own button is pressed. Saving a point that waits for a check confirms it.

import { storage } from '@crew/data/app'
import type { RoomRecord } from '@crew/data/db/records'
import { uuidv7 } from '@crew/data/ids'
import { removeElement } from '@crew/data/mutations/room-shape'
import { updateRoom } from '@crew/data/mutations/rooms'
import { recordDecision } from '@crew/data/photo-ai-watcher'
import { useAnalysis, useProjectLock, useRoom } from '@crew/data/react/records'
import type { WallElement } from '@crew/domain/records/room'
import { upsertElement } from '@crew/domain/room/edits'
import { needsCheck } from '@crew/domain/room/kinds'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { Button } from '../../ui/button'
import { DeleteButton } from '../../ui/delete-button'
import { EmptyState } from '../../ui/empty-state'
import { useLeaveQuestion } from '../../ui/leave-question'
import { useRedTexts } from '../../ui/red-texts'
import { Screen } from '../../ui/screen'
import { space } from '../../ui/theme'
import { useAnswers } from '../../ui/use-answers'
import { usePlaces } from '../../ui/use-places'
import { lowerFirst } from '../../ui/vocabulary/words'
import { elementName, elementTitle } from '../element-titles'
import { type HintParams, suggestionFrom } from '../photos/hints'
import { elementFrom, isFilled, openDraft, refusal } from './draft'
import { ElementForm } from './element-form'
import { photoPosition } from './size-hints'

type Params = HintParams & {
  roomId: string
  elementId?: string
  /** The size field that a question was about. */
  focus?: string
  /** "1": the element was just put on the wall's drawing. */
  placed?: string
}

/** Where the form asks about the chosen kind, and says why a save was refused. */
const QUESTIONS = 'questions'
const SIZES = 'sizes'

export function ElementScreen() {
  const { roomId, elementId } = useLocalSearchParams<Params>()
  const record = useRoom(roomId)
  // Stays on the screen while it closes after the removal.
  const [removed, setRemoved] = useState<WallElement>()
  const element = removed ?? record?.data.room.elements?.find(({ id }) => id === elementId)

  if (!record) {
    return (
      <Screen title="Элемент" back="/projects">
        <EmptyState title="Комната не найдена" />
      </Screen>
    )
  }
  if (elementId && !element) {
    return (
      <Screen title="Элемент" back={{ pathname: '/rooms/[roomId]', params: { roomId } }}>
        <EmptyState title="Элемент не найден" text="Возможно, его удалили." />
      </Screen>
    )
  }
  return <OpenElement record={record} element={element} onRemove={setRemoved} />
}

interface Props {
  record: RoomRecord
  /** Undefined for a new one. */
  element: WallElement | undefined
  onRemove: (element: WallElement) => void
}

function OpenElement({ record, element, onRemove }: Props) {
  const router = useRouter()
  const params = useLocalSearchParams<Params>()
  const lock = useProjectLock(record.data.projectId)
  const analysis = useAnalysis(record)
  const { room } = record.data
  const roomRoute = { pathname: '/rooms/[roomId]', params: { roomId: record.id } } as const

  const origin = { element, hint: element ? null : suggestionFrom(params) }
  const { hint } = origin
  const { answers: draft, changes, change } = useAnswers(openDraft(room, origin, params.wallId))
  const red = useRedTexts()
  const [error, setError] = useState<string | null>(null)
  const [insists, setInsists] = useState(false)
  const places = usePlaces()
  const isUnchecked = !!element && needsCheck(element)

  // The kinds fill a small screen: once there is one, the form shows what it asks. A notice at the top
  // is to be read first, and a question about a size has brought its own field into view.
  const isAsking = draft.kind !== null && !hint && !isUnchecked && !params.focus
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls once
  useEffect(() => {
    if (isAsking) places.scrollTo(QUESTIONS)
  }, [isAsking])

  const settle = useLeaveQuestion(red.isAny || isFilled(changes, !element))

  function leave() {
    if (router.canGoBack()) router.back()
    else router.replace(roomRoute)
  }

  function save() {
    const { kind, wallId, light } = draft
    if (kind === 'ceiling') {
      settle()
      const place = { roomId: record.id, tab: 'plan', place: light }
      return router.dismissTo({ pathname: '/rooms/[roomId]', params: place })
    }
    const refused = refusal(draft, room, origin)
    setError(refused)
    if (red.leadThere()) return
    if (refused || !kind || !wallId) {
      setInsists(hint !== null)
      const lacksSizes = kind && room.walls.some(({ id }) => id === wallId)
      return places.scrollTo(lacksSizes ? SIZES : QUESTIONS)
    }

    if (!settle()) return
    const { db } = storage()
    const saved = elementFrom({ ...draft, kind, wallId }, element?.id ?? uuidv7(), origin)
    updateRoom(db, record.id, (latest) => upsertElement(latest, saved))
    if (hint) {
      const { photoId, index } = hint
      recordDecision(db, { photoId, index, decision: 'accepted', elementId: saved.id })
    }
    leave()
  }

  function remove(doomed: WallElement) {
    settle()
    onRemove(doomed)
    updateRoom(storage().db, record.id, (latest) => removeElement(latest, doomed.id))
    leave()
  }

  function saveLabel(): string {
    if (draft.kind === 'ceiling') return 'Поставить на плане'
    if (isUnchecked) return 'Подтвердить'
    return element ? 'Сохранить' : 'Добавить'
  }

  return (
    <Screen
      title={element ? elementTitle(element) : 'Новый элемент'}
      subtitle={room.name}
      back={roomRoute}
      lock={lock}
      scrollRef={places.scrollRef}
      redTexts={red}
      footer={<Button title={saveLabel()} {...(isUnchecked && { icon: 'check' })} onPress={save} />}
    >
      <View ref={places.contentRef} style={{ gap: space.lg }}>
        <ElementForm
          room={room}
          origin={origin}
          draft={draft}
          error={error}
          placed={params.placed === '1' && element?.offset !== undefined}
          focus={params.focus}
          onPhoto={photoPosition(hint, draft.wallId, analysis?.solved)}
          onChange={change}
          onAnswer={() => setError(null)}
          questionsRef={places.placeRef(QUESTIONS)}
          sizesRef={places.placeRef(SIZES)}
          insists={insists}
        />
        {element && (
          <DeleteButton
            title="Удалить элемент"
            question={`Удалить: ${lowerFirst(elementName(element))}?`}
            onDelete={() => remove(element)}
          />
        )}
      </View>
    </Screen>
  )
}

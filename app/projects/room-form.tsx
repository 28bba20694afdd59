// Adds a room to a project or, given `roomId`, renames it, changes its kind and deletes it. The name
// follows the chosen kind until the user writes one of their own.

import { storage } from '@crew/data/app'
import type { RoomRecord } from '@crew/data/db/records'
import { createRoom, deleteRoom, updateRoom } from '@crew/data/mutations/rooms'
import { useProject, useProjectLock, useRoom } from '@crew/data/react/records'
import type { RoomKind } from '@crew/domain/records/room'
import { useLocalSearchParams, useRouter } from 'expo-router'
import { useState } from 'react'
import { Button } from '../ui/button'
import { Choice } from '../ui/choice'
import { DeleteButton } from '../ui/delete-button'
import { EmptyState } from '../ui/empty-state'
import { Field } from '../ui/field'
import { useLeaveQuestion } from '../ui/leave-question'
import { Screen } from '../ui/screen'
import { useAnswers, useLastKnown } from '../ui/use-answers'
import { ROOM_KINDS, roomKindLabel } from '../ui/vocabulary/rooms'

export function RoomFormScreen() {
  const { projectId, roomId } = useLocalSearchParams<{ projectId: string; roomId?: string }>()
  if (useProject(projectId)) return <RoomForm projectId={projectId} roomId={roomId} />

  // A room added now would belong nowhere.
  return (
    <Screen title="Комната" back="/projects">
      <EmptyState title="Объект не найден" text="Возможно, его удалили." />
    </Screen>
  )
}

function RoomForm({ projectId, roomId }: { projectId: string; roomId: string | undefined }) {
  const router = useRouter()
  const record = useRoom(roomId)
  const lock = useProjectLock(projectId)

  const room = useLastKnown(record)?.data.room
  const stored = { kind: room?.kind, name: room?.name ?? '' }
  const { answers, change } = useAnswers(stored)
  const { kind, name } = answers
  const [error, setError] = useState<string | null>(null)
  // A kind is chosen again in a moment, together with its name.
  const isOwnName = name !== stored.name && name !== roomKindLabel(kind)
  const settle = useLeaveQuestion(isOwnName && name.trim() !== '')

  function pick(next: RoomKind) {
    const follows = !name.trim() || name === roomKindLabel(kind)
    change({ kind: next, ...(follows && { name: roomKindLabel(next) ?? '' }) })
    setError(null)
  }

  function save() {
    const trimmed = name.trim()
    if (!trimmed) {
      setError('Выберите тип или напишите название.')
      return
    }

    if (!settle()) return
    const { db } = storage()
    if (record) {
      updateRoom(db, record.id, (room) => ({
        ...room,
        name: trimmed,
        ...(kind && { kind }),
      }))
      if (router.canGoBack()) router.back()
      else router.replace({ pathname: '/projects/[projectId]', params: { projectId } })
    } else {
      const id = createRoom(db, projectId, trimmed, kind)
      router.replace({ pathname: '/rooms/[roomId]', params: { roomId: id } })
    }
  }

  return (
    <Screen
      title={record ? 'Комната' : 'Новая комната'}
      back={{ pathname: '/projects/[projectId]', params: { projectId } }}
      lock={lock}
      footer={<Button title={record ? 'Сохранить' : 'Добавить комнату'} onPress={save} />}
    >
      <Choice
        title="Что за комната"
        label="Тип комнаты"
        options={ROOM_KINDS}
        value={kind}
        onChange={pick}
      />
      <Field
        label="Название"
        value={name}
        onChangeText={(text) => {
          change({ name: text })
          setError(null)
        }}
        error={error}
        placeholder="Например, «Детская»"
        hint="Если комнат одного типа несколько — допишите: «Спальня 2»."
        autoCapitalize="sentences"
      />
      {record && <DeleteRoom record={record} onDeleted={settle} />}
    </Screen>
  )
}

function DeleteRoom({ record, onDeleted }: { record: RoomRecord; onDeleted: () => void }) {
  const router = useRouter()
  const { room, projectId } = record.data

  async function remove() {
    const { db, files } = storage()
    await deleteRoom(db, files, record.id)
    onDeleted()
    router.dismissTo({ pathname: '/projects/[projectId]', params: { projectId } })
  }

  return (
    <DeleteButton
      title="Удалить комнату"
      question="Удалить комнату?"
      message={`«${room.name}» удалится вместе с замерами и фото.`}
      onDelete={remove}
    />
  )
}

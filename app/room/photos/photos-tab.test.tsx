import { removeWall } from '@crew/data/mutations/room-shape'
import { updateRoom } from '@crew/data/mutations/rooms'
import { useRoom } from '@crew/data/react/records'
import { act, screen, within } from '@testing-library/react'
import { expect, it } from 'vitest'
import { BRIGADE, database, show, startApp } from '../../testing/app'
import { createKitchen } from '../../testing/rooms'
import { PhotosTab } from './photos-tab'

function Tab(place: { projectId: string; roomId: string }) {
  return <PhotosTab {...place} room={useRoom(place.roomId)!.data.room} />
}

it('a wall that is removed leaves its photos to the room until it comes back', async () => {
  await startApp({ brigades: [BRIGADE] })
  const db = database()
  const { projectId, roomId, wallId, room } = createKitchen()
  const photo = { takenAt: '2027-01-01T08:00:00Z', contentType: 'image/jpeg' } as const
  db.put('photo', 'photo', { projectId, roomId, wallId, ...photo })

  show(<Tab projectId={projectId} roomId={roomId} />)
  const photosIn = (name: string) => {
    const group = screen.queryByRole('group', { name })
    return group ? within(group).getAllByRole('button', { name: 'Открыть фото' }).length : 0
  }
  expect([photosIn('Фото стены 1'), photosIn('Фото комнаты')]).toEqual([1, 0])

  const before = room()
  act(() => updateRoom(db, roomId, (now) => removeWall(now, wallId)))
  expect([photosIn('Фото стены 1'), photosIn('Фото комнаты')]).toEqual([0, 1])
  act(() => updateRoom(db, roomId, () => before))
  expect([photosIn('Фото стены 1'), photosIn('Фото комнаты')]).toEqual([1, 0])
})

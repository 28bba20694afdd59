import { storage } from '@crew/data/app'
import { UserFacingError } from '@crew/data/errors'
import { saveLeftPhoto } from '@crew/data/mutations/open-camera'
import type { PickedPhoto } from '@crew/data/mutations/photos'
import { PHOTO_MAX_BYTES } from '@crew/domain/records/sync'
import { screen, waitFor } from '@testing-library/react'
import { type ReactNode, useEffect, useState } from 'react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { BRIGADE, database, type Failure, show, startApp } from '../../testing/app'
import { answer, button, press } from '../../testing/hands'
import { createKitchen } from '../../testing/rooms'
import { ReadOnlyProvider } from '../../ui/read-only'
import { PhotoStrip } from './photo-strip'

const picker = vi.hoisted(() => ({ pick: vi.fn<() => Promise<PickedPhoto | null>>() }))
vi.mock('../../platform/photo-picker', () => ({ pickPhoto: picker.pick }))

const DOWN: Failure = { status: 503, error: 'down', message: 'Сервер занят.' }

async function openWall(readOnly = false) {
  const { device } = await startApp({ brigades: [BRIGADE], answers: { '/content': () => DOWN } })
  const db = database()
  const { projectId, roomId, wallId } = createKitchen()
  const wall = { projectId, roomId, wallId }
  const addPhoto = (id: string, marks = {}) =>
    db.put(
      'photo',
      id,
      { ...wall, takenAt: '2027-01-01T08:00:00Z', contentType: 'image/jpeg' },
      marks,
    )
  const open = () =>
    show(
      <ReadOnlyProvider value={readOnly}>
        <Later>
          <PhotoStrip {...wall} wallLabel="1" />
        </Later>
      </ReadOnlyProvider>,
    )
  return { device, db, wall, addPhoto, open }
}

/** Screens open when the app's question dialog has long been there. */
function Later({ children }: { children: ReactNode }) {
  const [open, setOpen] = useState(false)
  useEffect(() => setOpen(true), [])
  return open && children
}

beforeEach(() => void picker.pick.mockReset())

describe('the photos of a wall', () => {
  it('keep a copy of a picked photo, and wait for the network', async () => {
    const { device, db, wall, open } = await openWall()
    open()
    expect(screen.getByText('Фото пока нет')).toBeTruthy()

    const picked = await device.pick('photo')
    picker.pick.mockResolvedValue({ ...picked, mimeType: 'image/png', width: 40, height: 30 })
    press('Сфотографировать, стена 1')
    await screen.findByRole('button', { name: 'Открыть фото' })
    expect(screen.getByRole('img', { name: 'Ждёт отправки' })).toBeTruthy()
    expect(db.photos(wall)).toMatchObject([
      { hasLocalFile: true, data: { ...wall, contentType: 'image/png', width: 40, height: 30 } },
    ])
  })

  it('have their place also when Android ends the app under the open camera', async () => {
    const { device, db, wall, open } = await openWall()
    open()
    picker.pick.mockReturnValueOnce(new Promise(() => {}))
    press('Сфотографировать, стена 1')
    await waitFor(() => expect(picker.pick).toHaveBeenCalled())

    const picture = await device.pick('photo')
    await saveLeftPhoto(storage(), () => picture)
    expect(db.photos(wall)).toHaveLength(1)
  })

  it('say why a photo could not be taken, until the next attempt', async () => {
    const { device, db, wall, open } = await openWall()
    open()
    picker.pick.mockRejectedValueOnce(new UserFacingError('Нет доступа к камере.'))
    press('Сфотографировать, стена 1')
    expect((await screen.findByRole('alert')).textContent).toBe('Нет доступа к камере.')

    picker.pick.mockResolvedValueOnce(null)
    press(/^Выбрать из галереи/)
    await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())

    picker.pick.mockResolvedValueOnce(await device.pick(new Uint8Array(PHOTO_MAX_BYTES + 1)))
    press(/^Выбрать из галереи/)
    expect((await screen.findByRole('alert')).textContent).toContain('Фото больше 15 МБ')
    expect(db.photos(wall)).toEqual([])
  })

  it.each([
    [{ hasLocalFile: true }, 'ждёт отправки'],
    [{ hasLocalFile: true, uploadError: 'Сервер занят.' }, 'не загрузилось: Сервер занят.'],
    [{ uploaded: true }, 'на сервере, нет связи — фото откроется, когда будет сеть'],
    [{}, 'файл на другом телефоне'],
  ])('tell in the viewer where a file is: %o', async (marks, text) => {
    const { addPhoto, open } = await openWall()
    addPhoto('photo', marks)
    open()
    press('Открыть фото')
    expect(await screen.findByText((caption) => caption.endsWith(` · ${text}`))).toBeTruthy()
  })

  it('are deleted only after a yes, asked above the open photo', async () => {
    const { db, wall, addPhoto, open } = await openWall()
    addPhoto('photo', { hasLocalFile: true })
    open()
    press('Открыть фото')
    press('Удалить фото')
    const question = screen.getByRole('alertdialog', { name: 'Удалить фото?' })
    const follows = button('Закрыть').compareDocumentPosition(question)
    expect(follows & Node.DOCUMENT_POSITION_FOLLOWING).toBeTruthy()

    answer('Отмена')
    expect(db.photos(wall)).toHaveLength(1)

    press('Удалить фото')
    answer('Удалить')
    await screen.findByText('Фото пока нет')
    expect(db.photos(wall)).toEqual([])
  })

  it('can only be looked at in an archived project', async () => {
    const { addPhoto, open } = await openWall(true)
    addPhoto('photo')
    open()
    press('Открыть фото')
    const locked = ['Сфотографировать, стена 1', 'Выбрать из галереи, стена 1', 'Удалить фото']
    expect(locked.map((name) => button(name).getAttribute('aria-disabled'))).toEqual(
      locked.map(() => 'true'),
    )
    expect(button('Закрыть').getAttribute('aria-disabled')).not.toBe('true')
  })
})

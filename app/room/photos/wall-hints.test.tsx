import { updateRoom } from '@crew/data/mutations/rooms'
import { readDecisions } from '@crew/data/photo-ai'
import type { PhotoAiElementView, PhotoAnalysisView } from '@crew/domain/records/photo-ai'
import type { PushRequest } from '@crew/domain/records/sync'
import { screen, waitFor } from '@testing-library/react'
import { describe, expect, it, vi } from 'vitest'
import { BRIGADE, database, type Failure, show, startApp } from '../../testing/app'
import { press } from '../../testing/hands'
import { createKitchen } from '../../testing/rooms'
import { lastHref, openRoute } from '../../testing/router'
import { WallPhotoAi } from './wall-hints'

const HINTS = (['window', 'door'] as const).map(
  (type, index): PhotoAiElementView => ({
    type,
    index,
    confidence: 0.9 - index * 0.3,
    left: 0.25,
    width: 0.2,
    note: '',
    decision: null,
    elementId: null,
  }),
)

const takeAll = (body: unknown) => ({
  results: (body as PushRequest).changes.map(({ id }) => ({ id, status: 'applied', revision: 1 })),
})

type Reading = Partial<PhotoAnalysisView> & { photoId: string }

/** A wall with these photos, of which the service has read some. */
async function openWall(photos: Record<string, boolean>, readings: Reading[], enabled = true) {
  const ids = { roomId: '', wallId: '' }
  const analyses = () =>
    readings.map((reading) => ({
      ...ids,
      status: 'done',
      model: null,
      createdAt: '',
      updatedAt: '',
      error: null,
      result: null,
      ...reading,
    }))
  const busy: Failure = { status: 503, error: 'busy', message: 'Сервер занят.' }
  await startApp({
    brigades: [BRIGADE],
    answers: {
      '/sync/push': takeAll,
      '/photo-analyses': () => ({ enabled, analyses: analyses() }),
      '/retry': () => busy,
      '/elements/1': () => busy,
    },
  })
  const db = database()
  const { projectId, roomId, wallId } = createKitchen()
  Object.assign(ids, { roomId, wallId })
  const wall = { projectId, roomId, wallId }
  for (const [id, uploaded] of Object.entries(photos)) {
    const takenAt = '2027-01-01T08:00:00Z'
    db.put('photo', id, { ...wall, takenAt, contentType: 'image/jpeg' }, { uploaded })
  }
  openRoute()
  show(<WallPhotoAi {...wall} />)
  return { db, ...wall }
}

describe('what the AI saw on a wall', () => {
  it('waits to be added with sizes, or to be dismissed', async () => {
    const result = { elements: HINTS, summary: 'Наружная стена.' }
    const { db, roomId, wallId } = await openWall({ p: true }, [{ photoId: 'p', result }])
    await screen.findByText('ИИ видит на фото:')
    press('Добавить, окно, стена 1')
    expect(lastHref).toEqual({
      pathname: '/rooms/[roomId]/element',
      params: {
        roomId,
        wallId,
        photoId: 'p',
        suggestion: '0',
        type: 'window',
        confidence: '0.9',
        left: '0.25',
      },
    })

    updateRoom(db, roomId, (room) => ({
      ...room,
      elements: [{ id: 'w', wallId, type: 'window' }],
    }))
    await screen.findByText('Уже есть в плане')
    press('Нет такого, дверь, стена 1')
    await waitFor(() => expect(screen.queryByText('Дверь')).toBeNull())
    expect(readDecisions(db)).toEqual([{ photoId: 'p', index: 1, decision: 'dismissed' }])
  })

  it('dismisses one hint with a double press, and the next with a press of its own', async () => {
    await openWall({ p: true }, [{ photoId: 'p', result: { elements: HINTS, summary: '' } }])
    await screen.findByText('ИИ видит на фото:')
    const start = performance.now()
    const pressAt = (ms: number, name: string) => {
      const clock = vi.spyOn(performance, 'now').mockReturnValue(start + ms)
      press(name)
      clock.mockRestore()
    }
    pressAt(0, 'Нет такого, окно, стена 1')
    await waitFor(() => expect(screen.queryByText('Окно')).toBeNull())
    pressAt(200, 'Нет такого, дверь, стена 1')
    await new Promise((drawn) => setTimeout(drawn, 50))
    expect(screen.getByText('Дверь')).toBeTruthy()
    pressAt(1000, 'Нет такого, дверь, стена 1')
    await waitFor(() => expect(screen.queryByText('Дверь')).toBeNull())
  })

  it('tells photos apart, and how far each is', async () => {
    const dismissed = HINTS.map((hint) => ({ ...hint, decision: 'dismissed' as const }))
    await openWall({ a: true, b: true, c: true, d: false, e: false }, [
      { photoId: 'a', result: { elements: dismissed, summary: '' } },
      { photoId: 'b', result: { elements: [], summary: '' } },
      { photoId: 'c', status: 'failed' },
    ])
    await screen.findByText('Фото 1: все подсказки ИИ по этому фото разобраны.')
    expect(
      screen.getByText('Фото 2: ИИ не нашёл на фото окон, дверей, коробов и труб.'),
    ).toBeTruthy()
    expect(screen.getByText('Фото 3: ИИ не разобрал фото: не получилось.')).toBeTruthy()
    expect(screen.getByText(/^Фото ждут отправки/)).toBeTruthy()

    press('Повторить, фото 3, стена 1')
    expect((await screen.findByRole('alert')).textContent).toBe('Сервер занят.')
  })

  it('is not awaited where no AI is', async () => {
    await openWall({ p: false }, [], false)
    await screen.findByText(/^ИИ по фото пока не подключён\. Окна, двери и короба отмечайте сами/)
    expect(screen.queryByText(/отправки/)).toBeNull()
  })
})

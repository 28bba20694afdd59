// Every way of leaving a box that saves by itself, on the screens as the crew sees them: what stood in it
// is stored, and a text in red is not.

import { updateRoom } from '@crew/data/mutations/rooms'
import type { Room } from '@crew/domain/records/room'
import { act, cleanup, fireEvent, screen, waitFor } from '@testing-library/react'
import { describe, expect, it, vi } from 'vitest'
import { BRIGADE, database, show, startApp } from '../testing/app'
import { answer, press } from '../testing/hands'
import { createKitchen } from '../testing/rooms'
import { openRoute, router, visits } from '../testing/router'
import { RoomScreen } from './room-screen'

interface Box {
  label: string
  /** Of the room's route, where it shows. */
  place: { tab: string; focus?: string }
  stored: (room: Room) => number | undefined
}

const MEASURE = { tab: 'measure' }
const TRACK = { tab: 'plan', focus: 'light:track' }

const BOXES: Box[] = [
  { label: 'Высота потолка', place: MEASURE, stored: (room) => room.ceilingHeight },
  { label: 'Длина по полу, стена 1', place: MEASURE, stored: (room) => room.walls[0]!.length },
  { label: 'Угол, градусы', place: MEASURE, stored: (room) => room.walls[0]!.angleToNext },
  {
    label: 'Длина диагонали, диагональ 1',
    place: MEASURE,
    stored: (room) => room.diagonals![0]!.length,
  },
  { label: 'От стены 1', place: TRACK, stored: (room) => room.ceiling![0]!.distance },
  { label: 'Длина шины', place: TRACK, stored: (room) => room.ceiling![0]!.length },
]

const box = (label: string) => screen.getByLabelText<HTMLInputElement>(label)

const WAYS: Record<string, (label: string) => void> = {
  'the done key': (label) => {
    fireEvent.keyDown(box(label), { key: 'Enter' })
    act(() => box(label).blur())
  },
  'another box': (label) => {
    const other = screen.getAllByRole('textbox').find((one) => one !== box(label))
    act(() => other!.focus())
  },
  'another tab': () => fireEvent.click(screen.getByRole('tab', { name: 'Фото' })),
  background: () => {
    const state = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
    act(() => void document.dispatchEvent(new Event('visibilitychange')))
    state.mockRestore()
  },
  Back: () => {
    press('Назад')
    if (visits.includes('back')) cleanup()
  },
}

/** A measured kitchen with a diagonal, an angle of 95° and a track on its ceiling. */
async function openKitchen() {
  await startApp({ brigades: [BRIGADE] })
  const { roomId, room } = createKitchen()
  updateRoom(database(), roomId, ({ walls, ...rest }) => ({
    ...rest,
    ceilingHeight: 2700,
    walls: walls.map((wall, i) => ({ ...wall, length: 4000, ...(i === 0 && { angleToNext: 95 }) })),
    diagonals: [{ id: 'd', fromCorner: 0, toCorner: 2, length: 5600 }],
    ceiling: [
      {
        id: 'track',
        kind: 'track',
        wallId: walls[0]!.id,
        offset: 900,
        distance: 900,
        length: 1000,
      },
    ],
  }))
  openRoute({ roomId }, { canGoBack: true })
  show(<RoomScreen />)
  return room
}

/** Key by key, over what stood in the box. */
function typeOver(label: string, text: string) {
  act(() => box(label).focus())
  for (let end = 1; end <= text.length; end++) {
    fireEvent.change(box(label), { target: { value: text.slice(0, end) } })
  }
}

describe.each(BOXES)('$label', ({ label, place, stored }) => {
  const isAngle = label.startsWith('Угол')

  it('stores what stands in it, whichever way it is left', async () => {
    const room = await openKitchen()
    for (const [i, [way, leave]] of Object.entries(WAYS).entries()) {
      act(() => router.setParams(place))
      const value = isAngle ? 100.5 + i : 3010 + i
      typeOver(label, String(isAngle ? value : value / 1000).replace('.', ','))
      leave(label)
      expect(stored(room()), way).toBe(value)
    }
    expect(visits).toEqual(['back'])
  })

  it('stores no red text, which stays until Back has asked', async () => {
    const room = await openKitchen()
    const before = room()
    for (const [way, leave] of Object.entries(WAYS)) {
      act(() => router.setParams(place))
      typeOver(label, '5,,4')
      leave(label)
      expect(room(), way).toEqual(before)
      act(() => router.setParams(place))
      expect(box(label).value, way).toBe('5,,4')
    }
    answer('Остаться')
    WAYS['another tab']!(label)
    press('Назад')
    answer('Остаться')
    await waitFor(() => expect(document.activeElement).toBe(box(label)))
    press('Назад')
    answer('Выйти')
    await waitFor(() => expect(visits).toEqual(['back']))
  })
})

/*
 * Runs the floor plan card inside a started test app whose fake service answers `/bti` with photos
 * that the test chooses. `openCard` starts the app, creates a project, marks it as pushed, adds a
 * kitchen and then shows the card. The tests read the text on the screen, and change rooms through
 * the returned `db` and `measure` to see the card follow. `AreaChecks` is also rendered alone,
 * with checks made by hand.
 */
import { createProject } from '@crew/data/mutations/projects'
import { createRoom, updateRoom } from '@crew/data/mutations/rooms'
import { useRooms } from '@crew/data/react/records'
import type { BtiPhotoView, BtiRoom } from '@crew/domain/records/floor-plan'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, show, startApp } from '../../testing/app'
import { answer, press } from '../../testing/hands'
import { PROJECT } from '../../testing/rooms'
import { BtiCard } from './card'
import { AreaChecks } from './places'

const KITCHEN: BtiRoom = { number: '1', name: 'Кухня', kind: 'kitchen', areaM2: 12 }
/**
 * A null area stands for a room whose size the plan does not give; such a room can still be added
 * to the project.
 */
const HALL: BtiRoom = { number: '2', name: 'Прихожая', kind: 'hall', areaM2: null }
const BALCONY: BtiRoom = { number: '3', name: 'Балкон', kind: 'balcony', areaM2: 3 }

/**
 * `view` is spread last, so a test states only what differs from a finished reading without a
 * result. `photoId` has to be one digit, as it ends the seconds of `takenAt`: '2' gives 08:00:02.
 */
function sheet(photoId: string, view: Partial<BtiPhotoView>): BtiPhotoView {
  return {
    photoId,
    takenAt: `2027-01-01T08:00:0${photoId}Z`,
    uploaded: true,
    status: 'done',
    model: null,
    error: null,
    result: null,
    clientShown: false,
    updatedAt: '',
    ...view,
  }
}

/**
 * The total stays 40.5 whatever rooms are passed. Kitchen and balcony add up to 15, so finding
 * 40,5 on the screen shows that the stated total is used and not a sum.
 */
const read = (...rooms: BtiRoom[]) => ({ result: { rooms, totalAreaM2: 40.5, summary: '' } })

/**
 * Takes the rooms from the hook, so that rooms created or measured after rendering reach the card.
 */
function Card({ projectId }: { projectId: string }) {
  return <BtiCard projectId={projectId} rooms={useRooms(projectId)} />
}

/** A project with a kitchen, whose plan was photographed on another phone. */
async function openCard(photos: BtiPhotoView[]) {
  await startApp({ brigades: [BRIGADE], answers: { '/bti': () => ({ enabled: true, photos }) } })
  const db = database()
  const projectId = createProject(db, PROJECT)
  // The service is asked only about projects that it has.
  const sentUpdatedAt = db.get(projectId)!.updatedAt
  db.applyPushOutcomes([{ id: projectId, status: 'applied', revision: 1, sentUpdatedAt }])
  const kitchenId = createRoom(db, projectId, 'Кухня')
  // Lengths are in millimetres and go to the walls by position, so pass one for each wall of the
  // room.
  const measure = (lengths: number[]) =>
    updateRoom(db, kitchenId, (room) => ({
      ...room,
      walls: room.walls.map((wall, i) => ({ ...wall, length: lengths[i] })),
    }))
  show(<Card projectId={projectId} />)
  return { db, projectId, measure }
}

describe('the floor plan of a flat', () => {
  it('gives the project the rooms that it lacks when the answer comes', async () => {
    const { db, projectId } = await openCard([sheet('1', read(KITCHEN, HALL, BALCONY))])
    await screen.findByText('Общая площадь')
    expect(screen.getByText('40,5 м²')).toBeTruthy()
    expect(screen.queryByText('Лист 1')).toBeNull()

    press('Комнаты по плану БТИ (2)')
    answer('Отмена')
    press('Комнаты по плану БТИ (2)')
    expect(screen.getByRole('alertdialog', { name: 'Добавить 2 комнаты по плану?' })).toBeTruthy()
    // Someone else's balcony arrives while the question for two rooms is open. The missing rooms
    // are worked out again on the answer, so just the hall is added and the balcony is not
    // doubled.
    createRoom(db, projectId, 'Балкон')
    answer('Добавить')
    await waitFor(() =>
      expect(db.rooms(projectId).map(({ data }) => data.room.name)).toEqual([
        'Кухня',
        'Балкон',
        'Прихожая',
      ]),
    )
    await waitFor(() => expect(screen.queryByText(/^Комнаты по плану/)).toBeNull())
  })

  it('is compared with what was measured', async () => {
    const { measure } = await openCard([sheet('1', read(KITCHEN))])
    await screen.findByText('Прочитано помещений: 1')
    // 4 m × 3.6 m is 14.4 m², which is 2.4 over the planned 12, hence +20%.
    measure([4000, 3600, 4000, 3600])
    await screen.findByText('Кухня: по плану 12 м², по замерам 14,4 м² (+20%) — проверьте замеры')
    // 4 m × 3 m is exactly 12 m². With nothing left to warn about, the card shrinks to one row,
    // which has to be pressed before the table can be seen.
    measure([4000, 3000, 4000, 3000])
    fireEvent.click(await screen.findByRole('button', { name: /Все площади сходятся с планом$/ }))
    expect(screen.getByText('Все площади сходятся с планом (1 комната)')).toBeTruthy()
    expect(screen.getByText('12 м²')).toBeTruthy()
  })

  it.each([
    [1, 'Остальная комната сходится с планом'],
    [2, 'Остальные 2 сходятся с планом'],
  ])('says of %d rooms beside one that differs: %s', (count, text) => {
    const place = { ...KITCHEN, title: 'Кухня' }
    const sizes = { place, planM2: 12, measuredM2: 12, approximate: false, diff: 0 }
    const check = (roomId: string, off: boolean) => ({ ...sizes, roomId, roomName: 'Кухня', off })
    const alike = Array.from({ length: count }, (_, i) => check(`${i}`, false))
    render(<AreaChecks checks={[check('off', true), ...alike]} />)
    expect(screen.getByText(text)).toBeTruthy()
  })

  it('has three sheets at most, each with its own state', async () => {
    await openCard([
      sheet('1', { status: 'failed', error: 'Слишком темно.' }),
      sheet('2', { status: 'pending' }),
      sheet('3', read()),
    ])
    await screen.findByText('ИИ не прочитал план: Слишком темно.')
    expect(screen.getByText('Лист 2')).toBeTruthy()
    expect(screen.getByText('ИИ читает план…')).toBeTruthy()
    expect(screen.getByText('Помещений не нашлось — снимите план ровнее и ближе')).toBeTruthy()
    // With three sheets the count is no longer below `MAX_BTI_PHOTOS`, so the card leaves the
    // button out.
    expect(screen.queryByRole('button', { name: 'Добавить лист' })).toBeNull()
  })
})

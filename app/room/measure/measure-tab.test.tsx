import { updateRoom } from '@crew/data/mutations/rooms'
import { useRoom } from '@crew/data/react/records'
import type { Room } from '@crew/domain/records/room'
import { analyzeRoom } from '@crew/domain/room/analysis'
import { patchWall } from '@crew/domain/room/edits'
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { useState } from 'react'
import { describe, expect, it } from 'vitest'
import { LiveState } from '../../drawing/live-state'
import { BRIGADE, database, show, startApp } from '../../testing/app'
import { press, typeInto } from '../../testing/hands'
import { createKitchen } from '../../testing/rooms'
import { unmeasuredDiagonal } from './diagonals'
import { MeasureTab } from './measure-tab'
import { NO_DIAGONAL } from './new-diagonal'

let roomId: string

async function open(edit: (room: Room) => Room = (room) => room) {
  await startApp({ brigades: [BRIGADE] })
  roomId = createKitchen().roomId
  updateRoom(database(), roomId, edit)

  show(<Tab />)
}

const scrollRef = { current: null }

function Tab() {
  const record = useRoom(roomId)
  const [newDiagonal] = useState(() => new LiveState(NO_DIAGONAL))
  if (!record) return null
  const { projectId, room, inputs } = record.data
  const analysis = analyzeRoom(room)
  const shared = { projectId, roomId, room, inputs, analysis, scrollRef, newDiagonal }
  return <MeasureTab {...shared} focus="" />
}

const saved = () => database().getLive('room', roomId)!.data.room
const corner = (wall: number) =>
  within(screen.getByRole('radiogroup', { name: `Угол со стеной ${wall}` }))
const choose = (wall: number, label: string) =>
  fireEvent.click(corner(wall).getByRole('radio', { name: label }))

it('lengths are measured around the room with the enter key alone', async () => {
  await open()
  const boxes = [
    screen.getByLabelText('Высота потолка'),
    ...screen.getAllByLabelText(/^Длина по полу, стена/),
  ]
  boxes[0]!.focus()
  const type = (length: string) => {
    const box = document.activeElement!
    fireEvent.change(box, { target: { value: length } })
    fireEvent.keyDown(box, { key: 'Enter' })
  }
  for (const length of ['2,7', '3,2', '2,8', '3,2', '2,8']) type(length)
  expect(saved().ceilingHeight).toBe(2700)

  press('Добавить стену')
  await waitFor(() => expect(screen.getAllByLabelText(/^Длина по полу, стена/)).toHaveLength(5))
  type('1,5')
  expect(saved().walls.map(({ length }) => length)).toEqual([3200, 2800, 3200, 2800, 1500])
})

describe('an angle', () => {
  const box = () => screen.queryByLabelText<HTMLInputElement>('Угол, градусы')
  const chosen = () => corner(2).getByRole('radio', { checked: true }).textContent
  const angle = () => saved().walls[0]!.angleToNext
  const setElsewhere = (angleToNext: number) =>
    updateRoom(database(), roomId, (room) => patchWall(room, room.walls[0]!.id, { angleToNext }))

  it('is typed whole before it is stored, even past 90 and 270', async () => {
    await open()
    choose(2, 'Другой')
    expect(document.activeElement).toBe(box())
    for (const text of ['9', '90', '90,', '90,5']) typeInto('Угол, градусы', text)
    expect(angle()).toBeUndefined()
    act(() => box()!.blur())
    expect(angle()).toBe(90.5)

    act(() => box()!.focus())
    for (const text of ['2', '27', '270']) typeInto('Угол, градусы', text)
    act(() => box()!.blur())
    expect(angle()).toBe(270)
    await waitFor(() => expect([chosen(), box()]).toEqual(['270° внутр.', null]))
  })

  it('is not stored again by the button that opens its box, nor by emptying it', async () => {
    await open()
    choose(2, '270° внутр.')
    choose(2, '90°')
    choose(2, 'Другой')
    expect([angle(), box()!.value]).toEqual([undefined, ''])
    act(() => box()!.blur())
    await waitFor(() => expect([chosen(), box()]).toEqual(['90°', null]))

    setElsewhere(135)
    await waitFor(() => expect(box()!.value).toBe('135'))
    act(() => box()!.focus())
    for (const text of ['13', '1', '']) typeInto('Угол, градусы', text)
    act(() => box()!.blur())
    expect([angle(), box()!.value]).toEqual([135, '135'])
  })

  it('in red is stored nowhere and stays, until another answer is chosen', async () => {
    await open()
    setElsewhere(95)
    await waitFor(() => expect(box()!.value).toBe('95'))
    act(() => box()!.focus())
    typeInto('Угол, градусы', '955')
    act(() => box()!.blur())
    expect(screen.getByRole('alert').textContent).toBe('Угол — число от 1 до 359')
    expect([angle(), box()!.value]).toEqual([95, '955'])
    choose(2, '90°')
    expect([angle(), box()]).toEqual([undefined, null])
  })

  it('from elsewhere shows in an open box, which stays', async () => {
    await open()
    choose(2, 'Другой')
    setElsewhere(270)
    await waitFor(() => expect(box()!.value).toBe('270'))
  })
})

it('a wall goes only after a question that counts what stands on it', async () => {
  await open((room) => ({
    ...room,
    elements: [{ id: 'e', type: 'window', wallId: room.walls[1]!.id }],
  }))
  press('Убрать стену 2')
  const question = screen.getByRole('alertdialog')
  expect(question.textContent).toContain('На стене есть элементы: 1. Они уберутся вместе')
  fireEvent.click(within(question).getByRole('button', { name: 'Убрать' }))
  await waitFor(() => expect(saved().walls).toHaveLength(3))
  expect(saved().elements).toBeUndefined()
  await waitFor(() => expect(screen.queryByRole('button', { name: /Убрать стену/ })).toBeNull())
})

const pick = (group: string, name: string) =>
  fireEvent.click(
    within(screen.getByRole('radiogroup', { name: group })).getByRole('radio', { name }),
  )

it('a diagonal needs a length and two corners', async () => {
  await open()
  press('Добавить диагональ')
  const save = () => screen.getByRole('button', { name: 'Сохранить' })
  typeInto('Длина диагонали', '4,25')
  pick('В угол', '1')
  expect(screen.getByRole('alert').textContent).toBe('Выберите два разных угла')
  expect(save()).toHaveProperty('disabled', true)
  pick('В угол', '3')
  fireEvent.click(save())
  expect(saved().diagonals).toMatchObject([{ fromCorner: 0, toCorner: 2, length: 4250 }])

  press('Добавить диагональ')
  typeInto('Длина диагонали', '4,3')
  fireEvent.click(save())
  expect(saved().diagonals?.[1], 'the other one is next').toMatchObject({
    fromCorner: 1,
    toCorner: 3,
  })
})

it('a diagonal that was not saved is still there when its form opens again', async () => {
  await open()
  press('Добавить диагональ')
  pick('Из угла', '2')
  pick('В угол', '4')
  typeInto('Длина диагонали', '4,25')
  press('Отмена')
  press('Добавить диагональ')
  press('Сохранить')
  expect(saved().diagonals).toMatchObject([{ fromCorner: 1, toCorner: 3, length: 4250 }])
})

it.each([
  [4, [], [0, 2]],
  [4, ['3-1', '0-2'], [0, 2]],
  [6, ['0-2', '3-0'], [0, 4]],
  [5, ['0-2', '0-3'], [1, 3]],
  [3, [], [0, 2]],
])('among %i corners with diagonals %j the next is %j', (corners, measured, next) => {
  const diagonals = measured.map((pair) => {
    const [fromCorner = 0, toCorner = 0] = pair.split('-').map(Number)
    return { id: pair, fromCorner, toCorner, length: 1 }
  })
  expect(unmeasuredDiagonal(corners, diagonals)).toEqual(next)
})

import { createProject } from '@crew/data/mutations/projects'
import { createRoom, updateRoom } from '@crew/data/mutations/rooms'
import { screen } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, show, startApp } from '../testing/app'
import { pick, press, typeInto } from '../testing/hands'
import { PROJECT } from '../testing/rooms'
import { openRoute, visits } from '../testing/router'
import { RoomFormScreen } from './room-form'

describe('the room form', () => {
  it('names the room after its kind until the user writes a name', async () => {
    await startApp({ brigades: [BRIGADE] })
    const projectId = createProject(database(), PROJECT)
    openRoute({ projectId })
    show(<RoomFormScreen />)
    const name = () => screen.getByLabelText<HTMLInputElement>('Название').value

    pick('Спальня')
    pick('Кухня')
    expect(name()).toBe('Кухня')
    typeInto('Название', 'Спальня 2')
    pick('Спальня')
    expect(name()).toBe('Спальня 2')

    press('Добавить комнату')
    const [room] = database().rooms(projectId)
    expect(room?.data.room).toMatchObject({ name: 'Спальня 2', kind: 'bedroom' })
    expect(visits).toEqual(['replace /rooms/[roomId]'])
  })

  it('adds one room for a double press', async () => {
    await startApp({ brigades: [BRIGADE] })
    const projectId = createProject(database(), PROJECT)
    openRoute({ projectId })
    show(<RoomFormScreen />)
    pick('Спальня')
    press('Добавить комнату')
    press('Добавить комнату')
    expect(database().rooms(projectId)).toHaveLength(1)
  })

  it('keeps a name that came while only the kind was changed', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    const projectId = createProject(db, PROJECT)
    const roomId = createRoom(db, projectId, 'Большая')
    openRoute({ projectId, roomId }, { canGoBack: true })
    show(<RoomFormScreen />)
    pick('Спальня')
    updateRoom(db, roomId, (room) => ({ ...room, name: 'Детская' }))
    await screen.findByDisplayValue('Детская')
    press('Сохранить')
    expect(db.rooms(projectId)[0]?.data.room).toMatchObject({ name: 'Детская', kind: 'bedroom' })
  })

  it('makes a new room of its answers when its own was deleted meanwhile', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    const projectId = createProject(db, PROJECT)
    const roomId = createRoom(db, projectId, 'Детская')
    openRoute({ projectId, roomId })
    show(<RoomFormScreen />)
    pick('Спальня')
    db.remove(roomId)
    await screen.findByRole('heading', { name: 'Новая комната' })
    press('Добавить комнату')
    expect(db.rooms(projectId)[0]?.data.room).toMatchObject({ name: 'Детская', kind: 'bedroom' })
  })

  it('adds nothing to a project that is gone', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute({ projectId: 'deleted' })
    show(<RoomFormScreen />)
    expect(screen.getByText('Объект не найден')).toBeTruthy()
    expect(screen.queryByRole('button', { name: 'Добавить комнату' })).toBeNull()
  })

  it('keeps a kind that it does not offer, and writes nothing without a change', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    const projectId = createProject(db, PROJECT)
    const roomId = createRoom(db, projectId, 'Туалет', 'toilet')
    updateRoom(db, roomId, (room) => ({ ...room, ceilingHeight: 2700 }))
    const version = db.getVersion()
    openRoute({ projectId, roomId }, { canGoBack: true })
    show(<RoomFormScreen />)
    press('Сохранить')
    expect(visits).toEqual(['back'])
    expect(db.getVersion()).toBe(version)
  })
})

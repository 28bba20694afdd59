import type { Room } from '@crew/domain/rooms'
import { beforeEach, describe, expect, it } from 'vitest'
import type { LocalDb } from '../db/local-db.ts'
import type { StorageBundle } from '../storage/bundles.ts'
import type { NodeDevice } from '../testing/node-device.ts'
import { openStorage } from '../testing/open-storage.ts'
import { idOf, PROJECT_ID, putPhoto, putProject, putRoom } from '../testing/records.ts'
import { addPhoto, deletePhoto, photoContentType } from './photos.ts'
import { createProject, deleteProject, updateProject } from './projects.ts'
import {
  discardReportPhotos,
  readReportDraft,
  reportDraftKey,
  saveReport,
  saveReportPhotoFile,
  writeReportDraft,
} from './reports.ts'
import { removeElement, removeWall } from './room-shape.ts'
import {
  applyRoomAiDictation,
  applyRoomDictation,
  createBtiRooms,
  createRoom,
  updateRoom,
} from './rooms.ts'

let device: NodeDevice
let db: LocalDb
let files: StorageBundle['files']

beforeEach(async () => {
  ;({ device, db, files } = await openStorage())
})

const roomData = (id: string) => db.getLive('room', id)!.data
const reportData = { projectId: PROJECT_ID, date: '2027-01-01', day: 'full', items: [] } as never

describe('a project', () => {
  it('keeps trimmed texts, no empty ones, and stays a sample', () => {
    const id = createProject(db, { name: ' Дом ', address: ' ', clientName: ' Анна ' })
    expect(db.getLive('project', id)?.data).toEqual({ name: 'Дом', clientName: 'Анна' })
    db.put('project', id, { name: 'Дом', sample: true, clientName: 'Анна' })
    updateProject(db, id, { name: 'Дача' })
    expect(db.getLive('project', id)?.data).toEqual({ name: 'Дача', sample: true })
  })

  it('goes with its rooms, photos and files, while its reports stay with the service', async () => {
    putProject(db)
    putRoom(db, 2)
    putPhoto(db, 3, { roomId: idOf(2) })
    putPhoto(db, 4, { reportId: idOf(5) })
    db.put('report', idOf(5), reportData)
    await files.save(idOf(3), await device.pick('jpeg'))
    await deleteProject(db, files, PROJECT_ID)

    expect([db.projects(), db.rooms(PROJECT_ID), db.photos({}), db.get(idOf(5))]).toEqual([
      [],
      [],
      [],
      undefined,
    ])
    const sent = db.outboxEntries().map(({ id }) => id)
    expect(sent.sort()).toEqual([PROJECT_ID, idOf(2), idOf(3), idOf(4)])
    expect(await files.displayUri(idOf(3))).toBeNull()
  })
})

it('keeps the file of a deleted photo while the phone cannot store the deletion', async () => {
  putPhoto(db, 3)
  await db.flush()
  await files.save(idOf(3), await device.pick('jpeg'))
  const file = await device.sql.open('tevlan-b.db')
  await file.exec('ALTER TABLE outbox RENAME TO other')
  await deletePhoto(db, files, idOf(3))
  expect(await files.displayUri(idOf(3))).not.toBeNull()

  await file.exec('ALTER TABLE other RENAME TO outbox')
  db.retryWrites()
  await deletePhoto(db, files, idOf(3))
  expect(await files.displayUri(idOf(3))).toBeNull()
})

describe('a room', () => {
  it('comes after the others', () => {
    for (const [n, order] of [
      [2, 0],
      [3, 5],
    ] as const)
      putRoom(db, n, 'к', order)
    const id = createRoom(db, PROJECT_ID, ' Кухня ', 'kitchen')
    expect(roomData(id)).toMatchObject({
      sortOrder: 6,
      room: { id, name: 'Кухня', kind: 'kitchen', walls: [{}, {}, {}, {}] },
    })
  })

  it('made from a floor plan gets a name and a link, no sizes', () => {
    const title = 'К'.repeat(120)
    const [first, second] = createBtiRooms(db, PROJECT_ID, [
      { title, kind: 'other', areaM2: 9.8 },
      { title: 'Кухня', kind: 'kitchen', areaM2: null },
    ])
    const name = title.slice(0, 100)
    expect(roomData(first!)).toMatchObject({
      sortOrder: 0,
      bti: { name, areaM2: 9.8 },
      room: { name },
    })
    expect(roomData(first!).room).not.toHaveProperty('kind')
    expect(roomData(second!)).toMatchObject({ sortOrder: 1, room: { kind: 'kitchen' } })
  })

  it('is written only when an edit changes it', () => {
    putRoom(db, 2)
    const version = db.getVersion()
    updateRoom(db, idOf(2), (room) => ({ ...room }))
    updateRoom(db, idOf(9), (room) => ({ ...room, name: 'x' }))
    expect(db.getVersion()).toBe(version)
    updateRoom(db, idOf(2), (room) => ({ ...room, name: 'Зал' }))
    expect(roomData(idOf(2))).toMatchObject({ sortOrder: 2, room: { name: 'Зал' } })
  })

  it('keeps the latest dictated texts and what the AI made of them', () => {
    putRoom(db, 2)
    const text = `  ${'т'.repeat(2500)}`
    const height = { kind: 'ceiling', mm: 2700 } as never
    applyRoomDictation(db, idOf(2), [height], { text: '   ', source: 'text' })
    expect(roomData(idOf(2)).inputs).toBeUndefined()
    for (let n = 0; n < 201; n++) {
      applyRoomDictation(db, idOf(2), [height], { text: n ? text : 'первый', source: 'voice' })
    }
    const { inputs = [], room } = roomData(idOf(2))
    expect([inputs.length, inputs[0]?.text.length, room.ceilingHeight]).toEqual([200, 2000, 2700])

    const version = db.getVersion()
    applyRoomAiDictation(db, idOf(2), idOf(9), [height])
    expect(db.getVersion()).toBe(version)
    applyRoomAiDictation(db, idOf(2), inputs[0]!.id, [{ kind: 'ceiling', mm: 2500 } as never])
    expect(roomData(idOf(2)).room.ceilingHeight).toBe(2500)
    expect(
      roomData(idOf(2))
        .inputs?.map(({ aiAt }) => !!aiAt)
        .slice(0, 2),
    ).toEqual([true, false])
  })

  it('loses with a wall what hangs on it', () => {
    const walls = ['a', 'b', 'c', 'd'].map((id) => ({ id }))
    const room: Room = {
      id: 'r',
      name: 'к',
      walls,
      diagonals: [
        { id: '1', fromCorner: 0, toCorner: 2, length: 1 },
        { id: '2', fromCorner: 1, toCorner: 3, length: 1 },
      ],
      elements: [{ id: 'e', type: 'door', wallId: 'b' }],
    }
    expect(removeWall(room, 'x')).toBe(room)
    expect(removeWall(room, 'b')).toEqual({
      id: 'r',
      name: 'к',
      walls: ['a', 'c', 'd'].map((id) => ({ id })),
      diagonals: [{ id: '1', fromCorner: 0, toCorner: 1, length: 1 }],
    })
    const bare = { id: 'r', name: 'к', walls }
    expect(removeElement({ ...room, diagonals: [] }, 'e')).toEqual(bare)
  })
})

describe('a photo', () => {
  it.each([
    ['image/JPG', 'image/jpeg'],
    ['IMAGE/HEIC', 'image/heic'],
    ['image/gif', 'image/jpeg'],
    [undefined, 'image/jpeg'],
  ])('of type %s is kept as %s', (mimeType, contentType) => {
    expect(photoContentType(mimeType)).toBe(contentType)
  })

  it('has its file before its record, and a wall only with a room', async () => {
    const picked = { ...(await device.pick('jpeg')), width: 640.4, height: 0 }
    const id = await addPhoto(db, files, { ...picked, projectId: PROJECT_ID, wallId: 'w' })
    expect(await files.displayUri(id)).not.toBeNull()
    expect(db.getLive('photo', id)).toMatchObject({ hasLocalFile: true })
    const { takenAt: _, ...data } = db.getLive('photo', id)!.data
    expect(data).toEqual({ projectId: PROJECT_ID, contentType: 'image/jpeg', width: 640 })
  })

  it('above the limit leaves neither file nor record', async () => {
    const atLimit = await device.pick(new Uint8Array(15_728_640))
    await addPhoto(db, files, { ...atLimit, projectId: PROJECT_ID })
    const tooLarge = await device.pick(new Uint8Array(15_728_641))
    await expect(addPhoto(db, files, { ...tooLarge, projectId: PROJECT_ID })).rejects.toThrow(
      'Фото больше 15 МБ — снимите ещё раз.',
    )
    expect(db.photos({})).toHaveLength(1)
    expect(await device.folders.open('documents', ['photos', 'b']).names()).toHaveLength(1)
  })
})

describe('a report', () => {
  it('is saved with its new photos and without the removed ones', async () => {
    putPhoto(db, 3, { reportId: idOf(2) })
    const added = await saveReportPhotoFile(files, await device.pick('jpeg'))
    expect(db.photos({})).toHaveLength(1)
    await saveReport(db, files, {
      id: idOf(2),
      data: reportData,
      photos: [added, { ...added, id: idOf(4), saved: true }],
      removedPhotoIds: [idOf(3)],
    })
    expect(db.reports(PROJECT_ID)).toHaveLength(1)
    expect(db.photos({ reportId: idOf(2) }).map(({ id }) => id)).toEqual([added.id])
    expect(db.getLive('photo', added.id)?.data).not.toHaveProperty('saved')

    await discardReportPhotos(files, [{ ...added, saved: true }])
    expect(await files.displayUri(added.id)).not.toBeNull()
    await discardReportPhotos(files, [added])
    expect(await files.displayUri(added.id)).toBeNull()
  })

  it('has a draft that is written only when it changes', () => {
    const key = reportDraftKey(PROJECT_ID)
    expect([key, reportDraftKey('p', 'r')]).toEqual([
      `reportDraft:${PROJECT_ID}:new`,
      'reportDraft:p:r',
    ])
    writeReportDraft(db, key, { reportId: 'r', state: { note: 'а' } })
    const version = db.getVersion()
    writeReportDraft(db, key, { reportId: 'r', state: { note: 'а' } })
    expect([readReportDraft(db, key), db.getVersion()]).toEqual([
      { reportId: 'r', state: { note: 'а' } },
      version,
    ])
    db.setMeta(key, '{"state":{}}')
    expect(readReportDraft(db, key)).toBeNull()
    writeReportDraft(db, key, null)
    expect(db.getMeta(key)).toBeUndefined()
  })
})

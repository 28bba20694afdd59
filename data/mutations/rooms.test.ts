/*
 * Checks how rooms are created, edited and filled from dictation, reading each result back from
 * the database. Several tests compare the database version before and after a call, which shows
 * whether anything was written at all.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import type { LocalDb } from '../db/local-db.ts'
import { openStorage } from '../testing/open-storage.ts'
import { idOf, PROJECT_ID, putRoom } from '../testing/records.ts'
import {
  applyRoomAiDictation,
  applyRoomDictation,
  createBtiRooms,
  createRoom,
  updateRoom,
} from './rooms.ts'

let db: LocalDb

beforeEach(async () => {
  ;({ db } = await openStorage())
})

const roomData = (id: string) => db.getLive('room', id)!.data

describe('a room', () => {
  it('comes after the others', () => {
    // Two rooms with orders 0 and 5: the next gets 6, one past the highest, where a count of rooms
    // would give 2.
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
    // The title of 120 letters is cut to 100, both in the room's name and in its link to the plan.
    const name = title.slice(0, 100)
    expect(roomData(first!)).toMatchObject({
      sortOrder: 0,
      bti: { name, areaM2: 9.8 },
      room: { name },
    })
    // The kind "other" is not stored, whereas "kitchen" is.
    expect(roomData(first!).room).not.toHaveProperty('kind')
    expect(roomData(second!)).toMatchObject({ sortOrder: 1, room: { kind: 'kitchen' } })
  })

  it('is written only when an edit changes it', () => {
    putRoom(db, 2)
    const version = db.getVersion()
    // A new object with equal content must not count as a change.
    updateRoom(db, idOf(2), (room) => ({ ...room }))
    // No room has this id, so the edit has no effect and raises no error.
    updateRoom(db, idOf(9), (room) => ({ ...room, name: 'x' }))
    expect(db.getVersion()).toBe(version)
    updateRoom(db, idOf(2), (room) => ({ ...room, name: 'Зал' }))
    expect(roomData(idOf(2))).toMatchObject({ sortOrder: 2, room: { name: 'Зал' } })
  })

  it('keeps the latest dictated texts and what the AI made of them', () => {
    putRoom(db, 2)
    // Two spaces and 2500 letters: more than the 2000 that are kept of one text.
    const text = `  ${'т'.repeat(2500)}`
    const height = { kind: 'ceiling', mm: 2700 } as never
    // A blank text adds no entry to the inputs.
    applyRoomDictation(db, idOf(2), [height], { text: '   ', source: 'text' })
    expect(roomData(idOf(2)).inputs).toBeUndefined()
    // One entry more than the 200 that are kept. The first has a short text of its own, so a
    // length of 2000 at index 0 proves that the oldest one was dropped.
    for (let n = 0; n < 201; n++) {
      applyRoomDictation(db, idOf(2), [height], { text: n ? text : 'первый', source: 'voice' })
    }
    const { inputs = [], room } = roomData(idOf(2))
    expect([inputs.length, inputs[0]?.text.length, room.ceilingHeight]).toEqual([200, 2000, 2700])

    const version = db.getVersion()
    // An input id that the room does not have: the height is not applied and nothing is written.
    applyRoomAiDictation(db, idOf(2), idOf(9), [height])
    expect(db.getVersion()).toBe(version)
    // The answer to a known input replaces the height of 2700 with 2500 and sets aiAt on that
    // input alone, as the next entry shows.
    applyRoomAiDictation(db, idOf(2), inputs[0]!.id, [{ kind: 'ceiling', mm: 2500 } as never])
    expect(roomData(idOf(2)).room.ceilingHeight).toBe(2500)
    expect(
      roomData(idOf(2))
        .inputs?.map(({ aiAt }) => !!aiAt)
        .slice(0, 2),
    ).toEqual([true, false])
  })
})

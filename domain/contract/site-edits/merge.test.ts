import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../records/room.ts'
import type { RoomElementOp } from '../../records/site-edits.ts'
import { RoomData } from '../../records/sync.ts'
import { mergeSiteEdits, recordSiteEdits } from './merge.ts'
import { applyElementOps } from './operations.ts'

const FLAT = '0194f1a2-7c3b-7def-8a11-223344556677'

function socket(id: string, offset: number): WallElement {
  return { id, type: 'socket', wallId: '0', offset }
}

function roomWith(elements?: WallElement[], fields: Partial<Room> = {}): RoomData {
  const room: Room = { id: 'r', name: 'Кухня', walls: [{ id: '0' }], ...fields }
  return { projectId: FLAT, sortOrder: 0, room: elements ? { ...room, elements } : room }
}

/** The stored record after one batch from the web. */
function edited(data: RoomData, ...ops: RoomElementOp[]): RoomData {
  const outcome = applyElementOps(data.room, ops)
  if (!outcome.ok) throw new Error(outcome.message)
  return recordSiteEdits(data, outcome.room, outcome.changes)
}

function move(id: string, offset: number): RoomElementOp {
  return { op: 'update', id, set: { offset } }
}

function placesOf({ room }: RoomData): (string | undefined)[] {
  return (room.elements ?? []).map(({ id, offset }) => `${id}${offset}`)
}

describe('recordSiteEdits', () => {
  it('numbers batches and keeps the last five edits of each element', () => {
    let data = roomWith([socket('a', 0)])
    for (let offset = 1; offset <= 6; offset++) data = edited(data, move('a', offset))

    expect(data.siteEdits?.seq).toBe(6)
    expect(data.siteEdits?.elements.a?.map(({ seq, before }) => [seq, before?.offset])).toEqual([
      [2, 1],
      [3, 2],
      [4, 3],
      [5, 4],
      [6, 5],
    ])
    expect(data.siteEdits).not.toHaveProperty('ceiling')
    expect(v.is(RoomData, data)).toBe(true)
  })

  it('forgets the elements that were edited longest ago', () => {
    const sockets = Array.from({ length: 301 }, (_, i) => socket(`s${i}`, 0))
    const first = edited(roomWith(sockets), move('s7', 1))
    const all = edited(
      first,
      ...sockets.filter(({ id }) => id !== 's7').map(({ id }) => move(id, 2)),
    )

    expect(Object.keys(all.siteEdits?.elements ?? {})).toHaveLength(300)
    expect(all.siteEdits?.elements).not.toHaveProperty('s7')
  })

  it('keeps a record as it is when nothing changed', () => {
    const data = roomWith([])
    expect(recordSiteEdits(data, data.room, [])).toBe(data)
  })
})

describe('mergeSiteEdits', () => {
  const start = roomWith([socket('a', 1), socket('b', 1), socket('c', 1)])

  it.each<[string, RoomElementOp[], WallElement[], string[], string[]]>([
    [
      'takes edits of what the phone left alone',
      [move('a', 2), { op: 'delete', id: 'b' }],
      [socket('a', 1), socket('b', 1), socket('c', 9)],
      ['a2', 'c9'],
      [],
    ],
    [
      'takes what was added on the web',
      [{ op: 'add', element: socket('n', 5) }],
      [socket('c', 1)],
      ['c1', 'n5'],
      [],
    ],
    [
      'keeps an edit of what the phone deleted',
      [move('a', 2)],
      [socket('b', 1)],
      ['b1', 'a2'],
      ['a edit_beats_delete'],
    ],
    [
      'keeps what the phone moved and the web deleted',
      [{ op: 'delete', id: 'a' }],
      [socket('a', 3)],
      ['a3'],
      ['a edit_beats_delete'],
    ],
    [
      'keeps the place on the phone when both moved it',
      [move('a', 2)],
      [socket('a', 3)],
      ['a3'],
      ['a phone_newer'],
    ],
    ['sees no clash in equal edits', [move('a', 2)], [socket('a', 2)], ['a2'], []],
  ])('%s', (_, ops, pushed, places, conflicts) => {
    const stored = edited(start, ...ops)
    const merge = mergeSiteEdits(roomWith(pushed), stored)

    expect(placesOf(merge.data)).toEqual(places)
    expect(merge.conflicts.map(({ id, kind }) => `${id} ${kind}`)).toEqual(conflicts)
    expect(merge.data.siteEdits).toEqual(stored.siteEdits)
  })

  it("keeps the phone's room when it has seen every edit", () => {
    const stored = edited(start, move('a', 2))
    const pushed = { ...roomWith([]), siteEdits: { seq: 1, elements: {} } }
    expect(mergeSiteEdits(pushed, stored)).toEqual({
      data: { ...pushed, siteEdits: stored.siteEdits },
      conflicts: [],
    })
  })

  it('takes no history from a phone', () => {
    const pushed = { ...start, siteEdits: { seq: 4, elements: {} } }
    expect(mergeSiteEdits(pushed, null)).toEqual({ data: start, conflicts: [] })
    expect(mergeSiteEdits(pushed, start)).toEqual({ data: start, conflicts: [] })
  })

  it('merges ceiling lights only with a phone that knows them', () => {
    const spot = (offset: number) => ({
      id: 'l',
      kind: 'spot' as const,
      wallId: '0',
      offset,
      distance: 1,
    })
    const stored = edited(roomWith(undefined, { ceiling: [spot(1)] }), {
      op: 'ceiling_update',
      id: 'l',
      set: { offset: 2 },
    })

    expect(mergeSiteEdits(roomWith(), stored).data.room).toEqual(stored.room)
    expect(
      mergeSiteEdits(roomWith(undefined, { ceiling: [spot(1)] }), stored).data.room.ceiling,
    ).toEqual([spot(2)])
    expect(mergeSiteEdits(roomWith(undefined, { ceiling: [spot(3)] }), stored)).toMatchObject({
      data: { room: { ceiling: [spot(3)] } },
      conflicts: [{ id: 'l', kind: 'phone_newer' }],
    })
  })
})

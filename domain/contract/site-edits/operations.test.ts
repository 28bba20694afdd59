import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import type { CeilingLight, Room, WallElement } from '../../records/room.ts'
import { type RoomElementOp, RoomElementsPatch } from '../../records/site-edits.ts'
import { hall } from '../../room/test-rooms.ts'
import { applyElementOps } from './operations.ts'

const SOCKET: WallElement = { id: 's', type: 'socket', wallId: 'w0', offset: 500, note: 'слева' }
const SPOT: CeilingLight = { id: 'l', kind: 'spot', wallId: 'w0', offset: 500, distance: 500 }

const ROOM = hall([SOCKET, { id: 'w', type: 'window', wallId: 'w1' }], { ceiling: [SPOT] })

function apply(...ops: RoomElementOp[]) {
  return applyElementOps(ROOM, ops)
}

describe('applyElementOps', () => {
  it('applies a batch in order and tells what it changed', () => {
    const added: WallElement = { id: 'n', type: 'switch', wallId: 'w2', offset: 100 }
    const outcome = apply(
      { op: 'add', element: added },
      { op: 'update', id: 'n', set: { note: 'у двери', gang: 2 } },
      { op: 'update', id: 's', set: { note: null, offset: 600, elevation: undefined } },
      { op: 'ceiling_delete', id: 'l' },
    )
    const moved = { id: 's', type: 'socket', wallId: 'w0', offset: 600 }
    const named = { ...added, note: 'у двери', gang: 2 }

    expect(outcome).toEqual({
      ok: true,
      room: { ...ROOM, elements: [moved, ROOM.elements?.[1], named], ceiling: [] },
      changes: [
        { id: 'n', before: null, after: named },
        { id: 's', before: SOCKET, after: moved },
        { kind: 'ceiling', id: 'l', before: SPOT, after: null },
      ],
    })
  })

  it('gives the very same room when nothing changed', () => {
    const outcome = apply(
      { op: 'ceiling_add', light: { ...SPOT, id: 'n' } },
      { op: 'ceiling_delete', id: 'n' },
      { op: 'update', id: 's', set: { offset: 500 } },
    )
    expect(outcome).toEqual({ ok: true, room: ROOM, changes: [] })
    expect(outcome.ok && outcome.room).toBe(ROOM)
  })

  const socketAt = (fields: Partial<WallElement>): RoomElementOp => ({
    op: 'add',
    element: { ...SOCKET, id: 'n', ...fields },
  })
  const lightAt = (fields: Partial<CeilingLight>): RoomElementOp => ({
    op: 'ceiling_add',
    light: { ...SPOT, id: 'n', ...fields },
  })

  it.each<[RoomElementOp, string, string]>([
    [socketAt({ type: 'window' }), 'element_not_editable', 'Такой элемент на сайте не ставят.'],
    [{ op: 'delete', id: 'w' }, 'element_not_editable', 'Этот элемент на сайте не правят.'],
    [socketAt({ id: 's' }), 'element_exists', 'Элемент с таким id уже есть.'],
    [{ op: 'confirm', id: 'x' }, 'element_not_found', 'Элемента нет — обновите страницу.'],
    [socketAt({ wallId: 'w9' }), 'wall_not_found', 'Стены нет в комнате — обновите страницу.'],
    [socketAt({ offset: 4011 }), 'element_out_of_wall', 'Точка за пределами стены.'],
    [socketAt({ elevation: 2711 }), 'element_out_of_wall', 'Точка за пределами стены.'],
    [
      socketAt({ type: 'led', offset: 3000, width: 1011 }),
      'element_out_of_wall',
      'Точка за пределами стены.',
    ],
    [{ op: 'update', id: 's', set: { gang: 9 } }, 'invalid_element', 'Неверные данные элемента.'],
    [lightAt({ id: 'l' }), 'ceiling_exists', 'Светильник с таким id уже есть.'],
    [
      { op: 'ceiling_confirm', id: 'x' },
      'ceiling_not_found',
      'Светильника нет — обновите страницу.',
    ],
    [lightAt({ wallId: 'w9' }), 'wall_not_found', 'Стены нет в комнате — обновите страницу.'],
    [lightAt({ distance: 3015 }), 'ceiling_out_of_room', 'Светильник за пределами комнаты.'],
    [
      lightAt({ kind: 'track', offset: 3000, length: 1015 }),
      'ceiling_out_of_room',
      'Светильник за пределами комнаты.',
    ],
    [
      { op: 'ceiling_update', id: 'l', set: { heads: 99 } },
      'invalid_element',
      'Неверные данные светильника.',
    ],
  ])('refuses the whole batch at %j', (op, code, message) => {
    expect(apply({ op: 'confirm', id: 's' }, op)).toEqual({ ok: false, code, message, index: 1 })
  })

  it.each([
    socketAt({ offset: 4010, width: 900, elevation: 2710 }),
    socketAt({ type: 'led', width: 9000, offset: undefined }),
    lightAt({ kind: 'track', offset: 3000, length: 1005 }),
  ])('takes what lies within a centimetre, or was not measured: %j', (op) => {
    expect(apply(op)).toMatchObject({ ok: true })
  })

  it('takes any light in a room without an outline', () => {
    const started: Room = { id: 'r', name: 'Холл', walls: [{ id: 'w0' }] }
    expect(applyElementOps(started, [lightAt({ distance: 90_000 })])).toMatchObject({ ok: true })
  })
})

describe('RoomElementsPatch', () => {
  it.each<[string, object]>([
    [
      'an added element with an id that no history can hold',
      { op: 'add', element: { ...SOCKET, id: 'x'.repeat(101) } },
    ],
    [
      'an added light with such an id',
      { op: 'ceiling_add', light: { ...SPOT, id: 'x'.repeat(101) } },
    ],
    ['a place that is removed', { op: 'update', id: 's', set: { offset: null } }],
    ['an unknown operation', { op: 'move', id: 's' }],
  ])('refuses %s', (_, op) => {
    expect(v.is(RoomElementsPatch, { baseRevision: 1, ops: [op] })).toBe(false)
  })

  it('says so when a change changes nothing', () => {
    const ops = [{ op: 'update', id: 's', set: {} }]
    const read = v.safeParse(RoomElementsPatch, { baseRevision: 1, ops })
    expect(read.issues?.map(({ message }) => message)).toEqual(['Нечего менять.'])
  })
})

import { describe, expect, it } from 'vitest'
import type { WallElement } from '../../records/room.ts'
import { hall } from '../../room/test-rooms.ts'
import { alignRow, applyMoves, distribute, type MovePlan } from './aligning.ts'

const ids = ['e0', 'e1', 'e2']

function sockets(offsets: readonly number[], fields: Partial<WallElement> = {}) {
  return offsets.map((offset) => ({ type: 'socket', offset, elevation: 300, ...fields }) as const)
}

function places({ moves }: MovePlan): Record<string, [number, number]> {
  return Object.fromEntries(moves.map(({ id, offset, elevation }) => [id, [offset, elevation]]))
}

describe('alignRow', () => {
  it('puts all at the height of the leftmost', () => {
    const room = hall([
      { type: 'switch', offset: 2000, elevation: 900 },
      { type: 'socket', offset: 1000, elevation: 310 },
    ])
    expect(places(alignRow(room, 'w0', ids, { kind: 'height' }))).toEqual({
      e1: [1000, 310],
      e0: [2000, 310],
    })
  })

  it('says what did not fit the asked height', () => {
    const plan = alignRow(hall(sockets([1000])), 'w0', ids, { kind: 'height', elevation: 2690 })
    expect(plan).toEqual({
      moves: [{ id: 'e0', offset: 1000, elevation: 2660 }],
      adjusted: ['e0'],
      blocked: [],
    })
  })

  it('spaces the axes by a step from the first one', () => {
    const plan = alignRow(hall(sockets([1900, 1000, 1050])), 'w0', ids, { step: 200 })
    expect(places(plan)).toEqual({ e1: [1000, 300], e2: [1200, 300], e0: [1400, 300] })
  })

  it('moves a strip by its middle', () => {
    const room = hall([
      { type: 'socket', offset: 1000, elevation: 300 },
      { type: 'led', offset: 1100, width: 1000, elevation: 2400 },
    ])
    expect(places(alignRow(room, 'w0', ids, { step: 1000 }))).toMatchObject({ e1: [1500, 2400] })
  })
})

describe('distribute', () => {
  it('makes equal gaps between the outer two', () => {
    const plan = distribute(hall(sockets([1000, 1100, 1600])), 'w0', ids)
    expect(places(plan)).toEqual({ e0: [1000, 300], e1: [1300, 300], e2: [1600, 300] })
    expect(plan.adjusted).toEqual([])
  })

  it('needs three', () => {
    const plan = distribute(hall(sockets([1000, 1100])), 'w0', ids)
    expect(plan).toEqual({ moves: [], adjusted: [], blocked: [] })
  })

  it('keeps the heights of points just above the floor', () => {
    const plan = distribute(hall(sockets([1000, 1100, 1600], { elevation: 10 })), 'w0', ids)
    expect(plan.moves.map(({ elevation }) => elevation)).toEqual([10, 10, 10])
    expect(plan.adjusted).toEqual([])
  })

  it('lists what a door pushed aside, and moves the others', () => {
    const door = { type: 'door', offset: 1000, width: 600 } as const
    const plan = distribute(hall([...sockets([500, 600, 2100]), door]), 'w0', ids)
    expect(places(plan).e1).toEqual([960, 300])
    expect(plan.adjusted).toEqual(['e1'])
  })

  it('lists what found no place', () => {
    const box = { type: 'box', offset: 0, width: 4000 } as const
    const plan = distribute(hall([...sockets([500, 600, 2100]), box]), 'w0', ids)
    expect(plan).toEqual({ moves: [], adjusted: [], blocked: ['e0', 'e1', 'e2'] })
  })
})

describe('applyMoves', () => {
  const move = { id: 'e0', offset: 5, elevation: 6 }

  it('confirms by moving only what waits for a check', () => {
    const confirmed = (kind: 'norm_auto' | 'photo_ai', confirm: boolean) =>
      applyMoves(hall(sockets([1000], { source: { kind } })), [move], { confirm }).elements?.[0]
        ?.confirmed
    expect([
      confirmed('norm_auto', true),
      confirmed('norm_auto', false),
      confirmed('photo_ai', true),
    ]).toEqual([true, undefined, undefined])
  })

  it('returns the same room for no moves', () => {
    const room = hall(sockets([1000]))
    expect(applyMoves(room, [])).toBe(room)
  })
})

import { parse } from 'valibot'
import { describe, expect, it } from 'vitest'
import { Plan } from '../records/room.ts'
import { patchDiagonal, patchWall, setCeilingHeight, upsertElement } from './edits.ts'
import { sampleKitchen, samplePlan } from './samples.ts'
import { roomOf } from './test-rooms.ts'

const room = roomOf([4000, 3000], { angles: [90] })

describe('room edits', () => {
  it('removes what a patch leaves undefined', () => {
    expect(setCeilingHeight(room)).not.toHaveProperty('ceilingHeight')
    expect(setCeilingHeight(room, 2500).ceilingHeight).toBe(2500)

    const cleared = patchWall(room, 'w0', { length: undefined, height: 2400 })
    expect(cleared.walls).toEqual([{ id: 'w0', angleToNext: 90, height: 2400 }, room.walls[1]])
    expect(Object.keys(cleared.walls[0]!)).not.toContain('length')
  })

  it('leaves a room alone when it lacks the wall or the diagonal', () => {
    expect(patchWall(room, 'gone', { length: 1 })).toEqual(room)
    expect(patchDiagonal(room, 'gone', { length: 1 }).diagonals).toEqual([])
  })

  it('replaces an element whole and in place, and appends a new one', () => {
    const replaced = upsertElement(sampleKitchen, {
      id: 'k-radiator',
      type: 'radiator',
      wallId: 'k2',
      note: undefined,
    })
    expect(replaced.elements?.map(({ id }) => id)).toEqual(
      sampleKitchen.elements?.map(({ id }) => id),
    )
    expect(Object.keys(replaced.elements![1]!)).toEqual(['id', 'type', 'wallId'])

    const socket = { id: 's', type: 'socket', wallId: 'w0' } as const
    expect(upsertElement(room, socket).elements).toEqual([socket])
    expect(room).not.toHaveProperty('elements')
  })
})

it('sample rooms are valid records', () => {
  expect(parse(Plan, samplePlan)).toEqual(samplePlan)
})

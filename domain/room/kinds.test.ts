import { describe, expect, it } from 'vitest'
import type { Source } from '../records/room.ts'
import { acceptedElement, isCenteredType, isPointType, needsCheck, wallHeight } from './kinds.ts'
import { roomOf } from './test-rooms.ts'

describe('kinds of elements and sources', () => {
  it.each<[Source['kind'] | undefined, boolean | undefined, { counts: boolean; check: boolean }]>([
    [undefined, undefined, { counts: true, check: false }],
    ['measured', false, { counts: true, check: false }],
    ['photo_ai', undefined, { counts: false, check: false }],
    ['photo_ai', true, { counts: true, check: false }],
    ['norm_auto', undefined, { counts: true, check: true }],
    ['design_ai', false, { counts: true, check: true }],
    ['design_ai', true, { counts: true, check: false }],
  ])('source %s, confirmed %s', (kind, confirmed, expected) => {
    const item = { confirmed, source: kind && { kind } }
    expect({ counts: acceptedElement(item), check: needsCheck(item) }).toEqual(expected)
  })

  it('measures plumbing to its centre, though it is no point', () => {
    expect([isCenteredType('plumbing'), isPointType('plumbing')]).toEqual([true, false])
  })

  it('knows no wall height that nobody gave', () => {
    const room = roomOf([1000], { ceilingHeight: undefined })
    expect(wallHeight(room, room.walls[0]!)).toBeUndefined()
    expect(wallHeight(room, { id: 'w', height: 2400 })).toBe(2400)
  })
})

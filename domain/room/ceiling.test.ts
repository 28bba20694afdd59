import { describe, expect, it } from 'vitest'
import type { CeilingLight, WallElement } from '../records/room.ts'
import {
  ceilingAnchorAt,
  ceilingLightPoint,
  ceilingLightSwitch,
  ceilingLightUnchecked,
  ceilingLightWatts,
  entrySwitch,
  trackEndPoint,
} from './ceiling.ts'
import { polygonCentroid } from './geometry.ts'
import { solveRoom } from './solver.ts'
import { hall, roomOf } from './test-rooms.ts'

const light = (fields: Partial<CeilingLight> = {}): CeilingLight => ({
  id: 'l',
  kind: 'spot',
  wallId: 'w0',
  offset: 1000,
  distance: 500,
  ...fields,
})
const solved = solveRoom(hall())

describe('ceiling lights', () => {
  it.each<[number, Partial<CeilingLight>]>([
    [7, {}],
    [7, { heads: 3 }],
    [100, { kind: 'chandelier', watts: 100 }],
    [20, { kind: 'track', length: 900 }],
    [30, { kind: 'track', length: 900, heads: 3 }],
    [50, { kind: 'track', length: 2600 }],
  ])('draws %d W: %j', (watts, fields) => {
    expect(ceilingLightWatts(light(fields))).toBe(watts)
  })

  it('hangs where its wall says, and nowhere without the wall', () => {
    const track = light({ kind: 'track', wallId: 'w1', length: 2000, angleDeg: 90 })
    expect(ceilingLightPoint(solved, track)?.x).toBeCloseTo(3500, 6)
    expect(trackEndPoint(solved, track)?.x).toBeCloseTo(1500, 6)
    expect(trackEndPoint(solved, track)?.y).toBeCloseTo(1000, 6)

    const lost = light({ kind: 'track', wallId: 'gone' })
    expect([ceilingLightPoint(solved, lost), trackEndPoint(solved, lost)]).toEqual([null, null])
  })

  it.each([
    ['inside', { x: 1000, y: 500 }, { wallId: 'w0', offset: 1000, distance: 500 }],
    ['by the far wall', { x: 1000, y: 2900 }, { wallId: 'w2', offset: 3000, distance: 100 }],
    ['outside a corner', { x: -100, y: -100 }, { wallId: 'w0', offset: 0, distance: 0 }],
  ])('is anchored to the wall it is nearest to: %s', (_, point, anchor) => {
    expect(ceilingAnchorAt(solved, point)).toEqual(anchor)
  })

  it.each([
    ['a long room', [5210, 3140, 5210, 3140], 'w0'],
    ['a narrow one', [2130, 4570, 2130, 4570], 'w1'],
    ['a middle between two millimetres', [5210, 3141, 5210, 3141], 'w0'],
    ['walls that a tape measured apart', [5210, 3140, 5208, 3141], 'w0'],
  ])('in the very middle it belongs to the earlier wall: %s', (_, lengths, wallId) => {
    const room = solveRoom(roomOf(lengths))
    const middle = ceilingAnchorAt(room, polygonCentroid(room.corners))!
    expect(middle.wallId).toBe(wallId)
    const stored = ceilingLightPoint(room, light(middle))!
    expect(ceilingAnchorAt(room, stored)).toEqual(middle)
  })

  it('waits for a check unless measured or confirmed', () => {
    const placed = light({ source: { kind: 'norm_auto' } })
    expect(ceilingLightUnchecked(placed)).toBe(true)
    expect(ceilingLightUnchecked({ ...placed, confirmed: true })).toBe(false)
    expect(ceilingLightUnchecked(light())).toBe(false)
    expect(ceilingLightUnchecked(light({ confirmed: false }))).toBe(true)
  })
})

describe('switches of ceiling lights', () => {
  const switchAt = (wallId: string, offset: number) => ({ type: 'switch', wallId, offset }) as const
  const entryOf = (...elements: Parameters<typeof hall>[0] & object) => {
    const room = hall(elements)
    return entrySwitch(room, solveRoom(room))?.id
  }

  it('enters by the switch nearest to a door, measured around the room both ways', () => {
    const door = { type: 'door', offset: 100, width: 800 } as const
    expect(entryOf(switchAt('w0', 2900), switchAt('w0', 1200), door)).toBe('e1')
    expect(entryOf(switchAt('w0', 1400), switchAt('w3', 2900), door)).toBe('e1')
    expect(entryOf(switchAt('w2', 1400), switchAt('w3', 2900))).toBe('e0')
    const balcony = { type: 'door', wallId: 'w2', offset: 2000, width: 800 } as const
    expect(entryOf(switchAt('w3', 2000), switchAt('w2', 2900), door, balcony)).toBe('e1')
    expect(entryOf(door)).toBeUndefined()
  })

  it('binds lights to their own switch and key, else to the entry switch', () => {
    const room = hall([{ type: 'switch', gang: 1 }, { type: 'socket' }])
    const entry: WallElement = { id: 'entry', type: 'switch', wallId: 'w0', gang: 2 }
    const bind = (fields: Partial<CeilingLight>, by: WallElement | null = entry) =>
      ceilingLightSwitch(room, light(fields), by)

    expect(bind({})).toEqual({ switchId: 'entry', key: 2 })
    expect(bind({ kind: 'track' })).toEqual({ switchId: 'entry', key: 2 })
    expect(bind({ kind: 'chandelier' })).toEqual({ switchId: 'entry', key: 1 })
    expect(bind({ switchKey: 1 })).toEqual({ switchId: 'entry', key: 1 })
    expect(bind({ switchKey: 3 })).toEqual({ switchId: 'entry', key: 2 })
    expect(bind({ switchId: 'e0' })).toEqual({ switchId: 'e0', key: 1 })
    expect(bind({ switchId: 'e1' })).toEqual({ switchId: 'entry', key: 2 })
    expect(bind({}, null)).toEqual({ switchId: null, key: 1 })
  })
})

import { describe, expect, it } from 'vitest'
import type { CeilingLight, Room, WallElement } from '../../records/room.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { DesignRoom } from '../project-rooms.ts'
import { techPlanWiring } from './routing.ts'
import { groupOf, roomAt } from './test-flats.ts'

const door: WallElement = { id: 'door', type: 'door', wallId: 'w0', offset: 500, width: 800 }
const entry: WallElement = { id: 'key', type: 'switch', wallId: 'w0', offset: 1500, elevation: 900 }
const lamp: CeilingLight = {
  id: 'lamp',
  kind: 'chandelier',
  wallId: 'w0',
  offset: 2000,
  distance: 1500,
}
const spot: CeilingLight = { ...lamp, id: 'spot', kind: 'spot', offset: 1000 }

function roomWith(elements: WallElement[], fields: Partial<Room> = {}): DesignRoom {
  return roomAt('r', [0, 0, 4000, 3000], { elements, ceiling: [lamp, spot], ...fields })
}

function wire(room: DesignRoom, ...groups: CircuitGroup[]) {
  return techPlanWiring([room], groups, null, 'standard')!
}

describe('the junction box of a room', () => {
  it('hangs over the entry switch, 200 below the ceiling', () => {
    const { boxes } = wire(
      roomWith([door, entry]),
      groupOf('light', 'light:1', ['r:lamp', 'r:key']),
    )
    expect(boxes).toEqual([
      {
        id: 'jb:r:light:1',
        roomId: 'r',
        wallId: 'w0',
        offset: 1500,
        elevation: 2500,
        at: { x: 1500, y: 0 },
        groupKey: 'light:1',
        kind: 'light',
        pointIds: ['lamp', 'key'],
      },
    ])
  })

  it('is made up beside the door, with its switch, where the group has no switch', () => {
    const { boxes, runs } = wire(
      roomWith([door, { ...entry, offset: 3500 }]),
      groupOf('light', 'light:1', ['r:lamp', 'r:key']),
      groupOf('light', 'light:2', ['r:spot']),
    )
    expect(boxes.map(({ offset }) => offset)).toEqual([3500, 1650])
    const drops = runs.filter(({ role }) => role === 'drop')
    expect(drops.map(({ to, path, lengthM }) => [to, path[0]!.x, lengthM])).toEqual([
      ['key', 3500, 1.6],
      ['sw:r', 1500, 1.6],
    ])
  })

  it('keeps out of the corner beside the boxes of other groups', () => {
    const { boxes } = wire(
      roomWith([door, { ...entry, offset: 3900 }]),
      groupOf('light', 'light:1', ['r:lamp', 'r:key']),
      groupOf('light', 'light:2', ['r:spot', 'r:key']),
    )
    expect(boxes.map(({ offset }) => offset)).toEqual([3900, 3950])
  })

  it('is left out where the group has only switches', () => {
    expect(wire(roomWith([door, entry]), groupOf('light', 'light:1', ['r:key']))).toMatchObject({
      boxes: [],
      runs: [],
      cableByGroupM: {},
    })
  })

  it.each([
    ['at the height of a switch near the ceiling', 2600, 2700, 2600],
    ['at the ceiling below a switch measured far above it', 9000, 2700, 2700],
    ['at a ceiling typed in centimetres', 900, 27, 27],
  ])('hangs %s, and no cable is negative', (_, elevation, ceilingHeight, height) => {
    const { boxes, runs } = wire(
      roomWith([door, { ...entry, elevation }], { ceilingHeight }),
      groupOf('light', 'light:1', ['r:lamp', 'r:key']),
    )
    expect(boxes[0]!.elevation).toBe(height)
    expect(Math.min(...runs.map(({ lengthM }) => lengthM))).toBeGreaterThanOrEqual(0)
  })
})

/*
 * Checks cable runs from the electrical panel across a small flat: a hall with the panel, a
 * kitchen beside it, and a store that has no position on the plan. Both functions get the same
 * rooms and source, and their distances by room must agree.
 */
import { describe, expect, it } from 'vitest'
import type { Placement, Room, WallElement } from '../records/room.ts'
import { fromPanelByRoom, routesFromPlan } from './panel-routes.ts'

/** 4 by 3 metres, 2.7 high, walls numbered from 0 at the bottom. */
function room(id: string, elements: WallElement[], placement?: Placement): { room: Room } {
  return {
    room: {
      id,
      name: id,
      ceilingHeight: 2700,
      walls: [4000, 3000, 4000, 3000].map((length, i) => ({
        id: `${id}${i}`,
        length,
        angleToNext: 90,
      })),
      elements,
      ...(placement && { placement }),
    },
  }
}

/**
 * On the hall's right wall, the side that faces the kitchen.
 */
const DOOR: WallElement = {
  id: 'door',
  type: 'door',
  wallId: 'hall1',
  offset: 1000,
  width: 800,
  height: 2000,
}
const HALL = room('hall', [DOOR], { x: 0, y: 0, rotationDeg: 0 })
/**
 * Starts 120 mm beyond the hall's 4000 mm, which leaves a gap between the two rooms.
 */
const KITCHEN = room(
  'kitchen',
  [{ id: 'socket', type: 'socket', wallId: 'kitchen0', offset: 2000, elevation: 300 }],
  { x: 4120, y: 0, rotationDeg: 0 },
)
/**
 * Has no placement, so its socket must be missing from the routes.
 */
const STORE = room('store', [
  { id: 'far', type: 'socket', wallId: 'store0', offset: 2000, elevation: 300 },
])
const PANEL = { roomId: 'hall', wallId: 'hall0', offset: 1000, elevation: 1700 }

const isSocket = ({ type }: WallElement) => type === 'socket'

describe('routesFromPlan', () => {
  it('measures runs in metres to the points and rooms that are on the plan', () => {
    const routes = routesFromPlan([HALL, KITCHEN, STORE], PANEL, isSocket)

    expect(Object.keys(routes?.points ?? {})).toEqual(['socket'])
    // 1 m up to the ceiling, at least 5.12 m along the flat, 2.4 m down to the socket.
    expect(routes?.points.socket).toBeGreaterThanOrEqual(8.52)
    expect(routes?.points.socket).toBeLessThan(14)
    // Equal to the climb from the panel at 1.7 m to the ceiling at 2.7 m.
    expect(routes?.rooms.hall).toBe(1)
    expect(routes?.rooms.kitchen).toBeGreaterThan(4)
    expect(routes?.rooms).not.toHaveProperty('store')
    expect(fromPanelByRoom([HALL, KITCHEN, STORE], PANEL)).toEqual(
      new Map(Object.entries(routes?.rooms ?? {})),
    )
  })

  // Without a panel, or with one in a room that isn't on the plan, there is no starting point, so
  // the result is null and not an empty set of routes.
  it.each([null, { ...PANEL, roomId: 'store', wallId: 'store0' }])(
    'gives none from %j',
    (source) => {
      expect(routesFromPlan([HALL, STORE], source, isSocket)).toBeNull()
      expect(fromPanelByRoom([HALL, STORE], source)).toBeNull()
    },
  )
})

/*
 * Checks run lengths from a panel to sockets and rooms, in metres, on a flat of two placed rooms
 * joined by a door and a third room left off the plan. Both entry points must agree on the room
 * distances.
 */
import { describe, expect, it } from 'vitest'
import type { WallElement } from '../records/room.ts'
import { hall } from '../room/test-rooms.ts'
import { fromPanelByRoom, routesFromPlan } from './panel-routes.ts'

const DOOR = { type: 'door', wallId: 'w1', offset: 1000, width: 800, height: 2000 } as const
const socket = (id: string) => ({ id, type: 'socket', offset: 2000, elevation: 300 }) as const
const placement = { x: 0, y: 0, rotationDeg: 0 }

const HALL = { room: hall([DOOR], { id: 'hall', placement }) }
const KITCHEN = {
  room: hall([socket('socket')], { id: 'kitchen', placement: { ...placement, x: 4120 } }),
}
/**
 * Without a placement this room stays off the plan, so neither its socket nor the room itself may
 * appear in the results.
 */
const STORE = { room: hall([socket('far')], { id: 'store' }) }
const PANEL = { roomId: 'hall', wallId: 'w0', offset: 1000, elevation: 1700 }

const isSocket = ({ type }: WallElement) => type === 'socket'

describe('routesFromPlan', () => {
  it('measures runs in metres to the points and rooms that are on the plan', () => {
    const routes = routesFromPlan([HALL, KITCHEN, STORE], PANEL, isSocket)

    expect(Object.keys(routes?.points ?? {})).toEqual(['socket'])
    // 1 m up to the ceiling, at least 5.12 m along the flat, 2.4 m down to the socket.
    expect(routes?.points.socket).toBeGreaterThanOrEqual(8.52)
    expect(routes?.points.socket).toBeLessThan(14)
    // The panel's own room is entered at 0 m, which leaves the 1 m rise to the ceiling.
    expect(routes?.rooms.hall).toBe(1)
    expect(routes?.rooms.kitchen).toBeGreaterThan(4)
    expect(routes?.rooms).not.toHaveProperty('store')
    expect(fromPanelByRoom([HALL, KITCHEN, STORE], PANEL)).toEqual(
      new Map(Object.entries(routes?.rooms ?? {})),
    )
  })

  // A missing source ends the work at once, while one in the unplaced store fails later, when no
  // route can start there.
  it.each([null, { ...PANEL, roomId: 'store', wallId: 'w0' }])('gives none from %j', (source) => {
    expect(routesFromPlan([HALL, STORE], source, isSocket)).toBeNull()
    expect(fromPanelByRoom([HALL, STORE], source)).toBeNull()
  })
})

/*
 * Checks which shape roles a room's footprint keeps, with and without its ceiling lights.
 */
import { describe, expect, it } from 'vitest'
import { solveRoom } from '../room/solver.ts'
import { hall } from '../room/test-rooms.ts'
import { roomFootprint } from './footprint.ts'

describe('roomFootprint', () => {
  const room = hall(
    [
      { type: 'door' },
      { type: 'socket' },
      { type: 'riser', medium: 'water' },
      { type: 'radiator' },
    ],
    { ceiling: [{ id: 'lamp', kind: 'pendant', wallId: 'w0', offset: 2000, distance: 1500 }] },
  )
  // The Set keeps first appearances, so the painting order is tested too. The socket and the
  // radiator must leave no role behind.
  const roles = (ceiling: boolean) => [
    ...new Set(roomFootprint(room, solveRoom(room), { ceiling }).map(({ role }) => role)),
  ]

  it('shows what is built, and lights only when asked', () => {
    const built = ['floor', 'wall', 'door-swing', 'door', 'riser']
    expect(roles(false)).toEqual(built)
    expect(roles(true)).toEqual([...built, 'ceiling-light', 'ceiling-dot'])
  })
})

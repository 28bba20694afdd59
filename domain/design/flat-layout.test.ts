/*
 * Checks which rooms get into the flat's plan, when there is no plan at all, and when a plan is
 * reused. Rooms go in under project ids and come out under the ids of the measured rooms.
 */
import { describe, expect, it } from 'vitest'
import { hall } from '../room/test-rooms.ts'
import { flatLayout } from './flat-layout.ts'

const placement = { x: 0, y: 0, rotationDeg: 0 }

describe('flatLayout', () => {
  it('knows the placed rooms by the ids of their measured rooms', () => {
    const layout = flatLayout([
      { id: 'project-hall', room: hall([], { id: 'hall', placement }) },
      { id: 'project-attic', room: hall([], { id: 'attic' }) },
    ])
    expect(layout?.placed.map(({ roomId }) => roomId)).toEqual(['hall'])
  })

  it.each([
    ['no room has a place', hall()],
    ['the placed room has no outline', { ...hall([], { placement }), walls: [] }],
  ])('has no plan where %s', (_, room) => {
    expect(flatLayout([{ id: 'r', room }])).toBeNull()
  })

  it('is worked out once for a list of rooms, and again once the list has another room', () => {
    const rooms = [{ id: 'r', room: hall([], { placement }) }]
    const layout = flatLayout(rooms)
    expect(flatLayout(rooms)).toBe(layout)

    // The list stays the same object, so only comparing its rooms one by one reveals the change.
    // `toBe` above proves reuse, since a plan worked out anew would be another object.
    rooms[0] = { id: 'r', room: hall([], { placement: { ...placement, x: 500 } }) }
    expect(flatLayout(rooms)?.placed[0]?.outline[0]?.x).toBe(500)
  })
})

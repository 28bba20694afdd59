import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import type { Room, WallElement } from '../../records/room.ts'
import { withNeighbourDoors } from './neighbour-doors.ts'

/** In the wall between a kitchen and the hall over it. */
const door = (wall: number, offset: number): WallElement => {
  const size = { width: 800, height: 2050 }
  return { id: `door-${wall}`, type: 'door', wallId: `w${wall}`, offset, ...size }
}

/** What the hall's walls show besides its own things. */
const addedToHall = (kitchen: Partial<Room>, hall: Partial<Room> = {}) => {
  const rooms = [
    roomAt('kitchen', [0, 0, 4000, 3000], kitchen),
    roomAt('hall', [500, 3120, 4000, 1500], hall),
  ]
  const elements = withNeighbourDoors(rooms)[1]!.room.elements ?? []
  return elements.filter(({ id }) => !hall.elements?.some((own) => own.id === id))
}

describe('withNeighbourDoors', () => {
  it('opens the wall behind a door that was measured from its other side', () => {
    // 700 mm from the kitchen's right corner, and so 2500 from its left one: 2000 along the hall's wall.
    expect(addedToHall({ elements: [door(2, 700)] })).toMatchObject([
      { type: 'opening', wallId: 'w0', offset: 2000, width: 800, height: 2050 },
    ])
  })

  it('adds nothing to what the crew measured there itself, nor to a room off the plan', () => {
    const elements = [door(2, 700)]
    expect(addedToHall({ elements }, { elements: [door(0, 2010)] })).toEqual([])
    expect(addedToHall({ elements }, { placement: undefined })).toEqual([])
  })
})

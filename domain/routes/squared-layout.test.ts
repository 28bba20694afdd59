/*
 * Checks which rooms squaredLayout straightens and which it hands back untouched. Rooms are built
 * from wall lengths by roomAt, laid out by apartmentLayout and compared before and after squaring.
 * An untouched layout has to be the very same object, not an equal copy.
 */
import { describe, expect, it } from 'vitest'
import type { Room } from '../records/room.ts'
import { distance } from '../room/geometry.ts'
import { apartmentLayout } from '../room/layout.ts'
import { roomOf } from '../room/test-rooms.ts'
import { frameOf } from './room-legs.ts'
import { squaredLayout } from './squared-layout.ts'

function roomAt(
  id: string,
  x: number,
  lengths: number[],
  fields: Parameters<typeof roomOf>[1] = {},
): Room {
  // The fields come last, so a case can replace the default placement with a turned one.
  return roomOf(lengths, { id, placement: { x, y: 0, rotationDeg: 0 }, ...fields })
}

const door = { id: 'd', type: 'door', wallId: 'w1', offset: 1000, width: 900 } as const

describe('squaredLayout', () => {
  it('squares rooms that are a few millimetres off, with the door between them', () => {
    const layout = apartmentLayout([
      roomAt('a', 0, [4000, 3012, 4009, 3001], { elements: [door] }),
      roomAt('b', 4100, [5003, 2990, 4995, 3004]),
    ])
    const squared = squaredLayout(layout)
    expect(layout.placed.map(({ walls }) => frameOf(walls).orthogonal)).toEqual([false, false])
    squared.placed.forEach(({ walls, outline }, i) => {
      // Exactly zero, with no tolerance: squared walls take their direction from the axis itself.
      expect(walls.every(({ dir }) => dir.x * dir.y === 0)).toBe(true)
      outline.forEach((corner, j) => {
        expect(distance(corner, layout.placed[i]!.outline[j]!)).toBeLessThan(10)
      })
    })
    // The door's second side is the foot of the first on the wall behind, so both share one y,
    // while each x is that of its own room's wall.
    const [from, to] = squared.doors[0]!.points
    expect(from.y).toBe(to.y)
    expect([from.x, to.x]).toEqual([
      squared.placed[0]!.outline[1]!.x,
      squared.placed[1]!.outline[0]!.x,
    ])
  })

  it.each([
    ['square rooms', roomAt('a', 0, [4000, 3000, 4000, 3000])],
    ['slanted rooms', roomAt('a', 0, [4000, 3000, 4300, 3000])],
    [
      'a wall in two pieces',
      roomAt('a', 0, [2000, 2005, 3000, 4010, 3000], {
        angles: [180, 90, 90, 90, 90],
      }),
    ],
    [
      'square rooms that are turned',
      roomAt('a', 0, [4000, 3000, 4000, 3000], { placement: { x: 0, y: 0, rotationDeg: 30 } }),
    ],
  ])('leaves %s alone', (_, room) => {
    const layout = apartmentLayout([room])
    // The wall in two pieces misses square by only a few millimetres, but two walls in a row along
    // one axis give no crossing to put a corner on.
    expect(squaredLayout(layout)).toBe(layout)
  })

  it('squares a turned room along its own walls', () => {
    // Turned by 30 degrees, the room cannot be squared to the plan's axes within the allowed
    // shift, so its longest wall serves as the axis.
    const placement = { x: 0, y: 0, rotationDeg: 30 }
    const { walls } = squaredLayout(
      apartmentLayout([roomAt('a', 0, [4000, 3010, 4005, 3000], { placement })]),
    ).placed[0]!
    expect(frameOf(walls).orthogonal).toBe(true)
  })
})

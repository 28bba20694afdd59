/*
 * Checks that removing a part of a room also removes what depends on it, and renumbers what stays.
 * Diagonals refer to corners by index, elements to walls by id, so only the diagonals need new
 * numbers.
 */
import type { Room } from '@crew/domain/records/room'
import { expect, it } from 'vitest'
import { addDiagonal, removeDiagonal, removeElement, removeWall } from './room-shape.ts'

const ACROSS = { fromCorner: 0, toCorner: 2, length: 5000 }

it('a diagonal goes alone', () => {
  const empty: Room = { id: 'r', name: 'к', walls: [] }
  const room = addDiagonal(addDiagonal(empty, ACROSS), { ...ACROSS, fromCorner: 1, toCorner: 3 })
  const [first, second] = room.diagonals!
  expect(removeDiagonal(room, first!.id)).toEqual({ ...empty, diagonals: [second] })
  // With the last diagonal gone the list itself goes too; an empty array would not equal `empty`.
  expect(removeDiagonal({ ...room, diagonals: [first!] }, first!.id)).toEqual(empty)
})

it('a room loses with a wall what hangs on it', () => {
  const walls = ['a', 'b', 'c', 'd'].map((id) => ({ id }))
  const room: Room = {
    id: 'r',
    name: 'к',
    walls,
    diagonals: [
      { id: '1', fromCorner: 0, toCorner: 2, length: 1 },
      { id: '2', fromCorner: 1, toCorner: 3, length: 1 },
    ],
    elements: [{ id: 'e', type: 'door', wallId: 'b' }],
  }
  // For an unknown wall the same object comes back, not a copy.
  expect(removeWall(room, 'x')).toBe(room)
  // Wall b has index 1. Diagonal 2 starts at corner 1 and goes; diagonal 1 ran from 0 to 2 and now
  // ends at 1, because the later corners move down by one. The door on b goes as well.
  expect(removeWall(room, 'b')).toEqual({
    id: 'r',
    name: 'к',
    walls: ['a', 'c', 'd'].map((id) => ({ id })),
    diagonals: [{ id: '1', fromCorner: 0, toCorner: 1, length: 1 }],
  })
  const bare = { id: 'r', name: 'к', walls }
  expect(removeElement({ ...room, diagonals: [] }, 'e')).toEqual(bare)
})

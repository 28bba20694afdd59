// Edits of a room's outline. Each returns a new room and leaves its argument as it was.
// Corner i is where wall i starts; ceiling lights are never touched.

import type { Diagonal, Room, RoomKind } from '@crew/domain/records/room'
import { uuidv7 } from '../ids.ts'

export const DEFAULT_WALLS = 4

export function newRoom(id: string, name: string, kind?: RoomKind | null): Room {
  const walls = Array.from({ length: DEFAULT_WALLS }, () => ({ id: uuidv7() }))
  return { id, name, ...(kind && { kind }), walls }
}

export function addWall(room: Room): Room {
  return { ...room, walls: [...room.walls, { id: uuidv7() }] }
}

/** Removes a wall with its elements and the diagonals from its start corner. */
export function removeWall(room: Room, wallId: string): Room {
  const removed = room.walls.findIndex(({ id }) => id === wallId)
  if (removed === -1) return room

  const shifted = (corner: number) => (corner > removed ? corner - 1 : corner)
  return withoutEmptyLists({
    ...room,
    walls: room.walls.filter(({ id }) => id !== wallId),
    diagonals: room.diagonals
      ?.filter(({ fromCorner, toCorner }) => fromCorner !== removed && toCorner !== removed)
      .map((diagonal) => ({
        ...diagonal,
        fromCorner: shifted(diagonal.fromCorner),
        toCorner: shifted(diagonal.toCorner),
      })),
    elements: room.elements?.filter((element) => element.wallId !== wallId),
  })
}

export function addDiagonal(room: Room, diagonal: Omit<Diagonal, 'id'>): Room {
  const { fromCorner, toCorner, length } = diagonal
  const added = { id: uuidv7(), fromCorner, toCorner, length }
  return { ...room, diagonals: [...(room.diagonals ?? []), added] }
}

export function removeDiagonal(room: Room, diagonalId: string): Room {
  return withoutEmptyLists({
    ...room,
    diagonals: room.diagonals?.filter(({ id }) => id !== diagonalId),
  })
}

export function removeElement(room: Room, elementId: string): Room {
  return withoutEmptyLists({
    ...room,
    elements: room.elements?.filter(({ id }) => id !== elementId),
  })
}

function withoutEmptyLists({ diagonals, elements, ...room }: Room): Room {
  return {
    ...room,
    ...(diagonals?.length && { diagonals }),
    ...(elements?.length && { elements }),
  }
}

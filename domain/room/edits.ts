// The changes that the crew makes to a room, by hand or by voice. Each returns a new room.
// An optional field is absent, never empty: a patch that leaves a field undefined removes it.

import type { Diagonal, Room, Wall, WallElement } from '../records/room.ts'

/** The room with this ceiling height, or without any. */
export function setCeilingHeight(room: Room, height?: number): Room {
  return withoutUndefined({ ...room, ceilingHeight: height })
}

export function patchWall(room: Room, wallId: string, patch: Partial<Wall>): Room {
  return {
    ...room,
    walls: room.walls.map((wall) =>
      wall.id === wallId ? withoutUndefined({ ...wall, ...patch }) : wall,
    ),
  }
}

export function patchDiagonal(room: Room, diagonalId: string, patch: Partial<Diagonal>): Room {
  return {
    ...room,
    diagonals: (room.diagonals ?? []).map((diagonal) =>
      diagonal.id === diagonalId ? { ...diagonal, ...patch } : diagonal,
    ),
  }
}

/** The room with this element in place of the one with its id, or at the end of the list. */
export function upsertElement(room: Room, element: WallElement): Room {
  const elements = room.elements ?? []
  const clean = withoutUndefined(element)
  const known = elements.some(({ id }) => id === element.id)
  return {
    ...room,
    elements: known
      ? elements.map((old) => (old.id === element.id ? clean : old))
      : [...elements, clean],
  }
}

/** A copy without the fields that are undefined. */
export function withoutUndefined<T extends object>(record: T): T {
  const copy = { ...record }
  for (const key in copy) if (copy[key] === undefined) delete copy[key]
  return copy
}

// Rooms for tests, in one line each.

import type { Room, WallElement } from '../records/room.ts'

/** A room with walls w0, w1, … of these lengths; undefined is a wall nobody measured. */
export function roomOf(
  lengths: readonly (number | undefined)[],
  { angles = [], ...fields }: Partial<Room> & { angles?: readonly (number | undefined)[] } = {},
): Room {
  return {
    id: 'room',
    name: 'Зал',
    ceilingHeight: 2700,
    walls: lengths.map((length, i) => ({
      id: `w${i}`,
      ...(length !== undefined && { length }),
      ...(angles[i] !== undefined && { angleToNext: angles[i] }),
    })),
    ...fields,
  }
}

/** A room of 4 by 3 metres with these elements, on its first wall unless they say otherwise. */
export function hall(
  elements: readonly (Partial<WallElement> & Pick<WallElement, 'type'>)[] = [],
  fields: Partial<Room> = {},
): Room {
  return roomOf([4000, 3000, 4000, 3000], {
    elements: elements.map((element, i) => ({ id: `e${i}`, wallId: 'w0', ...element })),
    ...fields,
  })
}

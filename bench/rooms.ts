// The rooms that are measured: as full as the fullest ones on site.

import type { ElementType, Room, WallElement } from '../domain/records/room.ts'

const TYPES: ElementType[] = ['socket', 'switch', 'window', 'socket', 'radiator', 'plumbing']

function element(i: number, wallId: string, offset: number): WallElement {
  const type = TYPES[i % TYPES.length]!
  return {
    id: `e${i}`,
    type,
    wallId,
    offset,
    ...(type === 'window' && { width: 900, height: 1400, elevation: 900 }),
    ...(type === 'radiator' && { width: 700, height: 500, elevation: 120 }),
  }
}

/** A U-shaped living room of 8 walls with 40 elements, half of them on its first wall, and a lamp. */
export const fullRoom: Room = {
  id: 'full',
  name: 'Кухня-гостиная',
  kind: 'kitchen',
  ceilingHeight: 2700,
  walls: [8000, 4000, 2500, 1500, 3000, 1500, 2500, 4000].map((length, i) => ({
    id: `w${i}`,
    length,
    angleToNext: i === 3 || i === 4 ? 270 : 90,
  })),
  elements: Array.from({ length: 40 }, (_, i) =>
    i < 20 ? element(i, 'w0', 300 + 370 * i) : element(i, `w${1 + (i % 7)}`, 300 + 211 * (i % 5)),
  ),
  ceiling: [{ id: 'lamp', kind: 'chandelier', wallId: 'w0', offset: 2000, distance: 2000 }],
}

/** A kitchen of 4 walls with 12 elements. */
export const kitchen: Room = {
  id: 'kitchen',
  name: 'Кухня',
  kind: 'kitchen',
  ceilingHeight: 2700,
  walls: [4000, 3000, 4010, 3005].map((length, i) => ({ id: `w${i}`, length, angleToNext: 90 })),
  elements: Array.from({ length: 12 }, (_, i) => element(i, `w${i % 4}`, 300 + 700 * (i % 4))),
}

/** An L-shaped room whose every measurement is a little off. */
export const crookedEll: Room = {
  id: 'ell',
  name: 'Гостиная',
  walls: [4015, 1990, 1512, 1008, 2485, 3010].map((length, i) => ({
    id: `w${i}`,
    length,
    angleToNext: [91, 89.5, 270.5, 89, 90.5, 89.5][i]!,
  })),
  diagonals: [
    { id: 'd0', fromCorner: 0, toCorner: 2, length: 4500 },
    { id: 'd1', fromCorner: 1, toCorner: 5, length: 4960 },
  ],
}

/** A cross of four equal arms, 12 walls, as crooked. */
export const crookedCross: Room = {
  id: 'cross',
  name: 'Холл',
  walls: Array.from({ length: 12 }, (_, i) => ({
    id: `w${i}`,
    length: 2000 + ((i * 37) % 50) - 25,
    angleToNext: [90, 90, 270][i % 3]! + ((i * 7) % 5) - 2,
  })),
  diagonals: [
    { id: 'd0', fromCorner: 0, toCorner: 6, length: 2850 },
    { id: 'd1', fromCorner: 3, toCorner: 9, length: 2810 },
  ],
}

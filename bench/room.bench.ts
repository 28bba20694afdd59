import { ElementType, type Room } from '../domain/records/room.ts'
import { analyzeRoom } from '../domain/room/analysis.ts'
import { solveRoom } from '../domain/room/solver.ts'
import type { Case } from './measure.ts'

export const cases: Case[] = [
  {
    name: 'fit a plain outline of 4 walls',
    run: () => solveRoom(plainRoom),
    goal: 'under 0.2 ms',
  },
  {
    name: 'fit an outline of 6 walls whose lengths, angles and diagonals contradict',
    run: () => solveRoom(contradictingEll),
    goal: 'under 0.2 ms',
  },
  {
    name: 'fit an outline of 12 walls whose lengths, angles and diagonals contradict',
    run: () => solveRoom(contradictingRoom),
    goal: 'under 1 ms',
  },
  {
    name: 'analyse a room of 8 walls and 40 elements',
    run: () => analyzeRoom(furnishedRoom),
    goal: 'a small part of the 4 ms that analysing and redrawing may take',
  },
]

const plainRoom: Room = {
  id: 'plain',
  name: 'Комната',
  walls: [4000, 3000, 4010, 3005].map((length, i) => ({ id: `w${i}`, length, angleToNext: 90 })),
}

const contradictingEll: Room = {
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

/** A room with a niche, five elements on each wall. */
const furnishedRoom: Room = {
  id: 'furnished',
  name: 'Кухня',
  ceilingHeight: 2700,
  walls: [5000, 3000, 2000, 1000, 1010, 1000, 2000, 3000].map((length, i) => ({
    id: `w${i}`,
    length,
    angleToNext: i === 3 || i === 4 ? 270 : 90,
  })),
  elements: Array.from({ length: 40 }, (_, i) => ({
    id: `e${i}`,
    type: ElementType.options[i % ElementType.options.length]!,
    wallId: `w${i % 8}`,
    offset: (i * 130) % 1500,
    width: 300,
  })),
}

/** A cross of four equal arms; each measurement is a little off. */
const contradictingRoom: Room = {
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

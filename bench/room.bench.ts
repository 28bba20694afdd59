import type { Room } from '../domain/records/room.ts'
import { solveRoom } from '../domain/room/solver.ts'
import type { Case } from './measure.ts'

export const cases: Case[] = [
  {
    name: 'fit a plain outline of 4 walls',
    run: () => solveRoom(plainRoom),
    goal: 'under 0.2 ms',
  },
  {
    name: 'fit an outline of 12 walls whose lengths, angles and diagonals contradict',
    run: () => solveRoom(contradictingRoom),
    goal: 'under 1 ms',
  },
]

const plainRoom: Room = {
  id: 'plain',
  name: 'Комната',
  walls: [4000, 3000, 4010, 3005].map((length, i) => ({ id: `w${i}`, length, angleToNext: 90 })),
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

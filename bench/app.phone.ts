// The rooms' own share of what a finger waits for, in an engine that compiles nothing while it runs,
// as a phone's does.

import { elevationDrawing } from '../domain/drawing/elevation.ts'
import { solveRoom } from '../domain/room/solver.ts'
import type { Case } from './measure.ts'
import { roomAfterEdit } from './room.bench.ts'
import { fullRoom } from './rooms.ts'

const crowded = {
  ...fullRoom,
  elements: fullRoom.elements!.map((one, i) => ({ ...one, wallId: 'w0', offset: 200 + 190 * i })),
}
const solved = solveRoom(crowded)

export const cases: Case[] = [
  {
    name: 'draw a wall with 40 elements, uncompiled',
    run: () => elevationDrawing(crowded, solved, 'w0'),
    goal: { ms: 4 },
  },
  {
    name: 'analyse a room of 8 walls and 40 elements and draw it, uncompiled',
    run: roomAfterEdit,
    goal: { ms: 4 },
  },
]

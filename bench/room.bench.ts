// A room after an edit: its outline is fitted, its questions and quantities found, its drawings made.

import { elevationDrawing } from '../domain/drawing/elevation.ts'
import { planDrawing } from '../domain/drawing/plan.ts'
import { analyzeRoom } from '../domain/room/analysis.ts'
import { solveRoom } from '../domain/room/solver.ts'
import type { Case } from './measure.ts'
import { crookedCross, crookedEll, fullRoom, kitchen } from './rooms.ts'

/**
 * Times what follows an edit of a room: first the fitting of an outline alone, for three rooms of
 * growing size, then the whole chain for a full room. The chain analyses the room once and draws
 * both the plan and wall `w0` from the same solved outline, so the analysis has to come first.
 */
export function roomAfterEdit(): unknown {
  const { solved } = analyzeRoom(fullRoom)
  return [planDrawing(fullRoom, solved), elevationDrawing(fullRoom, solved, 'w0')]
}

export const cases: Case[] = [
  {
    name: 'fit an outline of 4 walls',
    // Opposite walls differ here too, 4000 against 4010 and 3000 against 3005.
    run: () => solveRoom(kitchen),
    goal: { ms: 0.2 },
  },
  {
    name: 'fit an outline of 6 walls with contradicting lengths, angles and diagonals',
    run: () => solveRoom(crookedEll),
    goal: { ms: 0.2 },
  },
  {
    name: 'fit an outline of 12 walls with contradicting lengths, angles and diagonals',
    // The angles of 12 corners should add up to 1800°, but these give 1798°.
    run: () => solveRoom(crookedCross),
    goal: { ms: 1 },
  },
  {
    name: 'analyse a room of 8 walls and 40 elements, draw its plan and its fullest wall',
    run: roomAfterEdit,
    goal: { ms: 4 },
  },
]

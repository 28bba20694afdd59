// Everything that a screen, an estimate or a question to the crew needs of one measured room:
// its outline, its elements as boxes, and what is missing, contradicts or stands in the wrong place.
// A room is solved here once for an edit: it is never changed in place, so a changed one is a new record.

import type { Plan, Room } from '../records/room.ts'
import { ceilingIssues } from './ceiling-checks.ts'
import { boundsIssues, elementIssues } from './element-checks.ts'
import { type ResolvedElement, resolveElements } from './elements.ts'
import { bySeverity, type RoomIssue } from './issues.ts'
import { outlineIssues } from './outline-checks.ts'
import { overlapIssues } from './overlaps.ts'
import { type SolvedRoom, type SolveOptions, solveRoom } from './solver.ts'

export interface RoomAnalysis {
  room: Room
  solved: SolvedRoom
  /** In the room's order, without those on a missing wall. */
  elements: readonly ResolvedElement[]
  /** Errors first. */
  issues: readonly RoomIssue[]
  /** No issue is an error. */
  complete: boolean
}

export interface PlanAnalysis {
  rooms: readonly RoomAnalysis[]
  issues: readonly RoomIssue[]
  complete: boolean
}

export function analyzeRoom(room: Room, options?: Partial<SolveOptions>): RoomAnalysis {
  const solved = solveRoom(room, options)
  const elements = resolveElements(room, solved)
  const issues = bySeverity([
    ...outlineIssues(room, solved),
    ...elementIssues(room),
    ...boundsIssues(room, elements),
    ...overlapIssues(room, elements),
    ...ceilingIssues(room, solved),
  ])
  return { room, solved, elements, issues, complete: isComplete(issues) }
}

const analyses = new WeakMap<Room, RoomAnalysis>()

/** The same, made once for each record however many ask for it. */
export function analysisOf(room: Room): RoomAnalysis {
  const known = analyses.get(room)
  if (known) return known

  const analysis = analyzeRoom(room)
  analyses.set(room, analysis)
  return analysis
}

export function analyzePlan(plan: Plan, options?: Partial<SolveOptions>): PlanAnalysis {
  const rooms = plan.rooms.map((room) => analyzeRoom(room, options))
  const issues = bySeverity(rooms.flatMap((room) => room.issues))
  return { rooms, issues, complete: isComplete(issues) }
}

export function isComplete(issues: readonly RoomIssue[]): boolean {
  return issues.every(({ severity }) => severity !== 'error')
}

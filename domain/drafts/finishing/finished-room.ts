// A measured room with the finish it gets: what its estimate lines are made from.

import { roundQuantity } from '../../estimate/money.ts'
import { isWetRoom, roomKindOf } from '../../estimate/room-kind.ts'
import type { TechLine } from '../../estimate/tech-lines.ts'
import type { QuantityFormula } from '../../records/estimates.ts'
import type { RoomFinish, WallFinish } from '../../records/finishes.ts'
import type { ProjectRoom } from '../../records/projects.ts'
import type { Room } from '../../records/room.ts'
import type { SegmentPreset } from '../../records/segments.ts'
import type { RoomAnalysis } from '../../room/analysis.ts'
import { analysisOf } from '../../room/analysis.ts'
import { computeQuantity, type QuantityResult } from '../../room/quantities.ts'
import type { OperationResult } from './operation.ts'

/** Below this a wet room is small: the tiler hardly gets in. */
const SMALL_ROOM_M2 = 4

export interface FinishedRoom {
  /** The project's room; lines carry it. */
  id: string
  room: Room
  analysis: RoomAnalysis
  finish: RoomFinish
  preset: SegmentPreset
  /** A bathroom or toilet, by its kind or its name. */
  wet: boolean
  small: boolean
}

export function finishedRoom(
  { id, room }: Pick<ProjectRoom, 'id' | 'room'>,
  finish: RoomFinish,
  preset: SegmentPreset,
): FinishedRoom {
  const analysis = analysisOf(room)
  const wet = isWetRoom({ kind: roomKindOf(room) })
  const areaM2 = computeQuantity(analysis, { formula: 'floor_area', roomId: room.id }).value
  const small = wet && areaM2 !== null && areaM2 < SMALL_ROOM_M2
  return { id, room, analysis, finish, preset, wet, small }
}

/** Lines of a room, and what could not be counted for them. */
export interface RoomTechLines {
  lines: TechLine[]
  warnings: string[]
}

/** A quantity of the room, or of one of its walls. */
export function measured(
  { analysis, room }: FinishedRoom,
  formula: QuantityFormula,
  wallId?: string,
): QuantityResult {
  return computeQuantity(analysis, { formula, roomId: room.id, wallId })
}

/** The wall's own finish, else the room's. */
export function wallFinishOf({ finish }: FinishedRoom, wallId: string): WallFinish {
  const { walls, wallOverrides = {} } = finish
  return (Object.hasOwn(wallOverrides, wallId) && wallOverrides[wallId]) || walls
}

/** Whether any wall gets a finish. */
export function hasFinishedWalls(room: FinishedRoom): boolean {
  return room.room.walls.some(({ id }) => wallFinishOf(room, id).kind !== 'none')
}

/** How much of an operation a line takes: measured later by a formula, or known now. */
type Amount = { formula: QuantityFormula } | { quantity: number; approximate?: boolean }

export function finishingLine(
  { id }: FinishedRoom,
  { op, note }: OperationResult,
  basis: string,
  amount: Amount,
  wallId: string | null = null,
): TechLine {
  const line = { op, roomId: id, wallId, basis, note }
  if ('formula' in amount) return { ...line, formula: amount.formula, quantity: null }
  return {
    ...line,
    formula: null,
    quantity: roundQuantity(amount.quantity),
    ...(amount.approximate && { approximate: true }),
  }
}

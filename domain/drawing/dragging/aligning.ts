// Puts a row of selected elements at one height, spreads them evenly or spaces them by a step.
// Elements are ordered by their axis (a strip's is its middle), placed exactly where the row
// asks if that is free, and each sees the ones before it already moved.

import type { Room, WallElement } from '../../records/room.ts'
import { resolveElement } from '../../room/elements.ts'
import { needsCheck } from '../../room/kinds.ts'
import { type SolvedRoom, solveRoom } from '../../room/solver.ts'
import { placeExact } from './dragging.ts'
import type { PlaceOptions } from './snap-guides.ts'
import { storedAnchor, type WallSpot } from './wall-coordinates.ts'

/** An element's new handle point, as its record stores it. */
export interface ElementMove {
  id: string
  offset: number
  elevation: number
  /** From stretching an LED strip only. */
  width?: number
}

/** All lists follow the row. */
export interface MovePlan {
  moves: ElementMove[]
  /** Moved, but not exactly where asked. */
  adjusted: string[]
  /** Left where they are: no free place. */
  blocked: string[]
}

export type RowMode = { kind: 'height'; elevation?: number } | { kind?: 'step'; step: number }

export function alignRow(
  room: Room,
  wallId: string,
  elementIds: readonly string[],
  mode: RowMode,
  options: PlaceOptions = {},
): MovePlan {
  const solved = options.solved ?? solveRoom(room)
  const row = rowOf(room, solved, wallId, elementIds)
  const first = row[0]
  if (!first) return emptyPlan()

  const target = (item: RowItem, index: number): WallSpot =>
    mode.kind === 'height'
      ? { u: item.handle.u, z: mode.elevation ?? first.handle.z }
      : { u: first.axis + index * mode.step - item.width / 2, z: item.handle.z }
  return placeRow(room, wallId, row, target, { ...options, solved })
}

/** Equal gaps between the axes; the outer two stay. */
export function distribute(
  room: Room,
  wallId: string,
  elementIds: readonly string[],
  options: PlaceOptions = {},
): MovePlan {
  const solved = options.solved ?? solveRoom(room)
  const row = rowOf(room, solved, wallId, elementIds)
  if (row.length < 3) return emptyPlan()

  const first = row[0]!.axis
  const gap = (row.at(-1)!.axis - first) / (row.length - 1)
  const target = (item: RowItem, index: number): WallSpot => ({
    u: Math.round(first + index * gap) - item.width / 2,
    z: item.handle.z,
  })
  return placeRow(room, wallId, row, target, { ...options, solved })
}

interface RowItem {
  element: WallElement
  handle: WallSpot
  /** Of an LED strip, whose handle is its start; 0 for what is held by its centre. */
  width: number
  axis: number
}

function rowOf(
  room: Room,
  solved: SolvedRoom,
  wallId: string,
  elementIds: readonly string[],
): RowItem[] {
  return (room.elements ?? [])
    .filter(({ id, wallId: own }) => own === wallId && elementIds.includes(id))
    .flatMap((element) => {
      const resolved = resolveElement(room, solved, element)
      if (!resolved) return []

      const handle = storedAnchor(element, resolved)
      const width = element.type === 'led' ? resolved.width : 0
      return [{ element, handle, width, axis: handle.u + width / 2 }]
    })
    .sort((a, b) => a.axis - b.axis)
}

function emptyPlan(): MovePlan {
  return { moves: [], adjusted: [], blocked: [] }
}

function placeRow(
  room: Room,
  wallId: string,
  row: readonly RowItem[],
  target: (item: RowItem, index: number) => WallSpot,
  options: PlaceOptions,
): MovePlan {
  const plan = emptyPlan()
  const rowIds = row.map(({ element }) => element.id)
  let current = room
  for (const [index, item] of row.entries()) {
    const { element } = item
    const wanted = target(item, index)
    const placement = placeExact(current, wallId, element, wanted, {
      ...options,
      ignore: rowIds.filter((id) => id !== element.id),
    })
    if (!placement || placement.blocked) {
      plan.blocked.push(element.id)
      continue
    }

    const { offset, elevation, pushed } = placement
    const exact = offset === Math.round(wanted.u) && elevation === Math.round(wanted.z)
    if (pushed || !exact) plan.adjusted.push(element.id)
    const move = { id: element.id, offset, elevation }
    plan.moves.push(move)
    current = applyMoves(current, [move])
  }
  return plan
}

/**
 * The room with the moves written into its elements. `confirm` also marks the ones placed by
 * norms or read from a project as checked: whoever moves them has seen them.
 */
export function applyMoves(
  room: Room,
  moves: readonly ElementMove[],
  { confirm = false }: { confirm?: boolean } = {},
): Room {
  if (moves.length === 0) return room

  const byId = new Map(moves.map((move) => [move.id, move]))
  const elements = (room.elements ?? []).map((element): WallElement => {
    const move = byId.get(element.id)
    if (!move) return element

    const { offset, elevation, width } = move
    return {
      ...element,
      offset,
      elevation,
      ...(width !== undefined && { width }),
      ...(confirm && needsCheck(element) && { confirmed: true }),
    }
  })
  return { ...room, elements }
}

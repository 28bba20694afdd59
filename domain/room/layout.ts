// A flat as one plan: its measured rooms in their places, the doors that join them, and rooms that
// run into each other.

import type { Placement, Room } from '../records/room.ts'
import { DOOR_GAP_MM, type DoorLink, doorConnections } from './door-links.ts'
import { OVERLAP_TOL_MM, outlinesOverlap } from './outlines.ts'
import { type PlacedRoom, placeRoom } from './placement.ts'
import type { SolvedRoom } from './solver.ts'

/** What a partition takes between two rooms. */
export const PARTITION_MM = 120

export interface ApartmentLayout {
  placed: readonly PlacedRoom[]
  /** Ids of rooms without a place. */
  unplaced: readonly string[]
  /** Ids of rooms that have a place and no outline to put there. */
  unbuildable: readonly string[]
  doors: readonly DoorLink[]
  overlaps: readonly (readonly [string, string])[]
}

export interface LayoutOptions {
  /** By room id: places that hold instead of the rooms' own; null takes the room off the plan. */
  placements?: ReadonlyMap<string, Placement | null>
  /** By room id: rooms that are solved already. */
  solved?: ReadonlyMap<string, SolvedRoom>
  doorGapMm?: number
  overlapTolMm?: number
}

export function apartmentLayout(
  rooms: readonly Room[],
  options: LayoutOptions = {},
): ApartmentLayout {
  const placed: PlacedRoom[] = []
  const unplaced: string[] = []
  const unbuildable: string[] = []
  for (const room of rooms) {
    const placement = placementOf(room, options)
    if (!placement) {
      unplaced.push(room.id)
      continue
    }
    const onPlan = placeRoom(room, placement, options.solved?.get(room.id))
    if (onPlan) placed.push(onPlan)
    else unbuildable.push(room.id)
  }
  return {
    placed,
    unplaced,
    unbuildable,
    doors: doorConnections(placed, options.doorGapMm ?? DOOR_GAP_MM),
    overlaps: findOverlaps(placed, options.overlapTolMm ?? OVERLAP_TOL_MM),
  }
}

export function placementOf(room: Room, { placements }: LayoutOptions = {}): Placement | null {
  return (placements?.has(room.id) ? placements.get(room.id) : room.placement) ?? null
}

/** Ids of every two rooms that run into each other, in layout order. */
export function findOverlaps(
  rooms: readonly PlacedRoom[],
  toleranceMm = OVERLAP_TOL_MM,
): [string, string][] {
  return rooms.flatMap((room, i) =>
    rooms
      .slice(i + 1)
      .filter((other) => outlinesOverlap(room.outline, other.outline, toleranceMm))
      .map((other): [string, string] => [room.roomId, other.roomId]),
  )
}

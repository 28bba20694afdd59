// Placing the rooms of a project on the plan of the flat.

import * as v from 'valibot'
import { EntityId, numberBetween } from './fields.ts'
import { ProjectRoom } from './projects.ts'

/** How far from the plan's origin a room may lie along either axis. */
export const PLACEMENT_MAX_MM = 100_000
export const PLACEMENTS_MAX_ROOMS = 200

const PlanMm = numberBetween(-PLACEMENT_MAX_MM, PLACEMENT_MAX_MM)

export const PlacementInput = v.object({
  x: PlanMm,
  y: PlanMm,
  rotationDeg: numberBetween(-3600, 3600),
})
export type PlacementInput = v.InferOutput<typeof PlacementInput>

export const RoomPlacementInput = v.object({
  roomId: EntityId,
  /** Null takes the room off the plan. */
  placement: v.nullable(PlacementInput),
})
export type RoomPlacementInput = v.InferOutput<typeof RoomPlacementInput>

export const PlacementsBody = v.object({
  rooms: v.pipe(
    v.array(RoomPlacementInput),
    v.minLength(1),
    v.maxLength(PLACEMENTS_MAX_ROOMS),
    v.check(
      (rooms) => new Set(rooms.map(({ roomId }) => roomId)).size === rooms.length,
      'Комната повторяется.',
    ),
  ),
})
export type PlacementsBody = v.InferOutput<typeof PlacementsBody>

export const PlacementsResponse = v.object({ rooms: v.array(ProjectRoom) })
export type PlacementsResponse = v.InferOutput<typeof PlacementsResponse>

// A room's built outline alone, for showing it inside a larger picture.

import type { Room } from '../records/room.ts'
import type { SolvedRoom } from '../room/solver.ts'
import { planDrawing } from './plan.ts'
import type { Shape, ShapeRole } from './shapes.ts'

/** Wall thickness of a footprint. */
export const FOOTPRINT_WALL_MM = 60

const FOOTPRINT_ROLES: ReadonlySet<ShapeRole> = new Set([
  'floor',
  'wall',
  'window',
  'window-glass',
  'door',
  'door-swing',
  'opening',
  'riser',
  'riser-sewer',
  'riser-gas',
  'riser-shared',
  'vent',
  'box',
  'hatch',
])

const CEILING_ROLES: ReadonlySet<ShapeRole> = new Set(['ceiling-light', 'ceiling-dot'])

export interface FootprintOptions {
  wallThickness?: number
  /** Shows the ceiling lights too. */
  ceiling?: boolean
}

export function roomFootprint(
  room: Room,
  solved: SolvedRoom,
  { wallThickness = FOOTPRINT_WALL_MM, ceiling = false }: FootprintOptions = {},
): Shape[] {
  const { items } = planDrawing(room, solved, { wallThickness, hideCeiling: !ceiling })
  return items.filter(
    ({ role }) => FOOTPRINT_ROLES.has(role) || (ceiling && CEILING_ROLES.has(role)),
  )
}

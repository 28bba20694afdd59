// How much room a place leaves for the water cabinet. On the floor only the ceiling limits it; over a
// toilet's installation so do the frame below, the boxes beside it and the depth of the drywall box.
// Millimetres; heights are above the floor.

import type { Room, Wall, WallElement } from '../../records/room.ts'
import type { TechPlanPlace } from '../../records/tech-plan.ts'
import type { CabinetMount, CabinetSpaceDoc } from '../../records/water-cabinet.ts'
import { analysisOf } from '../../room/analysis.ts'
import { planToWall, wallPoint } from '../../room/geometry.ts'
import { acceptedElement, PROTRUSION_TYPES, wallHeight } from '../../room/kinds.ts'
import { INSTALLATION_FRAME_HEIGHT, riserDiameter, waterCapableRiser } from '../../room/plumbing.ts'
import { type DesignRoom, findProjectRoom } from '../project-rooms.ts'
import {
  CABINET_CEILING_GAP_MM,
  CABINET_SIDE_GAP_MM,
  INSTALLATION_BOX_DEPTH,
  INSTALLATION_BOX_DEPTH_RISERS,
  INSTALLATION_SHELF_MM,
} from './dimensions.ts'

/** Null where nothing limits a size, or nobody measured it. */
export interface CabinetSpace {
  mount: CabinetMount
  bottomMm: number
  widthMm: number | null
  heightMm: number | null
  depthMm: number | null
}

/** How far from a toilet, along and across its wall, a riser still stands behind it. */
export const RISER_NEAR_TOILET_MM = 600
/** Free on a wall that nobody measured. */
export const UNKNOWN_TOILET_WALL_MM = 800

/** The bottom of a cabinet over an installation. */
export function overInstallationElevation(space?: CabinetSpaceDoc): number {
  return (space?.frameHeightMm ?? INSTALLATION_FRAME_HEIGHT) + INSTALLATION_SHELF_MM
}

/** What a cabinet mounted so may take at this place; `space` is what the crew measured there. */
export function cabinetSpace(
  rooms: readonly DesignRoom[],
  place: TechPlanPlace,
  mount: CabinetMount,
  space?: CabinetSpaceDoc,
): CabinetSpace {
  const room = findProjectRoom(rooms, place.roomId)?.room
  const wall = room?.walls.find(({ id }) => id === place.wallId)
  const top = room && (wall ? wallHeight(room, wall) : room.ceilingHeight)
  const usableTop = top === undefined ? null : Math.max(0, top - CABINET_CEILING_GAP_MM)
  if (mount === 'floor') {
    return { mount, bottomMm: 0, widthMm: null, heightMm: usableTop, depthMm: null }
  }

  const bottomMm = overInstallationElevation(space)
  const risersBehind =
    room !== undefined &&
    waterRisers(room).some((riser) => standsBehind(room, riser, place.wallId, place.offset))
  return {
    mount,
    bottomMm,
    widthMm: room
      ? Math.max(0, freeSpan(room, wall, place.offset) - 2 * CABINET_SIDE_GAP_MM)
      : null,
    heightMm: usableTop === null ? null : Math.max(0, usableTop - bottomMm),
    depthMm:
      space?.boxDepthMm ?? (risersBehind ? INSTALLATION_BOX_DEPTH_RISERS : INSTALLATION_BOX_DEPTH),
  }
}

/** The room's risers that water can be taken from, as far as their place is known. */
export function waterRisers(room: Room): WallElement[] {
  return (room.elements ?? []).filter(
    (element) =>
      waterCapableRiser(element) && acceptedElement(element) && element.offset !== undefined,
  )
}

/** Whether the riser stands on this wall, or round the corner and near this point of it. */
export function standsBehind(room: Room, riser: WallElement, wallId: string, at: number): boolean {
  if (riser.wallId === wallId) return true

  const order = room.walls.map(({ id }) => id)
  const index = order.indexOf(wallId)
  const neighbours = [order.at(index - 1), order[(index + 1) % order.length]]
  if (index < 0 || !neighbours.includes(riser.wallId)) return false

  const { walls } = analysisOf(room).solved
  const wall = walls.find((solved) => solved.wallId === wallId)
  const riserWall = walls.find((solved) => solved.wallId === riser.wallId)
  if (!wall || !riserWall) return false

  const radius = riserDiameter(riser) / 2
  const centre = wallPoint(riserWall, (riser.offset ?? 0) + radius, radius)
  const { u, v } = planToWall(wall, centre)
  return Math.abs(u - at) <= RISER_NEAR_TOILET_MM && v <= RISER_NEAR_TOILET_MM
}

/** The stretch of the wall around this point between the boxes and ducts that stand out of it. */
function freeSpan(room: Room, wall: Wall | undefined, at: number): number {
  if (!wall?.length) return UNKNOWN_TOILET_WALL_MM

  const { solved, elements } = analysisOf(room)
  let from = 0
  let to = solved.walls.find(({ wallId }) => wallId === wall.id)?.length ?? wall.length
  for (const { element, offset, width, assumed } of elements) {
    const limits =
      element.wallId === wall.id &&
      PROTRUSION_TYPES.includes(element.type) &&
      !assumed.includes('offset')
    if (!limits) continue
    if (offset + width <= at) from = Math.max(from, offset + width)
    else if (offset >= at) to = Math.min(to, offset)
  }
  return Math.max(0, to - from)
}

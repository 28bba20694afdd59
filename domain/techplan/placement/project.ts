// Proposals for all rooms of a project.
// Proposals are not stored: a choice travels as ids, and the same rooms give the same ids again. Make
// those of all rooms before any are applied, for what one room gets changes what the others need.

import type { DesignRoom } from '../../design/project-rooms.ts'
import type { ProposalCategory } from '../../records/tech-plan-exchange.ts'
import { cabinetCtx, type FlatOptions } from './cabinet-context.ts'
import { placeRoomPoints, type RoomProposals } from './room-points.ts'

export interface ProjectPlacementOptions extends FlatOptions {
  /** Absent means all. */
  categories?: readonly ProposalCategory[]
  /** What the designer's project says about each room, by project-room id: `designHintsByRoom`. */
  hints?: Readonly<Record<string, readonly string[]>>
}

/** What each room lacks, in the order of the rooms. */
export function autoPlaceProject(
  rooms: readonly DesignRoom[],
  { hints = {}, ...options }: ProjectPlacementOptions,
): RoomProposals[] {
  const flat = cabinetCtx(rooms, options)
  return rooms.map((room) => {
    const designHints = Object.hasOwn(hints, room.id) ? hints[room.id] : undefined
    return placeRoomPoints(room, { ...options, designHints }, flat)
  })
}

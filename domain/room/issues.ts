// One open question about a room, and how its message begins.

import type { Room } from '../records/room.ts'

export type IssueCode =
  | 'room_too_few_walls'
  | 'diagonal_invalid'
  | 'wall_length_missing'
  | 'room_not_closed'
  | 'angles_inconsistent'
  | 'measurements_inconsistent'
  | 'contour_self_intersecting'
  | 'wall_length_derived'
  | 'ceiling_height_missing'
  | 'element_wall_missing'
  | 'element_unconfirmed'
  | 'element_field_missing'
  | 'radiator_work_missing'
  | 'element_out_of_bounds'
  | 'elements_overlap'
  | 'ceiling_light_out_of_room'
  | 'ceiling_light_near_wall'
  | 'photo_suggestion'
  | 'points_unchecked'

export type IssueSeverity = 'error' | 'warning' | 'info'

/** What to fill in or measure again to settle an issue. */
export type IssueField =
  'length' | 'diagonal' | 'ceilingHeight' | 'offset' | 'width' | 'height' | 'elevation' | 'depth'

export interface RoomIssue {
  code: IssueCode
  severity: IssueSeverity
  roomId: string
  wallId?: string
  elementId?: string
  ceilingLightId?: string
  suggestionId?: string
  field?: IssueField
  data?: Record<string, number>
  /** To the crew; begins with the room's name. */
  message: string
}

/** Boxes may pass a wall's ends, its top or one another by this much without a question. */
export const ELEMENT_TOLERANCE_MM = 10

const SEVERITY_RANK: Record<IssueSeverity, number> = { error: 0, warning: 1, info: 2 }

/** How the crew counts a wall: the first one is 1. */
export function wallNumber(room: Room, wallId: string): number {
  return room.walls.findIndex(({ id }) => id === wallId) + 1
}

/** Begins a message about one wall: «Кухня, стена 2: ». */
export function wallPrefix(room: Room, wallId: string): string {
  return `${room.name}, стена ${wallNumber(room, wallId)}: `
}

/** Errors first; issues of one severity keep the order in which they were found. */
export function bySeverity(issues: readonly RoomIssue[]): RoomIssue[] {
  return [...issues].sort((a, b) => SEVERITY_RANK[a.severity] - SEVERITY_RANK[b.severity])
}

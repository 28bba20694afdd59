// Where the answer to a question about a room is given: a tab, a wall or an element.

import type { RoomIssue } from '@crew/domain/room/issues'

export type SizeField = 'offset' | 'width' | 'height' | 'elevation' | 'depth'

type IssueTarget =
  | { kind: 'elements' }
  | { kind: 'ceiling'; lightId: string }
  | { kind: 'wall'; wallId: string }
  /** `focus` names a block of the measure tab. */
  | { kind: 'measure'; focus: string }
  | { kind: 'element'; elementId: string; field?: SizeField }

export function issueTarget(issue: RoomIssue): IssueTarget {
  const { code, ceilingLightId, wallId, elementId, field } = issue
  if (code === 'points_unchecked') return { kind: 'elements' }
  if (ceilingLightId) return { kind: 'ceiling', lightId: ceilingLightId }
  if (code === 'photo_suggestion' && wallId) return { kind: 'wall', wallId }
  if (!elementId) return { kind: 'measure', focus: measureFocus(issue) }

  const isSize =
    field !== undefined && field !== 'ceilingHeight' && field !== 'length' && field !== 'diagonal'
  return { kind: 'element', elementId, ...(isSize && { field }) }
}

/** The block of the measure tab in which a wall is measured. */
export function wallBlock(wallId: string): string {
  return `wall:${wallId}`
}

function measureFocus({ field, wallId }: RoomIssue): string {
  if (field === 'ceilingHeight') return 'ceiling'
  if (field === 'length' && wallId) return wallBlock(wallId)
  return field === 'diagonal' ? 'diagonals' : 'walls'
}

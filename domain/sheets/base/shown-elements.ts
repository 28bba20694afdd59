// Which elements of a room stand on drawing sheets.

import type { WallElement } from '../../records/room.ts'
import type { ResolvedElement } from '../../room/elements.ts'
import { acceptedElement, isPointType } from '../../room/kinds.ts'
import { isLengthKnown } from './known-lengths.ts'

/**
 * Whether crews see the element on sheets. Unconfirmed readings from photos stay off them, as off the
 * quantities and pipes; electrical and low-voltage points show, since circuits and schemes count them.
 */
export function isOnSheets(element: WallElement): boolean {
  return acceptedElement(element) || isPointType(element.type) || element.type === 'led'
}

/** Elements may pass the end of their wall by this many millimetres: no measurement is perfect. */
const OVERHANG = 500

/** Whether a mistyped size puts the element beside its wall, where sheets show something else. */
export function isBesideWall({ wall, offset, width, assumed }: ResolvedElement): boolean {
  if (!isLengthKnown(wall)) return false

  const measuredWidth = assumed.includes('width') ? 0 : width
  return offset > wall.length || offset + measuredWidth > wall.length + OVERHANG
}

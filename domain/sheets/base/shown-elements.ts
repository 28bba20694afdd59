// Which elements of a room stand on drawing sheets.

import type { WallElement } from '../../records/room.ts'
import { acceptedElement, isPointType } from '../../room/kinds.ts'

/**
 * Whether crews see the element on sheets. Unconfirmed readings from photos stay off them, as off the
 * quantities and pipes; electrical and low-voltage points show, since circuits and schemes count them.
 */
export function isOnSheets(element: WallElement): boolean {
  return acceptedElement(element) || isPointType(element.type) || element.type === 'led'
}

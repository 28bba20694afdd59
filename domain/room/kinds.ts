// What the rest of the package asks of a room's records: which group an element kind belongs to,
// where an item came from, whether it counts, how high a wall is.
// An unconfirmed reading from a photo counts nowhere; one placed by norms or by a designer's
// project counts and waits for the crew's check.

import type { ElementType, Room, Source, SourceKind, Wall } from '../records/room.ts'
import { ELEMENT_KINDS, kindsWhere } from './element-kinds.ts'

/** Small fittings, measured to their centre. */
export const POINT_TYPES = kindsWhere('point')

/** Elements that cut through the wall. */
export const OPENING_TYPES = kindsWhere('opening')

/** Openings through which one walks. */
export const DOORWAY_TYPES = kindsWhere('walkedThrough')

/** Elements that stand out of the wall and take floor area. */
export const PROTRUSION_TYPES = kindsWhere('standsOut')

/** Sources whose items wait for the crew's check. */
export const CHECK_SOURCES: readonly SourceKind[] = ['norm_auto', 'design_ai']

/** The height in millimetres of a wall that has none of its own, in a room without a ceiling height. */
export const FALLBACK_WALL_HEIGHT = 2700

interface Sourced {
  source?: Source | undefined
}

interface Confirmable extends Sourced {
  confirmed?: boolean | undefined
}

export function isPointType(type: ElementType): boolean {
  return ELEMENT_KINDS[type].point
}

/** Whether the offset of this kind is measured to the element's centre, not to its left edge. */
export function isCenteredType(type: ElementType): boolean {
  return ELEMENT_KINDS[type].measuredToCentre
}

export function wallHeight(room: Room, wall: Wall): number | undefined {
  return wall.height ?? room.ceilingHeight
}

export function sourceOf(item: Sourced): Source {
  return item.source ?? { kind: 'measured' }
}

/** Whether the crew has yet to check an item placed by norms or by a designer's project. */
export function needsCheck(item: Confirmable): boolean {
  return item.confirmed !== true && CHECK_SOURCES.includes(sourceOf(item).kind)
}

/** Whether the element counts: all do but the unconfirmed readings from photos. */
export function acceptedElement(element: Confirmable): boolean {
  return element.confirmed === true || sourceOf(element).kind !== 'photo_ai'
}

// The guides to which a dragged element snaps: clearances from corners and openings, other
// elements' axes and heights, usual mounting heights. Millimetres on the wall.
// A guide has the value that the element's handle takes and the line that the screen shows.

import type { Room, WallElement } from '../../records/room.ts'
import { ELEMENT_GENITIVES, elementName } from '../../room/element-names.ts'
import { resolveElement } from '../../room/elements.ts'
import { DOORWAY_TYPES } from '../../room/kinds.ts'
import type { SolvedRoom } from '../../room/solver.ts'
import { typicalHeights } from '../../room/typical-heights.ts'
import {
  boxOf,
  elementAnchor,
  isDraggableType,
  type WallBox,
  type WallObstacle,
  type WallSize,
  type WallSpot,
} from './wall-coordinates.ts'

export interface PlaceOptions {
  /** The room's outline; solved again when absent. */
  solved?: SolvedRoom
  /** Grid of positions; 10 by default, 0 for whole millimetres. */
  step?: number
  /** How near a guide catches the element; nothing snaps without it. */
  tolerance?: number
  /** Elements that give no guides. */
  ignore?: readonly string[]
  apronBottom?: number
  apronTop?: number
}

/** A guide that a placement used. */
export interface Snap {
  axis: 'u' | 'z'
  /** Where the guide line lies. */
  at: number
  kind: 'corner' | 'edge' | 'neighbour' | 'center' | 'height'
  label: string
  /** The obstacle or element that gives the guide. */
  refId?: string
}

export interface Guide {
  /** What the element's handle gets on this axis. */
  value: number
  snap: Snap
}

/** A wall and what stands on it, as every placement needs it. */
export interface WallSite {
  room: Room
  solved: SolvedRoom
  wallId: string
  size: WallSize
  obstacles: readonly WallObstacle[]
  options: PlaceOptions
}

/** Another draggable element of the wall. */
export interface Neighbour {
  element: WallElement
  handle: WallSpot
  box: WallBox
}

/** From the corner to the element's frame. */
const CORNER_CLEARANCE = 150
/** From a door or opening to the element's centre; a switch stands nearer to the hand. */
const DOOR_CLEARANCE = 300
const SWITCH_DOOR_CLEARANCE = 200
/** From a window, radiator or box to the element's frame. */
const EDGE_CLEARANCE = 100

/** Every draggable element of the wall but the one being moved. */
export function neighbours(site: WallSite, movedId: string): Neighbour[] {
  const { room, solved, wallId, options } = site
  return (room.elements ?? []).flatMap((other) => {
    if (other.wallId !== wallId || other.id === movedId) return []
    if (!isDraggableType(other.type) || options.ignore?.includes(other.id)) return []

    const resolved = resolveElement(room, solved, other)
    if (!resolved) return []
    return [{ element: other, handle: elementAnchor(other, resolved), box: boxOf(resolved) }]
  })
}

/** Guides along the wall for an element whose box is `box`. */
export function guidesU(
  site: WallSite,
  element: WallElement,
  box: WallBox,
  others: readonly Neighbour[],
): Guide[] {
  const width = box.u1 - box.u0
  if (element.type === 'led') return stripGuides(site, width, others)

  const half = width / 2
  const { length } = site.size
  const corner = `${CORNER_CLEARANCE} от угла`
  return [
    guideU(CORNER_CLEARANCE + half, 'corner', corner),
    guideU(length - CORNER_CLEARANCE - half, 'corner', corner),
    ...others
      .filter((other) => other.element.type !== 'led')
      .map(({ element: other, handle }) =>
        guideU(handle.u, 'neighbour', `ось: ${elementName(other)}`, other.id),
      ),
    ...site.obstacles.flatMap((obstacle) => obstacleGuides(element, half, obstacle)),
  ]
}

/** A guide that lies where the element's handle goes. */
export function guideU(value: number, kind: Snap['kind'], label: string, refId?: string): Guide {
  return {
    value,
    snap: { axis: 'u', at: value, kind, label, ...(refId !== undefined && { refId }) },
  }
}

/** Clearances beside one obstacle. A fixture keeps none; it only centres itself on windows. */
function obstacleGuides(element: WallElement, half: number, obstacle: WallObstacle): Guide[] {
  const { id, kind, u0, u1 } = obstacle
  const isPlumbing = element.type === 'plumbing'
  const guides: Guide[] = []
  if (kind === 'window') guides.push(guideU((u0 + u1) / 2, 'center', 'центр окна', id))
  if (isPlumbing) return guides

  const isDoorway = DOORWAY_TYPES.includes(kind)
  const doorway = element.type === 'switch' ? SWITCH_DOOR_CLEARANCE : DOOR_CLEARANCE
  const clearance = isDoorway ? doorway : EDGE_CLEARANCE
  const away = isDoorway ? clearance : clearance + half
  const label = `${clearance} от ${ELEMENT_GENITIVES[kind]}`
  guides.push(guideU(u0 - away, 'edge', label, id), guideU(u1 + away, 'edge', label, id))
  return guides
}

/** An LED strip runs from edge to edge: its own ends meet corners, obstacles and other strips. */
function stripGuides(
  { size, obstacles }: WallSite,
  width: number,
  others: readonly Neighbour[],
): Guide[] {
  const startAt = guideU
  const endAt = (at: number, kind: Snap['kind'], label: string, refId?: string): Guide => ({
    ...guideU(at, kind, label, refId),
    value: at - width,
  })

  return [
    startAt(0, 'corner', 'от угла'),
    endAt(size.length, 'corner', 'до угла'),
    ...others
      .filter(({ element }) => element.type === 'led')
      .flatMap(({ element: { id }, box: { u0, u1 } }) => [
        startAt(u0, 'neighbour', 'начало ленты', id),
        endAt(u1, 'neighbour', 'конец ленты', id),
        startAt(u1, 'neighbour', 'конец ленты', id),
      ]),
    ...obstacles.flatMap(({ id, kind, u0, u1 }) => {
      const label = `край ${ELEMENT_GENITIVES[kind]}`
      return [startAt(u1, 'edge', label, id), endAt(u0, 'edge', label, id)]
    }),
  ]
}

/** Usual mounting heights, then the heights of comparable neighbours. */
export function guidesZ(
  { room, size, options }: WallSite,
  element: WallElement,
  others: readonly Neighbour[],
): Guide[] {
  const usual = typicalHeights(room, element, { ...options, wallHeight: size.height })
  return [
    ...usual.map(
      ({ z, label }): Guide => ({
        value: z,
        snap: { axis: 'z', at: z, kind: 'height', label },
      }),
    ),
    ...others
      .filter((other) => sharesHeights(element, other.element))
      .map(
        ({ element: other, handle }): Guide => ({
          value: handle.z,
          snap: {
            axis: 'z',
            at: handle.z,
            kind: 'neighbour',
            label: `высота: ${elementName(other)}`,
            refId: other.id,
          },
        }),
      ),
  ]
}

/** Strips line up with strips, points with points; a fixture's height is nobody's guide. */
function sharesHeights(a: WallElement, b: WallElement): boolean {
  if (a.type === 'plumbing' || b.type === 'plumbing') return false
  return (a.type === 'led') === (b.type === 'led')
}

/** The guides within reach, nearest first; equally near ones keep their order. */
export function nearestGuides(guides: readonly Guide[], x: number, reach: number): Guide[] {
  const away = ({ value }: Guide): number => Math.abs(value - x)
  return guides.filter((guide) => away(guide) <= reach).sort((a, b) => away(a) - away(b))
}

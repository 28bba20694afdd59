// Where a finger is on a wall and what it touches. Millimetres in three frames:
// wall (u along it from its start corner, v into the room, z above the floor), plan, and the
// elevation drawing (x = u, y = wall height − z).
//
// The handle point of an element is what a drag moves: the centre of a point, the outlets'
// centre of a fixture, the start and bottom of an LED strip.

import type { ElementType, Room, WallElement } from '../../records/room.ts'
import { type DragObstacle, ELEMENT_KINDS, kindsWhere } from '../../room/element-kinds.ts'
import { type ResolvedElement, resolveElement } from '../../room/elements.ts'
import { clamp, type Vec2 } from '../../room/geometry.ts'
import { acceptedElement, FALLBACK_WALL_HEIGHT, isPointType, wallHeight } from '../../room/kinds.ts'
import { outletsElevation } from '../../room/plumbing.ts'
import type { SolvedRoom } from '../../room/solver.ts'

export interface WallSize {
  length: number
  height: number
}

export interface WallSpot {
  u: number
  z: number
}

/** Left and right edge along the wall, bottom and top above the floor. */
export interface WallBox {
  u0: number
  u1: number
  z0: number
  z1: number
}

/** Something that an element may not be dragged onto. */
export interface WallObstacle extends WallBox {
  id: string
  kind: DragObstacle
}

export interface ElevationHit {
  elementId: string
  /** An end of an LED strip, by which it is stretched, or the element itself. */
  part: 'body' | 'start' | 'end'
}

export const DRAGGABLE_TYPES = kindsWhere('draggable')

export function isDraggableType(type: ElementType): boolean {
  return ELEMENT_KINDS[type].draggable
}

export function wallSize(room: Room, solved: SolvedRoom, wallId: string): WallSize | null {
  const wall = room.walls.find(({ id }) => id === wallId)
  const solvedWall = solved.walls.find((other) => other.wallId === wallId)
  if (!wall || !solvedWall) return null

  return { length: solvedWall.length, height: wallHeight(room, wall) ?? FALLBACK_WALL_HEIGHT }
}

export function wallToElevation(size: WallSize, { u, z }: WallSpot): Vec2 {
  return { x: u, y: size.height - z }
}

export function elevationToWall(size: WallSize, { x, y }: Vec2): WallSpot {
  return { u: x, z: size.height - y }
}

/** The element's handle point, for a resolved one as it is drawn. */
export function elementAnchor(element: WallElement, resolved?: ResolvedElement | null): WallSpot {
  if (resolved) {
    const { offset, width, elevation, height, center } = resolved
    const middle = offset + width / 2
    if (element.type === 'led') return { u: offset, z: elevation }
    if (element.type === 'plumbing') return { u: center ?? middle, z: outletsElevation(element) }
    if (isPointType(element.type)) return { u: middle, z: elevation + height / 2 }
  }
  return { u: element.offset ?? 0, z: element.elevation ?? 0 }
}

/**
 * The handle point with the height that the record stores. A point low above the floor is drawn
 * higher than it is; a move along the wall must not write that height back.
 */
export function storedAnchor(element: WallElement, resolved: ResolvedElement | null): WallSpot {
  const { u, z } = elementAnchor(element, resolved)
  return { u, z: element.elevation ?? z }
}

export function boxOf({ offset, width, elevation, height }: ResolvedElement): WallBox {
  return { u0: offset, u1: offset + width, z0: elevation, z1: elevation + height }
}

/** The box of the element if its handle stood at `point`; null when its wall is missing. */
export function elementBox(
  room: Room,
  solved: SolvedRoom,
  element: WallElement,
  point: WallSpot,
  width?: number,
): WallBox | null {
  const moved: WallElement = {
    ...element,
    offset: Math.max(0, Math.round(point.u)),
    elevation: Math.max(0, Math.round(point.z)),
  }
  if (width !== undefined) moved.width = Math.max(1, Math.round(width))
  const resolved = resolveElement(room, solved, moved)
  return resolved && boxOf(resolved)
}

/** The wall's resolved elements in the room's order. */
function elementsOnWall(room: Room, solved: SolvedRoom, wallId: string): ResolvedElement[] {
  return (room.elements ?? [])
    .filter((element) => element.wallId === wallId)
    .flatMap((element) => resolveElement(room, solved, element) ?? [])
}

export function wallObstacles(room: Room, solved: SolvedRoom, wallId: string): WallObstacle[] {
  return elementsOnWall(room, solved, wallId).flatMap((resolved) => {
    const { element } = resolved
    const kind = ELEMENT_KINDS[element.type].obstacle
    return kind && acceptedElement(element) ? [{ id: element.id, kind, ...boxOf(resolved) }] : []
  })
}

/** A strip is hit this far from its middle line, however thin it is. */
const LED_REACH = 40

/** Which draggable element a touch means: the nearest within reach, then the smallest. */
export function hitElevation(
  room: Room,
  solved: SolvedRoom,
  wallId: string,
  point: WallSpot,
  reach: number,
): ElevationHit | null {
  const candidates = elementsOnWall(room, solved, wallId)
    .filter(({ element }) => isDraggableType(element.type))
    .map((resolved) => {
      const box = boxOf(resolved)
      const { type } = resolved.element
      return {
        resolved,
        distance: distanceTo(box, point, type === 'led'),
        rank: isPointType(type) ? 0 : type === 'plumbing' ? 1 : 2,
        area: resolved.width * resolved.height,
      }
    })
    .filter(({ distance }) => distance <= reach)

  let best = candidates[0]
  if (!best) return null
  for (const candidate of candidates) {
    const nearer = best.distance - candidate.distance
    const preferred =
      candidate.rank < best.rank || (candidate.rank === best.rank && candidate.area < best.area)
    if (nearer > 1e-6 || (nearer >= -1e-6 && preferred)) best = candidate
  }
  return { elementId: best.resolved.element.id, part: touchedPart(best.resolved, point, reach) }
}

function distanceTo({ u0, u1, z0, z1 }: WallBox, { u, z }: WallSpot, isLed: boolean): number {
  const pad = isLed ? Math.max(0, LED_REACH - (z1 - z0) / 2) : 0
  const du = Math.max(u0 - u, 0, u - u1)
  const dz = Math.max(z0 - pad - z, 0, z - z1 - pad)
  return Math.hypot(du, dz)
}

function touchedPart(
  { element, offset, width }: ResolvedElement,
  { u }: WallSpot,
  reach: number,
): ElevationHit['part'] {
  if (element.type !== 'led') return 'body'

  const endReach = clamp(reach, 30, width / 3)
  if (Math.abs(u - offset) <= endReach) return 'start'
  if (Math.abs(u - (offset + width)) <= endReach) return 'end'
  return 'body'
}

// The rooms of a flat that can be wired, and the points in them that cables reach.
// A room has two ids: `pr` is the project's, which groups, runs and boxes speak of; `roomId` is the
// measured room's own, which the flat's plan and its lanes speak of. Millimetres.

import type { CeilingLightKind, Room } from '../../records/room.ts'
import { analysisOf } from '../../room/analysis.ts'
import { ceilingLights } from '../../room/ceiling.ts'
import type { ResolvedElement } from '../../room/elements.ts'
import { clamp, type Vec2, wallPoint } from '../../room/geometry.ts'
import { wallHeight } from '../../room/kinds.ts'
import type { ApartmentLayout } from '../../room/layout.ts'
import { Perimeter } from '../../room/perimeter.ts'
import type { PlacedRoom, PlacedWall } from '../../room/placement.ts'
import { DEFAULT_ROUTE_CEILING } from '../../routes/routes.ts'
import type { DesignRoom } from '../project-rooms.ts'

/** Lengths that differ by less are equal: a moved flat carries the noise of its new coordinates. */
export const SAME_MM = 0.01

/** Half a box: what is marked or made up hangs this far from a corner, into which no cable could lead. */
const FROM_CORNER_MM = 50

/** A room that lies on the flat's plan. */
export interface WiringRoom {
  pr: string
  roomId: string
  room: Room
  placed: PlacedRoom
  elements: readonly ResolvedElement[]
  /** Of its walls as they are placed. */
  perimeter: Perimeter
}

const ELEMENT_KINDS = ['socket', 'switch', 'light', 'lowvoltage'] as const
type ElementKind = (typeof ELEMENT_KINDS)[number]

export interface WiringPoint {
  id: string
  pr: string
  roomId: string
  wallId: string
  /** The middle of the point along its wall. */
  offset: number
  /** Of a ceiling light, into the room. */
  distance?: number
  /** The middle of the point above the floor. */
  elevation: number
  kind: ElementKind | 'ceiling'
  ceiling?: true
  ceilingKind?: CeilingLightKind
  /** Height of the ceiling at its wall. */
  ceilingMm: number
}

/** The rooms that lie on the plan, in project order. */
export function wiringRooms(rooms: readonly DesignRoom[], layout: ApartmentLayout): WiringRoom[] {
  const placedRooms = new Map(layout.placed.map((placed) => [placed.roomId, placed]))
  return rooms.flatMap(({ id, room }): WiringRoom[] => {
    const placed = placedRooms.get(room.id)
    if (!placed) return []
    const { elements } = analysisOf(room)
    const perimeter = new Perimeter(placed.walls)
    return [{ pr: id, roomId: room.id, room, placed, elements, perimeter }]
  })
}

/** The sockets, switches, lights and low-voltage points of a room's walls, then its ceiling lights. */
export function pointsOf(room: WiringRoom): WiringPoint[] {
  const { pr, roomId } = room
  const onWalls = room.elements.flatMap((resolved): WiringPoint[] => {
    const { element, offset, width, elevation, height, center } = resolved
    const kind = ELEMENT_KINDS.find((type) => type === element.type)
    if (!kind) return []
    const wall = wallOf(room, element.wallId)
    const middle = center ?? offset + width / 2
    return [
      {
        id: element.id,
        pr,
        roomId,
        wallId: element.wallId,
        offset: wall ? hungOn(wall, middle) : middle, // no cable reaches what is said to be in a corner
        elevation: Math.round(elevation + height / 2),
        kind,
        ceilingMm: ceilingAt(room.room, element.wallId),
      },
    ]
  })
  const onCeiling = ceilingLights(room.room)
    .filter(({ wallId }) => wallOf(room, wallId))
    .map(({ id, kind, wallId, offset, distance }): WiringPoint => {
      const ceilingMm = ceilingAt(room.room, wallId)
      return {
        id,
        pr,
        roomId,
        wallId,
        offset,
        distance,
        elevation: ceilingMm,
        kind: 'ceiling',
        ceiling: true,
        ceilingKind: kind,
        ceilingMm,
      }
    })
  return [...onWalls, ...onCeiling]
}

export function ceilingAt(room: Room, wallId: string): number {
  const wall = room.walls.find(({ id }) => id === wallId)
  return (wall && wallHeight(room, wall)) ?? DEFAULT_ROUTE_CEILING
}

export function wallOf({ placed }: WiringRoom, wallId: string): PlacedWall | undefined {
  return placed.walls.find((wall) => wall.wallId === wallId)
}

/** Where a point lies on the flat's plan; null when its wall does not. */
export function planPoint(
  room: WiringRoom,
  { wallId, offset, distance = 0 }: Pick<WiringPoint, 'wallId' | 'offset' | 'distance'>,
): Vec2 | null {
  const wall = wallOf(room, wallId)
  return wall ? wallPoint(wall, clamp(offset, 0, wall.length), distance) : null
}

/** An offset, held to where something can hang on the wall. */
export function hungOn({ length }: PlacedWall, offset: number): number {
  return clamp(
    offset,
    Math.min(FROM_CORNER_MM, length / 2),
    Math.max(length - FROM_CORNER_MM, length / 2),
  )
}

export function wholeMm({ x, y }: Vec2): Vec2 {
  // + 0 turns a negative zero into a plain one.
  return { x: Math.round(x) + 0, y: Math.round(y) + 0 }
}

// What a plan sheet draws as one unit: the whole flat with every room in its place, or one room alone in
// its own frame. Plan millimetres; the plan's axes become the sheet's without turning or mirroring.
//
//   pad ┌─────────┬───────┐ pad
//       │ kitchen │ hall  │        bounds: around the inner faces of all walls
//       ├─────────┴───┬───┘
//       │ living room │
//       └─────────────┘

import type { Room } from '../../records/room.ts'
import type { DoorLink } from '../../room/door-links.ts'
import type { ResolvedElement } from '../../room/elements.ts'
import type { Vec2 } from '../../room/geometry.ts'
import { type Box, bbox } from '../../room/outlines.ts'
import { type PlacedRoom, type PlacedWall, unplacePoint } from '../../room/placement.ts'
import type { SolvedRoom } from '../../room/solver.ts'

/** The thickness of outer walls: rooms are measured from the inside, so nobody knows it. */
export const PLAN_WALL_MM = 150

/** Sheet millimetres left around a block for its dimension chains and callouts. */
const FLAT_MARGIN = 25
const ROOM_MARGIN = 17

export interface BlockRoom {
  /** Project-room id, by which technical plans name rooms. Door links name them by `room.id`. */
  id: string
  room: Room
  /** Shown in the room and in the schedule of rooms. */
  number: number
  /** A bathroom or a toilet. */
  wet: boolean
  solved: SolvedRoom
  elements: readonly ResolvedElement[]
  /** In the block's frame. */
  placed: PlacedRoom
}

export interface PlanBlock {
  /** In drawing order. */
  rooms: readonly BlockRoom[]
  /** Rooms stand in their places on the flat's plan; else there is one, in its own frame. */
  apartment: boolean
  doors: readonly DoorLink[]
  bounds: Box
}

/** A block's size on the sheet. */
export interface BlockExtent {
  w: number
  h: number
  /** The margin on each side, part of `w` and `h`. */
  pad: number
}

export function blockOf(
  rooms: readonly BlockRoom[],
  apartment: boolean,
  doors: readonly DoorLink[] = [],
): PlanBlock {
  const bounds = bbox(rooms.flatMap(({ placed }) => placed.outline))
  return { rooms, apartment, doors, bounds }
}

/** The margin around a block drawn at 1:`scale`. */
export function blockPad({ apartment }: Pick<PlanBlock, 'apartment'>, scale: number): number {
  return PLAN_WALL_MM / scale + (apartment ? FLAT_MARGIN : ROOM_MARGIN)
}

export function blockExtent(block: PlanBlock, scale: number): BlockExtent {
  return extentOf(block.bounds, blockPad(block, scale), scale)
}

/** `blockExtent` of a room that is drawn alone. */
export function roomPlanExtent(solved: SolvedRoom, scale: number): BlockExtent {
  return extentOf(bbox(solved.corners), blockPad({ apartment: false }, scale), scale)
}

function extentOf({ minX, minY, maxX, maxY }: Box, pad: number, scale: number): BlockExtent {
  return { w: (maxX - minX) / scale + 2 * pad, h: (maxY - minY) / scale + 2 * pad, pad }
}

/** The room on a plan of its own: corner 0 at the origin, wall 0 along the x axis. */
export function placedInPlace(room: Room, solved: SolvedRoom): PlacedRoom {
  const { corners } = solved
  const walls = solved.walls.map(
    ({ wallId, start, end, dir, normal, fittedLength }, index): PlacedWall => ({
      wallId,
      index,
      start: corners[index] ?? start,
      end: corners[(index + 1) % corners.length] ?? end,
      dir,
      normal,
      length: fittedLength,
    }),
  )
  const placement = { x: 0, y: 0, rotationDeg: 0 }
  return { roomId: room.id, room, solved, placement, outline: [...corners], walls }
}

/** A point of the flat's plan, as cables and pipes are routed on it, in the block's own frame. */
export function fromFlat({ apartment, rooms }: PlanBlock, point: Vec2): Vec2 {
  const place = rooms[0]?.room.placement
  return apartment || !place ? point : unplacePoint(point, place)
}

/** The room's wall with this index, as elements name it. */
export function wallAt({ placed }: BlockRoom, index: number): PlacedWall | undefined {
  return placed.walls.find((wall) => wall.index === index)
}

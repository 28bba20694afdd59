// A measured room on the flat's plan: its outline is turned about corner 0 and moved.
// Millimetres with the y axis up; angles in degrees, counter-clockwise.

import type { Placement, Room } from '../records/room.ts'
import { add, type Polygon, rad, sub, type Vec2, type WallLine } from './geometry.ts'
import { type SolvedRoom, solveRoom } from './solver.ts'

export interface PlacedWall extends WallLine {
  wallId: string
  index: number
  end: Vec2
  /** As fitted. */
  length: number
}

export interface PlacedRoom {
  roomId: string
  room: Room
  solved: SolvedRoom
  placement: Placement
  outline: Polygon
  walls: readonly PlacedWall[]
}

/** The same direction in [0, 360). */
export function normalizeDeg(angleDeg: number): number {
  const rest = angleDeg % 360
  const positive = rest < 0 ? rest + 360 : rest
  // Noise just below a full turn is no turn; + 0 turns a negative zero into a plain one.
  return positive >= 359.999999999 ? 0 : positive + 0
}

/** Quarter turns come out exact. */
export function rotateVector({ x, y }: Vec2, angleDeg: number): Vec2 {
  const cos = exactUnit(Math.cos(rad(angleDeg)))
  const sin = exactUnit(Math.sin(rad(angleDeg)))
  return { x: x * cos - y * sin, y: x * sin + y * cos }
}

function exactUnit(value: number): number {
  const whole = Math.round(value)
  return Math.abs(value - whole) <= 1e-12 ? whole + 0 : value
}

export function placePoint(point: Vec2, placement: Placement): Vec2 {
  return add(rotateVector(point, placement.rotationDeg), placement)
}

/** The inverse of `placePoint`. */
export function unplacePoint(point: Vec2, placement: Placement): Vec2 {
  return rotateVector(sub(point, placement), -placement.rotationDeg)
}

export function rotatePlacement(placement: Placement, pivot: Vec2, angleDeg: number): Placement {
  return {
    ...add(pivot, rotateVector(sub(placement, pivot), angleDeg)),
    rotationDeg: normalizeDeg(placement.rotationDeg + angleDeg),
  }
}

export function movePlacement(placement: Placement, shift: Vec2): Placement {
  return { ...add(placement, shift), rotationDeg: placement.rotationDeg }
}

/** Whether the room has an outline to put on a plan. */
export function canPlace({ corners, walls, status, selfIntersecting }: SolvedRoom): boolean {
  return (
    corners.length >= 3 &&
    walls.length === corners.length &&
    status !== 'invalid' &&
    !selfIntersecting
  )
}

/** The room on the plan, or null when it has no outline. */
export function placeRoom(
  room: Room,
  placement: Placement,
  solved = solveRoom(room),
): PlacedRoom | null {
  if (!canPlace(solved)) return null

  const outline = solved.corners.map((corner) => placePoint(corner, placement))
  const walls = solved.walls.map(({ wallId, index, dir, normal, fittedLength }) => ({
    wallId,
    index,
    start: outline[index]!,
    end: outline[(index + 1) % outline.length]!,
    dir: rotateVector(dir, placement.rotationDeg),
    normal: rotateVector(normal, placement.rotationDeg),
    length: fittedLength,
  }))
  return { roomId: room.id, room, solved, placement, outline, walls }
}

export function roomOutline(room: Room, placement: Placement, solved?: SolvedRoom): Polygon | null {
  return placeRoom(room, placement, solved)?.outline ?? null
}

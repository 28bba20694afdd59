// Pulls a room that is being moved on the plan to a wall of a neighbour: the two walls come to run
// against each other, `gapMm` apart, with their ends aligned where these are close.
//
//          │ other ▲
//   moving │       │          a wall faces another when it runs the other way:
//     ▼    │       │          each room keeps its inside on the left

import type { Placement } from '../records/room.ts'
import { add, cross, deg, dot, midpoint, rad, scale, sub, type Vec2 } from './geometry.ts'
import {
  movePlacement,
  type PlacedRoom,
  type PlacedWall,
  rotatePlacement,
  rotateVector,
} from './placement.ts'

export interface SnapOptions {
  /** The largest shift, across and along the wall. */
  toleranceMm: number
  /** What stays between the two walls. */
  gapMm: number
  angleTolDeg: number
}

export const DEFAULT_SNAP: SnapOptions = { toleranceMm: 200, gapMm: 0, angleTolDeg: 3 }

export interface WallSnap {
  /** The wall of the moving room. */
  wallId: string
  otherRoomId: string
  otherWallId: string
  /** Where the moving room comes to lie. */
  placement: Placement
  /** The shift away from the other room, mm. */
  across: number
  /** The shift along the other wall, mm. */
  along: number
  /** The turn in degrees. */
  turn: number
  /** How much of the two walls then faces each other, mm. */
  overlap: number
}

/** The best wall to snap to, or null when none is near. */
export function findWallSnap(
  moving: PlacedRoom,
  others: readonly PlacedRoom[],
  options: Partial<SnapOptions> = {},
): WallSnap | null {
  const settings = { ...DEFAULT_SNAP, ...options }
  let best: WallSnap | null = null
  let bestScore = Number.POSITIVE_INFINITY

  for (const other of others) {
    if (other.roomId === moving.roomId) continue
    for (const target of other.walls) {
      for (const wall of moving.walls) {
        const snap = snapTo(moving.placement, wall, target, settings)
        if (!snap) continue
        // Nearness counts most, then aligned ends; the longer shared run settles ties.
        const score = Math.abs(snap.across) + 0.25 * Math.abs(snap.along) - 0.001 * snap.overlap
        if (score >= bestScore) continue
        best = {
          wallId: wall.wallId,
          otherRoomId: other.roomId,
          otherWallId: target.wallId,
          ...snap,
        }
        bestScore = score
      }
    }
  }
  return best
}

type Shift = Omit<WallSnap, 'wallId' | 'otherRoomId' | 'otherWallId'>

function snapTo(
  placement: Placement,
  wall: PlacedWall,
  target: PlacedWall,
  { toleranceMm, gapMm, angleTolDeg }: SnapOptions,
): Shift | null {
  const facing = scale(target.dir, -1)
  if (dot(wall.dir, facing) < Math.cos(rad(angleTolDeg))) return null

  const turn = deg(Math.atan2(cross(wall.dir, facing), dot(wall.dir, facing)))
  const middle = midpoint(wall.start, wall.end)
  const outward = scale(target.normal, -1)
  const across = gapMm - dot(sub(middle, target.start), outward)
  if (Math.abs(across) > toleranceMm) return null

  // Both ends of the turned wall, measured along the target.
  const [low, high] = [wall.start, wall.end]
    .map((end) => add(middle, rotateVector(sub(end, middle), turn)))
    .map((end) => dot(sub(end, target.start), target.dir))
    .sort((a, b) => a - b) as [number, number]
  if (Math.min(high, target.length) - Math.max(low, 0) < -toleranceMm) return null

  const along = alignment(-low, target.length - high, toleranceMm)
  const overlap = Math.min(high + along, target.length) - Math.max(low + along, 0)
  if (overlap <= 0) return null

  const shift: Vec2 = add(scale(outward, across), scale(target.dir, along))
  return {
    placement: movePlacement(rotatePlacement(placement, middle, turn), shift),
    across,
    along,
    turn,
    overlap,
  }
}

/** The smaller of the shifts that align the walls' starts or ends; none when both are too far. */
function alignment(toStart: number, toEnd: number, toleranceMm: number): number {
  const nearer = Math.abs(toStart) <= Math.abs(toEnd) ? toStart : toEnd
  return Math.abs(nearer) <= toleranceMm ? nearer : 0
}

// Where a light goes when a finger places or drags it on the room's plan. Millimetres.
// A light keeps to the room's centre and to the axes of other lights; where neither is near,
// to a 50 mm grid measured from its wall. It never comes closer than 200 mm to the wall it faces.

import type { CeilingLight, Room } from '@crew/domain/records/room'
import {
  type CeilingAnchor,
  ceilingAnchorAt,
  ceilingLightPoint,
  ceilingLights,
  SAME_DISTANCE_MM,
  trackEndPoint,
} from '@crew/domain/room/ceiling'
import {
  add,
  cross,
  deg,
  distance,
  dot,
  planToWall,
  pointInPolygon,
  polygonCentroid,
  scale,
  sub,
  type Vec2,
  wallPoint,
} from '@crew/domain/room/geometry'
import { leastBy } from '@crew/domain/room/lists'
import type { SolvedRoom, SolvedWall } from '@crew/domain/room/solver'

/** The shortest track that dragging or typing sets. */
export const TRACK_MIN_MM = 300
export const CEILING_WALL_GAP_MM = 200
const CEILING_STEP_MM = 50

/** A point this far behind a wall still counts as one that came too near to it. */
const BEHIND_WALL_MM = 400
const RIGHT_ANGLE_REACH_DEG = 4

/** What a point was drawn to: the room's centre, another light, or 200 mm off a wall. */
export type CeilingSnap = 'center-x' | 'center-y' | 'axis-x' | 'axis-y' | 'wall'

interface SnappedPoint {
  anchor: CeilingAnchor
  /** The anchor's place on the plan. */
  at: Vec2
  snaps: CeilingSnap[]
}

/** The whole light, or one end of a track while its other end stays. */
export type CeilingDragMode = 'move' | 'start' | 'end'

export interface CeilingDrag {
  light: CeilingLight
  /** The plan point of what the finger holds. */
  at: Vec2
  snaps: CeilingSnap[]
}

interface WallDistance {
  /** Counted from 0. */
  index: number
  wallId: string
  mm: number
}

function roomCenter({ corners }: SolvedRoom): Vec2 | null {
  return corners.length < 3 ? null : polygonCentroid(corners)
}

interface SnapOptions {
  tolerance: number
  /** The light being moved is no guide for itself. */
  exclude?: string
}

/** The nearest good place for a light; null when the outline has no wall to hold it. */
export function snapCeilingPoint(
  room: Room,
  solved: SolvedRoom,
  point: Vec2,
  options: SnapOptions,
): SnappedPoint | null {
  const guides = snapToGuides(room, solved, point, options)
  const kept = keepOffWalls(solved, intoRoom(solved, guides.at))
  const anchor = ceilingAnchorAt(solved, kept.at)
  const wall = solved.walls.find(({ wallId }) => wallId === anchor?.wallId)
  if (!anchor || !wall) return null

  // A coordinate that follows a guide keeps its exact value; the other one goes onto the grid.
  const alongX = Math.abs(wall.dir.x) > 0.99
  const alongY = Math.abs(wall.dir.y) > 0.99
  const exactOffset = (guides.x && !alongY) || (guides.y && !alongX)
  const exactDistance = (guides.x && !alongX) || (guides.y && !alongY)
  const placed = {
    wallId: anchor.wallId,
    offset: exactOffset ? anchor.offset : toGrid(anchor.offset),
    distance: Math.max(
      CEILING_WALL_GAP_MM,
      exactDistance ? anchor.distance : toGrid(anchor.distance),
    ),
  }
  const snaps = [guides.x, guides.y].filter((snap) => snap !== undefined)
  if (kept.pushed || anchor.distance < CEILING_WALL_GAP_MM) snaps.push('wall')
  return { anchor: placed, at: wallPoint(wall, placed.offset, placed.distance), snaps }
}

function toGrid(mm: number): number {
  return Math.max(0, Math.round(mm / CEILING_STEP_MM) * CEILING_STEP_MM)
}

interface GuidedPoint {
  at: Vec2
  x?: CeilingSnap | undefined
  y?: CeilingSnap | undefined
}

function snapToGuides(
  room: Room,
  solved: SolvedRoom,
  point: Vec2,
  { tolerance, exclude }: SnapOptions,
): GuidedPoint {
  const center = roomCenter(solved)
  const others = ceilingLights(room)
    .filter(({ id }) => id !== exclude)
    .flatMap((light) => ceilingLightPoint(solved, light) ?? [])

  const nearest = (axis: 'x' | 'y') => {
    let best: { value: number; snap: CeilingSnap } | undefined
    let reach = tolerance
    const offer = (value: number, snap: CeilingSnap) => {
      const away = Math.abs(value - point[axis])
      if (best ? away >= reach : away > reach) return
      best = { value, snap }
      reach = away
    }
    if (center) offer(center[axis], `center-${axis}`)
    for (const other of others) offer(other[axis], `axis-${axis}`)
    return best
  }
  const x = nearest('x')
  const y = nearest('y')
  return { at: { x: x?.value ?? point.x, y: y?.value ?? point.y }, x: x?.snap, y: y?.snap }
}

/** A point outside goes just inside the nearest wall. */
function intoRoom({ corners, walls }: SolvedRoom, point: Vec2): Vec2 {
  if (corners.length < 3 || pointInPolygon(point, corners)) return point

  let best = point
  let away = Number.POSITIVE_INFINITY
  for (const wall of walls) {
    const along = Math.min(Math.max(planToWall(wall, point).u, 0), wall.fittedLength)
    const foot = wallPoint(wall, along)
    if (distance(point, foot) >= away) continue
    away = distance(point, foot)
    best = wallPoint(wall, along, 1)
  }
  return best
}

function keepOffWalls({ walls }: SolvedRoom, point: Vec2): { at: Vec2; pushed: boolean } {
  let at = point
  let pushed = false
  // Twice: in a corner, the push off one wall may end near the next.
  for (const wall of [...walls, ...walls]) {
    const { u, v } = planToWall(wall, at)
    if (u < 0 || u > wall.fittedLength) continue
    if (v <= -BEHIND_WALL_MM || v >= CEILING_WALL_GAP_MM) continue
    at = add(at, scale(wall.normal, CEILING_WALL_GAP_MM - v))
    pushed = true
  }
  return { at, pushed }
}

/** The light with the held part at `point`, or null when it can't be moved there. */
export function dragCeilingLight(
  room: Room,
  solved: SolvedRoom,
  lightId: string,
  mode: CeilingDragMode,
  point: Vec2,
  tolerance: number,
): CeilingDrag | null {
  const light = ceilingLights(room).find(({ id }) => id === lightId)
  const oldWall = solved.walls.find(({ wallId }) => wallId === light?.wallId)
  const start = light && ceilingLightPoint(solved, light)
  if (!light || !oldWall || !start) return null

  const snapped = snapCeilingPoint(room, solved, point, { tolerance, exclude: lightId })
  const oldEnd = trackEndPoint(solved, light)
  if (mode === 'end' && oldEnd) {
    const end = snapped?.at ?? point
    const turned = { ...light, ...trackBetween(oldWall, start, end) }
    return { light: turned, at: trackEndPoint(solved, turned) ?? end, snaps: snapped?.snaps ?? [] }
  }

  const wall = solved.walls.find(({ wallId }) => wallId === snapped?.anchor.wallId)
  if (!snapped || !wall) return null
  const moved: CeilingLight = { ...light, ...snapped.anchor }
  if (oldEnd && mode === 'start') Object.assign(moved, trackBetween(wall, snapped.at, oldEnd))
  else if (oldEnd) moved.angleDeg = angleTo(wall, sub(oldEnd, start))
  return { light: moved, at: snapped.at, snaps: snapped.snaps }
}

function trackBetween(
  wall: SolvedWall,
  from: Vec2,
  to: Vec2,
): { length: number; angleDeg: number } {
  return {
    length: Math.max(TRACK_MIN_MM, toGrid(distance(from, to))),
    angleDeg: angleTo(wall, sub(to, from)),
  }
}

/** A direction on the plan as an angle to the wall: square when nearly square, else whole degrees. */
function angleTo(wall: SolvedWall, direction: Vec2): number {
  const angle = deg(Math.atan2(dot(direction, wall.normal), dot(direction, wall.dir)))
  const square = Math.round(angle / 90) * 90
  const rounded = Math.abs(angle - square) <= RIGHT_ANGLE_REACH_DEG ? square : Math.round(angle)
  return rounded === -180 ? 180 : rounded + 0
}

/** How far a point is from the wall it faces and from the nearest one across. */
export function wallDistances({ walls }: SolvedRoom, point: Vec2): WallDistance[] {
  const facing = walls
    .map((wall) => ({ wall, ...planToWall(wall, point) }))
    .filter(({ wall, u, v }) => u >= 0 && u <= wall.fittedLength && v >= -1)
  const nearest = (walls: typeof facing) => leastBy(walls, ({ v }) => v, SAME_DISTANCE_MM)
  const first = nearest(facing)
  const across = facing.filter(
    ({ wall }) => first && Math.abs(cross(first.wall.dir, wall.dir)) > 0.5,
  )
  return [first, nearest(across)]
    .filter((found) => found !== null)
    .map(({ wall, v }) => ({
      index: wall.index,
      wallId: wall.wallId,
      mm: Math.max(0, Math.round(v)),
    }))
}

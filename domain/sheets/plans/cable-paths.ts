// Puts a routed cable onto the sheet. Routes run exactly along the faces of walls; on the sheet they
// keep a little off them, on the side to which they lead.

import {
  add,
  distance,
  dot,
  planToWall,
  sub,
  scale as times,
  type Vec2,
} from '../../room/geometry.ts'
import type { PlacedWall } from '../../room/placement.ts'
import { boundsOf, inflate, type SheetPoint } from '../base/boxes.ts'
import type { Sheet, StrokeOptions } from '../base/sheet.ts'
import type { DrawContext } from './theme.ts'

/** How far the ends of a cable stand off their walls. Sheet millimetres. */
export interface CableDepths {
  srcDepth: number
  endDepth: number
}

export interface CablePath {
  pts: SheetPoint[]
  /** The index of the point where the cable enters its last room; −1 when it passes no doorway. */
  entry: number
}

/** How far all other points stand off their walls. */
const WAY_DEPTH = 1.2
/** Plan millimetres. */
const ON_WALL_MM = 1.5
const SAME_POINT_MM = 1
const DOORWAY_MM = 500

/** `path` is on the flat's plan, from the source to the point. */
export function routeParts(
  path: readonly Vec2[],
  context: DrawContext,
  { srcDepth, endDepth }: CableDepths,
): CablePath {
  const walls = context.block.rooms.flatMap(({ placed }) => placed.walls)
  const points = path.map((flatPoint) => {
    const at = context.fromFlat(flatPoint)
    return { at, wall: walls.find((wall) => isOnWall(at, wall)) }
  })
  type Point = (typeof points)[number]

  /** Whether two points are the faces of one doorway. */
  const isDoorway = (a: Point | undefined, b: Point | undefined): boolean => {
    if (!a || !b) return false
    const apart = distance(a.at, b.at)
    if (apart < SAME_POINT_MM) return true
    const facing = a.wall && b.wall && a.wall !== b.wall && dot(a.wall.normal, b.wall.normal) < -0.9
    return Boolean(facing) && apart <= DOORWAY_MM
  }

  const last = points.length - 1
  const pts = points.map(({ at, wall }, i): SheetPoint => {
    if (!wall) return context.S(at)

    const depth = i === 0 ? srcDepth : i === last ? endDepth : WAY_DEPTH
    const before = points[i - 1]
    const after = points[i + 1]
    const leadsBack = i > 0 && (i === last || isDoorway(points[i], after))
    const towards = leadsBack ? before : after
    const side = towards && dot(sub(towards.at, at), wall.normal) < 0 ? -1 : 1
    return context.S(add(at, times(wall.normal, side * depth * context.scale)))
  })
  const entry = points.findLastIndex((point, i) => i >= 2 && isDoorway(points[i - 1], point))
  return { pts, entry }
}

/** The points of `routeParts`. */
export function routeOnSheet(
  path: readonly Vec2[],
  context: DrawContext,
  depths: CableDepths,
): SheetPoint[] {
  return routeParts(path, context, depths).pts
}

/** Draws a cable and takes the places of its level and upright parts, so that no text lies on them. */
export function drawCable(sheet: Sheet, points: readonly SheetPoint[], style: StrokeOptions): void {
  sheet.polyline(points, style)
  points.slice(1).forEach((to, i) => {
    const { x0, y0, x1, y1 } = boundsOf([points[i]!, to])
    if (x1 - x0 < 0.05 || y1 - y0 < 0.05) sheet.occupy(inflate({ x0, y0, x1, y1 }, 0.2))
  })
}

function isOnWall(point: Vec2, wall: PlacedWall): boolean {
  const { u, v } = planToWall(wall, point)
  return Math.abs(v) < ON_WALL_MM && u > -ON_WALL_MM && u < wall.length + ON_WALL_MM
}

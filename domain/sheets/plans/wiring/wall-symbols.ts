// Symbols on walls keep their size at every scale, while cables are routed a hand's breadth off the wall.
// So that cables neither run through symbols nor end beside them, a cable ends right in front of the
// symbol to which it leads, and the lane along a wall moves out as far as the symbols on it reach.
//
//   ═══▯══════▭════  wall
//      ●      ●
//   ───┴──────┴────  lane

import { PANEL_NODE } from '../../../design/wiring/wiring.ts'
import {
  add,
  dot,
  planToWall,
  pointInPolygon,
  scale,
  type Vec2,
  wallPoint,
} from '../../../room/geometry.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import { ORTHO_LANE_MM } from '../../../routes/lane-network.ts'
import type { SheetBox } from '../../base/boxes.ts'
import type { DrawContext } from '../theme.ts'
import { cornersOf } from './vectors.ts'

/** Where the symbol of a point or a panel is drawn, and the wall on which it stands. */
export interface WallSymbol {
  box: SheetBox
  wall: PlacedWall
}

/** By the ids of points and panels. */
export type WallSymbols = ReadonlyMap<string, WallSymbol>

/** Between a symbol and the end of its cable. */
const OFF_SYMBOL = 0.4
const OFF_PANEL = 0.6
/** Between the ends of cables, or junction boxes, and the lanes that pass. */
const LANE_AIR = 0.9

/** Lanes leave so much of a room free. */
const MOST_OF_ROOM = 0.35
const ON_LANE_MM = 2

/** Where the cable ends that is routed to this point of the wall. */
export function endAt(
  { box, wall }: WallSymbol,
  isPanel: boolean,
  routedTo: Vec2,
  context: DrawContext,
): Vec2 {
  // A panel stands aside where its wall ends.
  const { from, to, front } = reachOf(box, wall, context)
  const along = isPanel ? (from + to) / 2 : planToWall(wall, routedTo).u
  return wallPoint(wall, along, front + (isPanel ? OFF_PANEL : OFF_SYMBOL) * context.scale)
}

/** How far a symbol reaches along its wall and off it. Plan millimetres. */
function reachOf(
  box: SheetBox,
  { start, dir, normal }: PlacedWall,
  { S, scale: sheetScale }: DrawContext,
): { from: number; to: number; front: number } {
  const [x, y] = S(start)
  const corners = cornersOf(box).map((corner) =>
    scale({ x: corner[0] - x, y: corner[1] - y }, sheetScale),
  )
  const along = corners.map((corner) => dot(corner, dir))
  const front = Math.max(...corners.map((corner) => dot(corner, normal)))
  return { from: Math.min(...along), to: Math.max(...along), front }
}

/**
 * How far off each wall its lane lies at least, so that it passes what stands there: symbols and junction
 * boxes. Plan millimetres.
 */
export function laneDepths(
  symbols: WallSymbols,
  boxes: readonly WallSymbol[],
  context: DrawContext,
): Map<PlacedWall, number> {
  const depths = new Map<PlacedWall, number>()
  const passes = (wall: PlacedWall, box: SheetBox, air: number): void => {
    const depth = reachOf(box, wall, context).front + air * context.scale
    depths.set(wall, Math.max(depths.get(wall) ?? 0, depth))
  }
  for (const [id, { box, wall }] of symbols) {
    passes(wall, box, (id === PANEL_NODE ? OFF_PANEL : OFF_SYMBOL) + LANE_AIR)
  }
  for (const { box, wall } of boxes) passes(wall, box, LANE_AIR)
  return depths
}

/** A vertex of the lanes along a room's walls, moved off each wall with the whole lane. */
export function onMovedLanes(
  at: Vec2,
  depths: ReadonlyMap<PlacedWall, number>,
  { block }: DrawContext,
): Vec2 {
  const room = block.rooms.find(({ placed }) => pointInPolygon(at, placed.outline))
  const { walls = [], outline = [] } = room?.placed ?? {}
  return walls.reduce((moved, wall) => {
    if (Math.abs(planToWall(wall, at).v - ORTHO_LANE_MM) > ON_LANE_MM) return moved

    const roomDepth = Math.max(...outline.map((corner) => planToWall(wall, corner).v))
    const depth = Math.min(depths.get(wall) ?? 0, MOST_OF_ROOM * roomDepth)
    return add(moved, scale(wall.normal, Math.max(0, depth - ORTHO_LANE_MM)))
  }, at)
}

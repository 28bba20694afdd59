// Where the vertices of a routed cable lie on the plan. Cables are routed from wall to wall, but drawn
// beside them: a vertex on a wall moves off it, to the side on which the cable goes on.
//
//   ══●══════  wall      ═════════
//     │           ──►      ●
//     └────                └────
//
// Where the wall symbols are known, cables end in front of them and pass them (wall-symbols.ts).

import { PANEL_NODE, type WiringRun } from '../../../design/wiring/wiring.ts'
import {
  add,
  cross,
  distance,
  dot,
  normalize,
  planToWall,
  scale,
  sub,
  type Vec2,
  type WallLine,
} from '../../../room/geometry.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import { PANEL_SYMBOL } from '../../base/plan-symbols.ts'
import type { DrawContext } from '../theme.ts'
import { endAt, onMovedLanes, type WallSymbols } from './wall-symbols.ts'

/** Sheet millimetres. */
const OFF_WALL = 3.2
const OFF_PANEL_WALL = PANEL_SYMBOL.depth + 0.6
const OFF_DOORWAY = 1.2

const ON_WALL_MM = 2
const AT_DOOR_MM = 12
/** The two faces of a doorway lie no further apart. */
const DOORWAY_MM = 500

/** What cables keep off. */
export interface Kept {
  symbols: WallSymbols
  depths: ReadonlyMap<PlacedWall, number>
}

/** The run's path, in the frame of the context's block. */
export function offWalls(
  context: DrawContext,
  run: Pick<WiringRun, 'roomId' | 'from' | 'to'>,
  path: readonly Vec2[],
  kept?: Kept,
): Vec2[] {
  const { block, scale: sheetScale } = context
  const walls = block.rooms.flatMap(({ placed }) => placed.walls)
  const ownWalls = block.rooms.find(({ id }) => id === run.roomId)?.placed.walls ?? []
  const doors = block.doors.flatMap(({ points }) => points)
  const isAtDoor = (point: Vec2): boolean =>
    doors.some((door) => distance(door, point) < AT_DOOR_MM)

  return path.map((at, i) => {
    const before = path[i - 1]
    const after = path[i + 1]
    const isEnd = !before || !after
    const here = walls.filter((wall) => isOnWall(wall, at))
    if (here.length === 0) return isEnd || !kept ? at : onMovedLanes(at, kept.depths, context)

    const own = here.find((wall) => ownWalls.includes(wall))
    if (isAtDoor(at)) {
      if (isEnd) return movedOff(at, here, OFF_DOORWAY * sheetScale, undefined, own)
      const entersDoorway = isAtDoor(after) && distance(at, after) <= DOORWAY_MM
      return movedOff(at, here, OFF_DOORWAY * sheetScale, entersDoorway ? before : after)
    }
    const id = before ? run.to : run.from
    const symbol = isEnd && kept?.symbols.get(id)
    if (symbol) return endAt(symbol, id === PANEL_NODE, at, context)
    if (!before && id === PANEL_NODE) return movedOff(at, here, OFF_PANEL_WALL * sheetScale, after)
    return movedOff(at, here, OFF_WALL * sheetScale, after ?? before, own)
  })
}

function isOnWall(wall: PlacedWall, point: Vec2): boolean {
  const { u, v } = planToWall(wall, point)
  return Math.abs(v) < ON_WALL_MM && u >= -ON_WALL_MM && u <= wall.length + ON_WALL_MM
}

/**
 * The point `by` millimetres off the preferred of its walls, else off the first that looks to the next
 * vertex; on the side of that vertex, or in the wall's room without one.
 */
function movedOff(
  at: Vec2,
  walls: readonly WallLine[],
  by: number,
  next?: Vec2,
  preferred?: WallLine,
): Vec2 {
  const lead = ({ normal }: WallLine): number => (next ? dot(normal, sub(next, at)) : 0)
  const wall = preferred ?? walls.find((other) => lead(other) > 1) ?? walls[0]
  return wall ? add(at, scale(wall.normal, lead(wall) < 0 ? -by : by)) : at
}

/**
 * The drawn path with both ends in the direction of the real one: with a corner where an end and the
 * vertex next to it moved apart.
 */
export function withStraightEnds(path: readonly Vec2[], drawn: readonly Vec2[]): Vec2[] {
  const fromStart = leavingStraight(path, drawn)
  return leavingStraight(path.toReversed(), fromStart.toReversed()).toReversed()
}

function leavingStraight(path: readonly Vec2[], drawn: readonly Vec2[]): Vec2[] {
  const [start, next, ...others] = drawn
  if (!start || !next) return [...drawn]

  const dir = normalize(sub(path[1]!, path[0]!))
  const way = sub(next, start)
  if (Math.abs(cross(dir, way)) < 1) return [...drawn]
  return [start, add(start, scale(dir, dot(way, dir))), next, ...others]
}

// A flat's plan for routes, on which a room is square when it misses that only by what a tape measure
// misses. Cables run at right angles, along the walls and down the middle of corridors; five
// millimetres more on one wall would else make a corridor slanted and take these lanes from it.
//
//   ┌───────────┐         ┌───────────┐
//   │            ╲  ───►  │           │     Each wall keeps its middle and turns onto the axes.
//   └─────────────┘       └───────────┘

import type { DoorLink } from '../room/door-links.ts'
import {
  add,
  clamp,
  distance,
  dot,
  inwardNormal,
  midpoint,
  planToWall,
  scale,
  type Vec2,
  wallPoint,
} from '../room/geometry.ts'
import type { ApartmentLayout } from '../room/layout.ts'
import type { PlacedRoom, PlacedWall } from '../room/placement.ts'
import { frameOf } from './room-legs.ts'

/** How far a corner may move: a millimetre on a drawing at 1:50. */
const MAX_SHIFT_MM = 50
/** A room whose corners would move less is square already. */
const MIN_SHIFT_MM = 0.01

const PLAN_AXIS: Vec2 = { x: 1, y: 0 }

/** The same layout when there is nothing to square. */
export function squaredLayout(layout: ApartmentLayout): ApartmentLayout {
  const placed = layout.placed.map(
    (room) => squaredRoom(room, PLAN_AXIS) ?? squaredRoom(room, frameOf(room.walls).e1) ?? room,
  )
  if (placed.every((room, i) => room === layout.placed[i])) return layout

  const rooms = new Map(placed.map((room) => [room.roomId, room]))
  return { ...layout, placed, doors: layout.doors.map((door) => movedDoor(door, rooms)) }
}

/** The room with all walls along the axis or across it; null when it is of another shape. */
function squaredRoom(room: PlacedRoom, axis: Vec2): PlacedRoom | null {
  const { walls, outline } = room
  const across = inwardNormal(axis)
  const sides = walls.map(({ start, end, dir }) => {
    const along = dot(dir, axis)
    const runsAlong = Math.abs(along) > Math.SQRT1_2
    const unit = runsAlong ? axis : across
    // Where the wall's line lies, measured on the other axis.
    const line = dot(midpoint(start, end), runsAlong ? across : axis)
    return { runsAlong, line, dir: scale(unit, Math.sign(dot(dir, unit))) }
  })
  const corners = sides.map((side, i): Vec2 | null => {
    const before = sides.at(i - 1)!
    if (before.runsAlong === side.runsAlong) return null
    const [x, y] = side.runsAlong ? [before.line, side.line] : [side.line, before.line]
    return add(scale(axis, x), scale(across, y))
  })
  const shifts = corners.map((corner, i) => (corner ? distance(corner, outline[i]!) : Infinity))
  const shift = Math.max(...shifts)
  if (shift > MAX_SHIFT_MM) return null
  if (shift < MIN_SHIFT_MM) return room

  const squared = corners.flatMap((corner) => corner ?? [])
  return {
    ...room,
    outline: squared,
    walls: walls.map((wall, i): PlacedWall => {
      const start = squared[i]!
      const end = squared[(i + 1) % squared.length]!
      const { dir } = sides[i]!
      return { ...wall, start, end, dir, normal: inwardNormal(dir), length: distance(start, end) }
    }),
  }
}

/** The door on the walls as they run now, its second side straight behind the first. */
function movedDoor(door: DoorLink, rooms: ReadonlyMap<string, PlacedRoom>): DoorLink {
  const wallAt = (side: 0 | 1): PlacedWall | undefined =>
    rooms.get(door.roomIds[side])?.walls.find(({ wallId }) => wallId === door.wallIds[side])
  const own = wallAt(0)
  const behind = wallAt(1)
  if (!own || !behind) return door

  const offset = clamp(door.offsets[0], 0, own.length)
  const point = wallPoint(own, offset)
  const foot = clamp(planToWall(behind, point).u, 0, behind.length)
  return { ...door, offsets: [offset, foot], points: [point, wallPoint(behind, foot)] }
}

// Which doors and openings join two rooms of a flat: those with a wall of another room close behind
// them. A doorway measured from both of its rooms makes one link.
//
//    room A   │   │   room B
//           P ●···● F            P: the door's centre on its wall, F: its foot on the wall behind
//             │gap│

import { resolveElements } from './elements.ts'
import { add, clamp, distance, dot, rad, scale, sub, type Vec2, wallPoint } from './geometry.ts'
import { DOORWAY_TYPES } from './kinds.ts'
import type { PlacedRoom, PlacedWall } from './placement.ts'
import { DEFAULT_SNAP } from './wall-snap.ts'

/** The thickest wall through which a door joins two rooms. */
export const DOOR_GAP_MM = 450

/** How far the wall behind may lie inside the door's own room: rooms are placed by hand. */
const DOOR_INSIDE_MM = 50

/** Places on the plan are sums of sines and cosines: a gap may miss its limit by their noise. */
const NOISE_MM = 1e-6

type Pair<T> = readonly [T, T]

/** In each pair the room on whose wall the door was found comes first. */
export interface DoorLink {
  roomIds: Pair<string>
  wallIds: Pair<string>
  /** The door's centre along each wall. */
  offsets: Pair<number>
  points: Pair<Vec2>
  /** The doors and openings that make this link; the first one gives its width. */
  elementIds: readonly [string, ...string[]]
  width: number
}

export function doorConnections(rooms: readonly PlacedRoom[], doorGapMm = DOOR_GAP_MM): DoorLink[] {
  const links: DoorLink[] = []
  for (const room of rooms) {
    for (const { element, wall, offset, width } of resolveElements(room.room, room.solved)) {
      if (!DOORWAY_TYPES.includes(element.type)) continue
      const ownWall = room.walls[wall.index]
      if (!ownWall) continue

      const center = clamp(offset + width / 2, 0, ownWall.length)
      const point = wallPoint(ownWall, center)
      const behind = wallBehind(ownWall, point, room, rooms, doorGapMm)
      if (!behind) continue

      const known = links.findIndex(
        (link) =>
          link.roomIds.includes(room.roomId) &&
          link.roomIds.includes(behind.roomId) &&
          link.points.some((other) => distance(other, point) < Math.max(link.width, width)),
      )
      const link = links[known]
      if (link) {
        links[known] = { ...link, elementIds: [...link.elementIds, element.id] }
        continue
      }
      links.push({
        roomIds: [room.roomId, behind.roomId],
        wallIds: [ownWall.wallId, behind.wallId],
        offsets: [center, behind.offset],
        points: [point, behind.foot],
        elementIds: [element.id],
        width,
      })
    }
  }
  return links
}

/** The nearest wall of another room that runs against the door's wall and covers its centre. */
function wallBehind(
  wall: PlacedWall,
  point: Vec2,
  room: PlacedRoom,
  rooms: readonly PlacedRoom[],
  doorGapMm: number,
) {
  const against = -Math.cos(rad(DEFAULT_SNAP.angleTolDeg))
  let best = null
  let bestGap = Number.POSITIVE_INFINITY

  for (const other of rooms) {
    if (other.roomId === room.roomId) continue
    for (const candidate of other.walls) {
      if (dot(candidate.dir, wall.dir) > against) continue
      const offset = dot(sub(point, candidate.start), candidate.dir)
      if (offset < 0 || offset > candidate.length) continue

      const foot = add(candidate.start, scale(candidate.dir, offset))
      const gap = dot(sub(point, foot), wall.normal)
      if (gap < -DOOR_INSIDE_MM - NOISE_MM || gap > doorGapMm + NOISE_MM) continue
      if (Math.abs(gap) >= bestGap) continue
      best = { roomId: other.roomId, wallId: candidate.wallId, offset, foot }
      bestGap = Math.abs(gap)
    }
  }
  return best
}

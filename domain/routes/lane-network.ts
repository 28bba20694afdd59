// Where cables can run through a flat: at right angles along the walls, down the middle of
// corridors and halls, and through doors. Built once, then only read; any number of searches
// may run on it (lane-paths.ts). Millimetres on the flat's plan.

import {
  add,
  clamp,
  distanceToBoundary,
  type Polygon,
  pointInPolygon,
  scale,
  type Vec2,
  wallPoint,
} from '../room/geometry.ts'
import type { ApartmentLayout } from '../room/layout.ts'
import type { PlacedRoom, PlacedWall } from '../room/placement.ts'
import { LaneGraph, type LaneNode } from './lane-graph.ts'
import { addRoomGrid, type LanePoint, WALL_GAP_MM } from './lane-grid.ts'
import { type LaneEdge, type LaneTable, laneEdges } from './lane-table.ts'
import type { RoutePoint } from './plan-route.ts'
import type { RoomFrame } from './room-legs.ts'

export interface OrthoNetwork {
  nodes: readonly LaneNode[]
  /** Edges that leave the node of the same index; worked out anew each time, for a closer look. */
  readonly edges: readonly (readonly LaneEdge[])[]
  /** The same edges as searches read them. */
  table: LaneTable
  /** Node of each point by its id, in the order of registration. */
  pointNode: ReadonlyMap<string, number>
  /** Unit vectors, each once. */
  dirs: readonly Vec2[]
  frames: ReadonlyMap<string, RoomFrame>
}

export interface OrthoOptions {
  /** Distance of the lanes from the walls. */
  lane?: number
  /** The rooms that cables may cross freely; corridors and halls by default. */
  transit?: (room: PlacedRoom) => boolean
}

/** Distance of the lanes from the walls. */
export const ORTHO_LANE_MM = 200

/** Ids of door points: this, the door's index in the layout, and ":0" or ":1" for its side. */
export const DOOR_POINT_PREFIX = 'door:'

/** Points that cannot be placed are left out. */
export function orthoNetwork(
  layout: ApartmentLayout,
  points: readonly RoutePoint[],
  { lane = ORTHO_LANE_MM, transit = isCorridor }: OrthoOptions = {},
): OrthoNetwork {
  const wallOf = wallFinder(layout)
  const byRoom = new Map<PlacedRoom, LanePoint[]>(layout.placed.map((placed) => [placed, []]))

  for (const { id, roomId, wallId, offset, distance = 0, ceiling = false } of points) {
    const site = wallOf(roomId, wallId)
    if (!site) continue
    const along = clamp(offset, 0, site.wall.length)
    const at = wallPoint(site.wall, along, Math.max(0, distance))
    const reached = ceiling ? at : laneOf(site.placed.outline, site.wall, at, lane)
    byRoom.get(site.placed)!.push({ id, at, lane: reached, ceiling })
  }

  const doors = layout.doors.flatMap((door, index) => {
    const sides = ([0, 1] as const).flatMap((side) => {
      const site = wallOf(door.roomIds[side], door.wallIds[side])
      if (!site) return []
      const at = door.points[side]
      const point: LanePoint = {
        id: `${DOOR_POINT_PREFIX}${index}:${side}`,
        at,
        lane: laneOf(site.placed.outline, site.wall, at, lane),
        ceiling: false,
      }
      return { ...site, point }
    })
    return sides.length === 2 ? [{ from: sides[0]!, to: sides[1]! }] : []
  })
  for (const { placed, point } of doors.flatMap(({ from, to }) => [from, to])) {
    byRoom.get(placed)!.push(point)
  }

  const graph = new LaneGraph()
  const frames = new Map<string, RoomFrame>()
  const pointNode = new Map<string, number>()
  const nodeOf = new Map<LanePoint, number>()
  for (const [placed, roomPoints] of byRoom) {
    const room = { graph, placed, lane, transit: transit(placed) }
    const { frame, pointNodes } = addRoomGrid(room, roomPoints)
    frames.set(placed.roomId, frame)
    for (const [point, node] of pointNodes) {
      nodeOf.set(point, node)
      if (point.id !== '') pointNode.set(point.id, node)
    }
  }
  for (const { from, to } of doors) {
    // The two sides of a thin partition may lie on one spot.
    const outward = scale(from.wall.normal, -1)
    graph.link(nodeOf.get(from.point)!, nodeOf.get(to.point)!, 'door', false, outward)
  }

  const { nodes, dirs } = graph
  const table = graph.table()
  return {
    nodes,
    get edges() {
      return laneEdges(table)
    },
    table,
    pointNode,
    dirs,
    frames,
  }
}

function isCorridor({ room }: PlacedRoom): boolean {
  return room.kind === 'corridor' || room.kind === 'hall'
}

function wallFinder({ placed }: ApartmentLayout) {
  return (roomId: string, wallId: string): { placed: PlacedRoom; wall: PlacedWall } | null => {
    const room = placed.find((other) => other.roomId === roomId)
    const wall = room?.walls.find((other) => other.wallId === wallId)
    return room && wall ? { placed: room, wall } : null
  }
}

/** Where the cable of a wall point reaches the lanes: nearer to the wall in narrow places. */
function laneOf(outline: Polygon, wall: PlacedWall, at: Vec2, lane: number): Vec2 | null {
  for (const step of [lane, lane / 2, lane / 4]) {
    const point = add(at, scale(wall.normal, step))
    const gap = Math.min(WALL_GAP_MM, step) - 1e-6
    if (pointInPolygon(point, outline) && distanceToBoundary(point, outline) >= gap) return point
  }
  return null
}

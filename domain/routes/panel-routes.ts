// Cable lengths from the power panel through the placed rooms of a flat, in metres to centimetres.
// Rooms that are not on the flat's plan take no part.

import type { Room, WallElement } from '../records/room.ts'
import { apartmentLayout } from '../room/layout.ts'
import { solveRoom } from '../room/solver.ts'
import type { RoutePoint } from './plan-route.ts'
import { CABLE_ROUTE, type RouteOptions, routeFrom, routeMetres, wallTargets } from './routes.ts'

/** Where the runs begin: a point on a wall. */
export type RouteSource = Omit<RoutePoint, 'id'>

export interface RouteLengths {
  /** From the source to each element that a run reaches, by element id. */
  points: Record<string, number>
  /** From the source to where the runs enter each room, by room id. */
  rooms: Record<string, number>
}

interface RoomHolder {
  room: Room
}

/** Null without a source, or when the source lies in no placed room. */
export function routesFromPlan(
  records: readonly RoomHolder[],
  source: RouteSource | null | undefined,
  takes: (element: WallElement) => boolean,
  options: RouteOptions = CABLE_ROUTE,
): RouteLengths | null {
  if (!source) return null

  const rooms = records.map(({ room }) => room)
  const solved = new Map(rooms.map((room) => [room.id, solveRoom(room)]))
  const layout = apartmentLayout(rooms, { solved })
  const targets = wallTargets(rooms, takes, solved)
  const routes = routeFrom(layout, { id: '', ...source }, targets, options)
  if (!routes) return null

  return {
    points: Object.fromEntries(
      routes.points.flatMap((point) => (point ? [[point.id, routeMetres(point.length)]] : [])),
    ),
    rooms: Object.fromEntries(
      [...routes.roomEntry].map(([roomId, entry]) => [
        roomId,
        routeMetres(entry + routes.sourceVertical),
      ]),
    ),
  }
}

/** How far each room is from the panel, by room id. */
export function fromPanelByRoom(
  records: readonly RoomHolder[],
  source: RouteSource | null | undefined,
  options: RouteOptions = CABLE_ROUTE,
): Map<string, number> | null {
  const routes = routesFromPlan(records, source, () => false, options)
  return routes && new Map(Object.entries(routes.rooms))
}

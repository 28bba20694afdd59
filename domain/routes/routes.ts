// How a cable or pipe runs from one source (a panel, the water inlet) to points on the walls and
// ceilings of a flat, and how long it is: the run in plan, and the rises and drops at both ends.
// Millimetres throughout. Cables follow the lane network under the ceiling, pipes the walls
// above the floor.

import { roundTo } from '../estimate/money.ts'
import type { Room, WallElement } from '../records/room.ts'
import { ceilingLights } from '../room/ceiling.ts'
import { resolveElements } from '../room/elements.ts'
import { clamp, wallPoint } from '../room/geometry.ts'
import { FALLBACK_WALL_HEIGHT, wallHeight } from '../room/kinds.ts'
import type { ApartmentLayout } from '../room/layout.ts'
import { type SolvedRoom, solveRoom } from '../room/solver.ts'
import { type OrthoOptions, orthoNetwork } from './lane-network.ts'
import {
  LIGHT_PROFILE,
  orthoPaths,
  orthoRoomEntry,
  simplifyShared,
  TRUNK_PROFILE,
} from './lane-paths.ts'
import type { PlanRoute, PlanRoutes, RoutePoint } from './plan-route.ts'
import { routeByWalls } from './wall-routes.ts'

export interface RouteOptions {
  /** Where the run goes between its ends. */
  level?: 'ceiling' | 'floor'
  /** Shortest lines, along the walls, or at right angles on the lane network. */
  way?: 'straight' | 'walls' | 'ortho'
  /** For walls without a height. */
  ceilingHeight?: number
  /** For a source without an elevation. */
  sourceElevation?: number
  /** The rooms that cables may cross freely; `ortho` only. */
  transit?: OrthoOptions['transit']
}

export interface RoutedPoint extends PlanRoute {
  id: string
  /** The vertical runs at both ends. */
  verticalLength: number
  /** All of it. */
  length: number
}

export interface RouteResult extends PlanRoutes {
  points: (RoutedPoint | null)[]
  sourceVertical: number
}

/** Middle of an electrical panel. */
export const DEFAULT_PANEL_ELEVATION = 1700
/** Water inlet. */
export const DEFAULT_INLET_ELEVATION = 300
export const DEFAULT_ROUTE_CEILING = FALLBACK_WALL_HEIGHT

export const CABLE_ROUTE: RouteOptions = { level: 'ceiling', way: 'ortho' }
export const PIPE_ROUTE: RouteOptions = {
  level: 'floor',
  way: 'walls',
  sourceElevation: DEFAULT_INLET_ELEVATION,
}

/** Null when the source does not stand in the layout. */
export function routeFrom(
  layout: ApartmentLayout,
  source: RoutePoint,
  targets: readonly RoutePoint[],
  options: RouteOptions = {},
): RouteResult | null {
  const { way = 'straight' } = options
  const routes =
    way === 'ortho'
      ? routeOnLanes(layout, source, targets, options.transit)
      : routeByWalls(layout, source, targets, way)
  if (!routes) return null

  const elevation = source.elevation ?? options.sourceElevation ?? DEFAULT_PANEL_ELEVATION
  const sourceVertical = verticalRun(layout, { ...source, elevation }, options)
  const points = targets.map((target, i): RoutedPoint | null => {
    const route = routes.points[i]
    if (!route) return null

    const verticalLength = sourceVertical + verticalRun(layout, target, options)
    return {
      id: target.id,
      ...route,
      verticalLength,
      length: route.planLength + verticalLength,
    }
  })
  return { ...routes, points, sourceVertical }
}

/** Metres to centimetres, halves up, whatever noise the sum of millimetres carries. */
export function routeMetres(lengthMm: number): number {
  return Math.round(roundTo(lengthMm, 3) / 10) / 100
}

/** From the point up or down to the level of the run. */
function verticalRun(
  layout: ApartmentLayout,
  { roomId, wallId, elevation = 0, ceiling }: RoutePoint,
  options: RouteOptions,
): number {
  const room = layout.placed.find((placed) => placed.roomId === roomId)?.room
  const wall = room?.walls.find(({ id }) => id === wallId)
  const top =
    (room && wall && wallHeight(room, wall)) ?? options.ceilingHeight ?? DEFAULT_ROUTE_CEILING
  if (options.level === 'floor') return ceiling ? top : Math.max(0, elevation)
  return ceiling ? 0 : Math.max(0, top - elevation)
}

/** The source's id on the lane network: no stored id begins with this character. */
const SOURCE_ID = '\0source'

function routeOnLanes(
  layout: ApartmentLayout,
  source: RoutePoint,
  targets: readonly RoutePoint[],
  transit: RouteOptions['transit'],
): PlanRoutes | null {
  const wall = layout.placed
    .find(({ roomId }) => roomId === source.roomId)
    ?.walls.find(({ wallId }) => wallId === source.wallId)
  if (!wall) return null

  const points = [{ ...source, id: SOURCE_ID }, ...targets]
  const network = orthoNetwork(layout, points, transit && { transit })
  if (!network.pointNode.has(SOURCE_ID)) return null

  // To a light the cable crosses its room's ceiling; so does one that starts on a ceiling.
  const overCeiling = { ...TRUNK_PROFILE, across: LIGHT_PROFILE.across }
  const trunk = source.ceiling ? overCeiling : TRUNK_PROFILE
  const idsOf = (ceiling: boolean): string[] =>
    targets.filter((target) => (target.ceiling ?? false) === ceiling).map(({ id }) => id)
  const found = new Map([
    ...orthoPaths(network, SOURCE_ID, trunk, idsOf(false)),
    ...orthoPaths(network, SOURCE_ID, overCeiling, idsOf(true)),
  ])

  const paths = targets.map(({ id }) => found.get(id))
  const doorPoints = layout.doors.flatMap((door) => door.points)
  const simplified = simplifyShared(
    paths.map((path) => path?.path ?? []),
    doorPoints,
  )
  return {
    source: wallPoint(wall, clamp(source.offset, 0, wall.length)),
    points: paths.map((path, i) => {
      if (!path) return null
      const { planLength, entryLength, roomIds } = path
      return { planLength, entryLength, roomIds, path: simplified[i]! }
    }),
    roomEntry: orthoRoomEntry(network, SOURCE_ID, trunk),
  }
}

/** The middles of all elements that pass the filter, to be routed to. */
export function wallTargets(
  rooms: readonly Room[],
  filter: (element: WallElement) => boolean,
  solvedRooms?: ReadonlyMap<string, SolvedRoom>,
): RoutePoint[] {
  return rooms.flatMap((room) => {
    const elements = (room.elements ?? []).filter(filter)
    if (elements.length === 0) return []

    const solved = solvedRooms?.get(room.id) ?? solveRoom(room)
    return resolveElements(room, solved)
      .filter(({ element }) => elements.includes(element))
      .map(({ element, offset, width, center, elevation, height }) => ({
        id: element.id,
        roomId: room.id,
        wallId: element.wallId,
        offset: center ?? offset + width / 2,
        elevation: Math.round(elevation + height / 2),
      }))
  })
}

/** All ceiling lights, to be routed to. */
export function ceilingTargets(rooms: readonly Room[]): RoutePoint[] {
  return rooms.flatMap((room) =>
    ceilingLights(room)
      .filter((light) => room.walls.some(({ id }) => id === light.wallId))
      .map(({ id, wallId, offset, distance }) => ({
        id,
        roomId: room.id,
        wallId,
        offset,
        distance,
        elevation: room.ceilingHeight ?? DEFAULT_ROUTE_CEILING,
        ceiling: true,
      })),
  )
}

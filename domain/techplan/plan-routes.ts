// How cables and pipes run over the flat's plan once the crew has marked where they start: power from
// the panel, low voltage from its own panel or the same one, water from the inlet.
// Rooms go by the project's ids. Lengths are metres to centimetres, path points whole millimetres.

import { flatLayout } from '../design/flat-layout.ts'
import { markedInlet } from '../design/plumbing/inlet-place.ts'
import { type DesignRoom, markedPlace } from '../design/project-rooms.ts'
import { hungOn, wholeMm } from '../design/wiring/points.ts'
import { isTransitRoom } from '../estimate/room-kind.ts'
import type { WallElement } from '../records/room.ts'
import type { ProjectTechPlan, TechPlanPlace } from '../records/tech-plan.ts'
import { analysisOf } from '../room/analysis.ts'
import { isLeakSensor } from '../room/fittings.ts'
import type { Vec2 } from '../room/geometry.ts'
import type { ApartmentLayout } from '../room/layout.ts'
import {
  CABLE_ROUTE,
  PIPE_ROUTE,
  type RoutedPoint,
  type RouteOptions,
  routeFrom,
  routeMetres,
  wallTargets,
} from '../routes/routes.ts'

export type RouteKind = 'power' | 'lowvoltage' | 'water'

export interface RouteLengths {
  /** By element id, from the source to the element. */
  points: ReadonlyMap<string, number>
  /** From the source to where its runs enter the room. */
  rooms: ReadonlyMap<string, number>
}

export interface RouteLine {
  kind: RouteKind
  elementId: string
  /** The element's room. */
  roomId: string
  /** Of a power line in a technical plan: the circuit group that feeds the element. */
  groupKey: string | null
  lengthM: number
  /** From the source to the element. */
  path: readonly Vec2[]
}

export interface RoutesView {
  /** Where the runs start on the plan. */
  sources: Readonly<Record<RouteKind, Vec2 | null>>
  /** Power first, then low voltage, then water. */
  lines: readonly RouteLine[]
}

/** Null for what has no marked source on the plan. */
export interface PlanRoutes {
  power: RouteLengths | null
  lowVoltage: RouteLengths | null
  water: RouteLengths | null
  view: RoutesView | null
}

export const NO_PLAN_ROUTES: PlanRoutes = { power: null, lowVoltage: null, water: null, view: null }

const CABLES: RouteOptions = { ...CABLE_ROUTE, transit: isTransitRoom }
const KINDS: Record<
  RouteKind,
  { takes: (element: WallElement) => boolean; options: RouteOptions }
> = {
  power: { takes: isPowerPoint, options: CABLES },
  lowvoltage: { takes: isLowVoltageToPanel, options: CABLES },
  water: { takes: isWaterPoint, options: PIPE_ROUTE },
}

export function techPlanPlanRoutes(
  rooms: readonly DesignRoom[],
  doc: ProjectTechPlan | null,
): PlanRoutes {
  const panel = markedPlace(rooms, doc?.panel)
  const lowVoltagePanel = markedPlace(rooms, doc?.lowVoltagePanel) ?? panel
  const inlet = inletPlace(rooms, doc)
  const layout = (lowVoltagePanel || inlet) && flatLayout(rooms)
  if (!layout) return NO_PLAN_ROUTES

  const power = routesOf('power', panel, rooms, layout)
  const lowVoltage = routesOf('lowvoltage', lowVoltagePanel, rooms, layout)
  const water = routesOf('water', inlet, rooms, layout)
  if (!power && !lowVoltage && !water) return NO_PLAN_ROUTES

  return {
    power: power?.lengths ?? null,
    lowVoltage: lowVoltage?.lengths ?? null,
    water: water?.lengths ?? null,
    view: {
      sources: {
        power: power?.source ?? null,
        lowvoltage: lowVoltage?.source ?? null,
        water: water?.source ?? null,
      },
      lines: [power, lowVoltage, water].flatMap((routes) => routes?.lines ?? []),
    },
  }
}

/** Pipes start where the cabinet hangs, which may be high over a toilet. */
function inletPlace(
  rooms: readonly DesignRoom[],
  doc: ProjectTechPlan | null,
): TechPlanPlace | null {
  const marked = markedPlace(rooms, doc?.waterInlet)
  const elevation = marked?.elevation ?? markedInlet(rooms, doc)?.place.elevation
  return marked && { ...marked, elevation }
}

interface KindRoutes {
  source: Vec2
  lengths: RouteLengths
  lines: RouteLine[]
}

/** Null without a source on the plan. */
function routesOf(
  kind: RouteKind,
  place: TechPlanPlace | null,
  rooms: readonly DesignRoom[],
  layout: ApartmentLayout,
): KindRoutes | null {
  const home = rooms.find(({ id }) => id === place?.roomId)
  if (!place || !home) return null

  const wall = layout.placed
    .find(({ roomId }) => roomId === home.room.id)
    ?.walls.find(({ wallId }) => wallId === place.wallId)
  if (!wall) return null

  const { takes, options } = KINDS[kind]
  // Pipes start in corners, cables can't.
  const offset = kind === 'water' ? place.offset : hungOn(wall, place.offset)
  const source = { ...place, id: '', roomId: home.room.id, offset }
  const solved = new Map(rooms.map(({ room }) => [room.id, analysisOf(room).solved]))
  const measured = rooms.map(({ room }) => room)
  const routes = routeFrom(layout, source, wallTargets(measured, takes, solved), options)
  if (!routes) return null

  const lines = routes.points.flatMap((point) => (point ? lineOf(kind, point, rooms) : []))
  const entries = rooms.flatMap(({ id, room }): [string, number][] => {
    const entry = routes.roomEntry.get(room.id)
    return entry === undefined ? [] : [[id, routeMetres(entry + routes.sourceVertical)]]
  })
  return {
    source: wholeMm(routes.source),
    lengths: {
      points: metresToPoints(lines, kind),
      rooms: new Map(entries),
    },
    lines,
  }
}

/** By element id, from the source of this kind of runs. */
export function metresToPoints(lines: readonly RouteLine[], kind: RouteKind): Map<string, number> {
  return new Map(
    lines
      .filter((line) => line.kind === kind)
      .map(({ elementId, lengthM }) => [elementId, lengthM]),
  )
}

function lineOf(
  kind: RouteKind,
  { id: elementId, roomIds, length, path }: RoutedPoint,
  rooms: readonly DesignRoom[],
): RouteLine {
  const roomId = rooms.find(({ room }) => room.id === roomIds.at(-1))?.id ?? ''
  const lengthM = routeMetres(length)
  return { kind, elementId, roomId, groupKey: null, lengthM, path: path.map(wholeMm) }
}

export function isPowerPoint({ type }: WallElement): boolean {
  return type === 'socket' || type === 'switch' || type === 'light'
}

/** Whether its cable leads to the low-voltage panel; leak sensors belong to their controller. */
export function isLowVoltageToPanel(element: WallElement): boolean {
  return element.type === 'lowvoltage' && !isLeakSensor(element)
}

/** Fixtures, and the leak sensors that close the water. */
export function isWaterPoint(element: WallElement): boolean {
  return element.type === 'plumbing' || isLeakSensor(element)
}

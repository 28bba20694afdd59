// Lays the cables of a flat's circuit groups over its plan: lights through junction boxes, sockets in
// chains, everything else straight from the panel. What cannot be reached is left to the norm
// formulas of the electrical plan; nothing throws.

import { isTransitRoom } from '../../estimate/room-kind.ts'
import type { Segment } from '../../records/segments.ts'
import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import { lowVoltageOf } from '../../room/fittings.ts'
import type { ApartmentLayout } from '../../room/layout.ts'
import { orthoNetwork } from '../../routes/lane-network.ts'
import { PathsFrom, simplifyShared, TRUNK_PROFILE } from '../../routes/lane-paths.ts'
import type { RoutePoint } from '../../routes/plan-route.ts'
import { squaredLayout } from '../../routes/squared-layout.ts'
import { flatLayout } from '../flat-layout.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { DesignRoom } from '../project-rooms.ts'
import { planBranchBoxes } from './branch-boxes.ts'
import {
  type RoomPart,
  type Routing,
  roomParts,
  type WiringContext,
  wiringContext,
} from './context.ts'
import { type BoxPlan, planRoomBoxes } from './light-boxes.ts'
import { lightGroup } from './light-tree.ts'
import { planPoint, type WiringPoint, type WiringRoom, wholeMm } from './points.ts'
import { LaidCables, Part, SECTION_MM2 } from './run-builder.ts'
import { socketChain } from './socket-chains.ts'
import { PANEL_NODE, type Wiring, type WiringRun } from './wiring.ts'

export interface RoutedWiring {
  wiring: Wiring
  /** By group key: the project ids of the rooms in which all of the group's points are reached. */
  wired: ReadonlyMap<string, ReadonlySet<string>>
}

export interface WiringOptions {
  /** The rooms on the flat's plan, when somebody laid them out already. */
  layout?: ApartmentLayout
}

/** Null for a flat without a plan, or whose panel stands in no room of it. */
export function techPlanWiringCalc(
  rooms: readonly DesignRoom[],
  groups: readonly CircuitGroup[],
  doc: ProjectTechPlan | null,
  segment: Segment,
  options: WiringOptions = {},
): RoutedWiring | null {
  const layout = options.layout ? squaredLayout(options.layout) : flatLayout(rooms)
  const context = layout && wiringContext(rooms, doc, layout)
  if (!context) return null

  const roomBoxes = planRoomBoxes(context, groups)
  const boxes = [...roomBoxes, ...planBranchBoxes(context, groups, roomBoxes)]
  const network = orthoNetwork(layout, nodesOf(context, boxes), { transit: isTransitRoom })
  const fromPanel = new PathsFrom(network, PANEL_NODE, TRUNK_PROFILE)
  const laid = new LaidCables()
  const routing: Routing = { ...context, network, fromPanel, laid }

  for (const group of groups) {
    const parts = roomParts(context, group)
    switch (group.kind) {
      case 'led':
        break // LED strips hang on drivers, which have no place on the plan.
      case 'light':
        lightGroup(
          routing,
          group,
          boxes.filter(({ box }) => box.groupKey === group.key),
        )
        break
      case 'sockets':
        if (segment === 'elite') wireAsStar(routing, group, parts)
        else socketChain(routing, group, parts)
        break
      case 'line':
        wireAsStar(routing, group, parts)
    }
  }
  wireLowVoltage(routing)

  const wiring: Wiring = {
    boxes: laid.boxes,
    runs: finishPaths(laid.runs, layout),
    panelAssumed: context.panelAssumed,
    cableByGroupM: laid.cableByGroupM(),
  }
  return { wiring, wired: laid.wired }
}

/** The wiring alone. */
export function techPlanWiring(
  rooms: readonly DesignRoom[],
  groups: readonly CircuitGroup[],
  doc: ProjectTechPlan | null,
  segment: Segment,
): Wiring | null {
  return techPlanWiringCalc(rooms, groups, doc, segment)?.wiring ?? null
}

/** Everything that cables join: panels, points, boxes, and switches that the rooms still lack. */
function nodesOf(
  { panel, lowVoltagePanel, points }: WiringContext,
  boxes: readonly BoxPlan[],
): RoutePoint[] {
  const madeUp = new Map<string, WiringPoint>()
  for (const { entry, anchor } of boxes) {
    if (entry && !points.has(entry.id)) madeUp.set(entry.id, entry)
    madeUp.set(anchor.id, anchor)
  }
  return [
    panel,
    ...(lowVoltagePanel ? [lowVoltagePanel] : []),
    ...points.values(),
    ...madeUp.values(),
  ]
}

/** A cable of its own from the panel to each point. */
function wireAsStar(
  { rooms, points, panel, fromPanel, laid }: Routing,
  group: CircuitGroup,
  parts: readonly RoomPart[],
): void {
  for (const { pr, ids } of parts) {
    const part = new Part(group.key, 'power', SECTION_MM2[group.cable])
    for (const id of ids) wirePoint(part, rooms.get(pr)!, points.get(id)!, fromPanel, panel.rise)
    laid.commit(part, group, pr)
  }
}

/** Each point from the low-voltage panel. Leak sensors belong to their controller. */
function wireLowVoltage({ rooms, points, lowVoltagePanel, network, laid }: Routing): void {
  if (!lowVoltagePanel) return

  const paths = new PathsFrom(network, lowVoltagePanel.id, TRUNK_PROFILE)
  for (const point of points.values()) {
    const room = rooms.get(point.pr)!
    const element = room.room.elements?.find(({ id }) => id === point.id)
    if (point.kind !== 'lowvoltage' || !element || lowVoltageOf(element) === 'leak_sensor') continue

    const part = new Part(null, 'lowvoltage', null)
    wirePoint(part, room, point, paths, lowVoltagePanel.rise)
    laid.commit(part, null, room.pr)
  }
}

function wirePoint(
  part: Part,
  room: WiringRoom,
  point: WiringPoint,
  paths: PathsFrom,
  rise: number,
): void {
  part.connect(PANEL_NODE, point.id, room.pr, paths.to(point.id), rise, 0)
  const height = point.ceilingMm - point.elevation
  part.drop(PANEL_NODE, point.id, room.pr, planPoint(room, point), height)
}

/**
 * Power cables without the points of straight stretches, so that those which run together match;
 * all in whole millimetres, rounded last, because rounding bends a slanted line.
 */
function finishPaths(runs: readonly WiringRun[], { doors }: ApartmentLayout): WiringRun[] {
  const power = runs.filter(({ kind, role }) => kind === 'power' && role !== 'drop')
  const simplified = simplifyShared(
    power.map(({ path }) => path),
    doors.flatMap(({ points }) => points),
  )
  const pathOf = new Map(power.map((run, i) => [run, simplified[i]!]))
  return runs.map((run) => ({ ...run, path: (pathOf.get(run) ?? run.path).map(wholeMm) }))
}

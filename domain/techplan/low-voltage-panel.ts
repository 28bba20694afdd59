// A flat's low-voltage panel: what it holds, and the cable from it to the points of each room.
// Every point has a cable of its own; an intercom is only joined to the line at the entrance door, and
// leak sensors belong to the controller at the water inlet.

import { toTenths } from '../design/along-walls.ts'
import { routedLength } from '../design/groups/lengths.ts'
import { housingFor } from '../design/power-panel.ts'
import type { DesignRoom } from '../design/project-rooms.ts'
import { segmentRank } from '../estimate/segments.ts'
import type { LowVoltageKind, WallElement } from '../records/room.ts'
import type { Segment } from '../records/segments.ts'
import type { TechPlanPlace } from '../records/tech-plan.ts'
import { LOW_VOLTAGE_SPECS, lowVoltageOf } from '../room/fittings.ts'
import { FALLBACK_WALL_HEIGHT } from '../room/kinds.ts'
import { sum } from '../room/lists.ts'
import type { RouteLengths } from './plan-routes.ts'

/** The cable to each kind of point. */
const CABLES: Record<LowVoltageKind, 'utp' | 'coax' | null> = {
  internet: 'utp',
  tv: 'coax',
  intercom: 'utp',
  wifi: 'utp',
  camera: 'utp',
  leak_sensor: null,
  other: 'utp',
}
const INTERCOM_UTP_M = 3
/** Left at both ends of each cable from the panel. */
const CABLE_ENDS_M = 1
export const LOW_VOLTAGE_CABLE_RESERVE_PCT = 10

/** A router feeds so many points without a switch. */
const ROUTER_PORTS = 4
const SWITCH_SIZES = [5, 8, 16, 24]
const SPLITTER_SIZES = [2, 3, 4, 6, 8]
const HOUSING_SIZES = [12, 24, 36, 48, 72]
const HOUSING_RESERVE_PCT = 20

/** Widths in the panel. A patch panel takes one for each port. */
const MODULES = {
  router: 12,
  /** Up to 8 ports. */
  switchSmall: 6,
  switchLarge: 12,
  splitter: 4,
  socket: 3,
}

interface Equipment {
  /** Points on the network. */
  ports: number
  router: boolean
  /** Ports of the network switch; 0 without one. */
  switchPorts: number
  /** The switch powers points over their cable. */
  poe: boolean
  /** Outputs of the TV splitter; 0 without one. */
  tvSplitter: number
  /** Ports of the patch panel; 0 without one. */
  patchPanel: 0 | 12 | 24
  /** Sockets that feed what is in the panel. */
  powerSockets: number
}

export interface RoomLowVoltage {
  /** Project-room id. */
  roomId: string
  /** With a cable; leak sensors don't count. */
  points: number
  /** Metres to 0.1, without reserve. */
  utpM: number
  coaxM: number
}

export interface LowVoltagePanelPlan extends Equipment {
  place: TechPlanPlace | null
  /** Nobody marked the panel: it hangs beside the power panel. */
  assumed: boolean
  /** The place's room, by the project's id. */
  roomId: string | null
  points: Readonly<Record<LowVoltageKind, number>>
  /** Of the equipment. */
  modules: number
  /** 0 for an empty panel. */
  housing: number
  reservePct: number
  /** Whole metres to buy, the reserve included. */
  cable: { utpM: number; coaxM: number; category: '5e' | '6' }
  byRoom: readonly RoomLowVoltage[]
}

/** Null for a flat without points to cable. `fromPanelM` is the usual distance of a room. */
export function lowVoltagePanel(
  rooms: readonly DesignRoom[],
  segment: Segment,
  fromPanelM: number,
  place: TechPlanPlace | null,
  assumed: boolean,
  routes: RouteLengths | null,
): LowVoltagePanelPlan | null {
  const byRoom = rooms.flatMap((room) => roomCables(room, fromPanelM, routes) ?? [])
  if (byRoom.length === 0) return null

  const points = countPoints(rooms)
  const equipment = equipmentFor(points)
  const modules = modulesOf(equipment)
  return {
    place,
    assumed,
    roomId: place?.roomId ?? null,
    points,
    ...equipment,
    modules,
    housing:
      modules === 0
        ? 0
        : housingFor(Math.ceil((modules * (100 + HOUSING_RESERVE_PCT)) / 100), HOUSING_SIZES),
    reservePct: HOUSING_RESERVE_PCT,
    cable: {
      utpM: withReserve(byRoom.map(({ utpM }) => utpM)),
      coaxM: withReserve(byRoom.map(({ coaxM }) => coaxM)),
      category: segmentRank(segment) >= 3 ? '6' : '5e',
    },
    byRoom,
  }
}

function pointsIn({ room }: DesignRoom): WallElement[] {
  return (room.elements ?? []).filter(({ type }) => type === 'lowvoltage')
}

/** Null for a room without points to cable. */
function roomCables(
  projectRoom: DesignRoom,
  fromPanelM: number,
  routes: RouteLengths | null,
): RoomLowVoltage | null {
  const { id: roomId, room } = projectRoom
  const toRoomM = routedLength(routes?.rooms, roomId) ?? fromPanelM
  const cables = pointsIn(projectRoom).flatMap((point) => {
    const kind = lowVoltageOf(point)
    const cable = CABLES[kind]
    if (!cable) return []
    if (kind === 'intercom') return [{ cable, lengthM: INTERCOM_UTP_M }]

    const ceilingMm = room.ceilingHeight ?? FALLBACK_WALL_HEIGHT
    const heightMm = point.elevation ?? LOW_VOLTAGE_SPECS[kind].elevation
    const dropM = Math.max(0, ceilingMm - heightMm) / 1000
    const routedM = routedLength(routes?.points, point.id)
    return [{ cable, lengthM: (routedM ?? toRoomM + dropM) + CABLE_ENDS_M }]
  })
  if (cables.length === 0) return null

  const metresOf = (kind: 'utp' | 'coax') =>
    toTenths(sum(cables.filter(({ cable }) => cable === kind).map(({ lengthM }) => lengthM)))
  return { roomId, points: cables.length, utpM: metresOf('utp'), coaxM: metresOf('coax') }
}

function countPoints(rooms: readonly DesignRoom[]): Record<LowVoltageKind, number> {
  const kinds = rooms.flatMap(pointsIn).map(lowVoltageOf)
  const count = (kind: LowVoltageKind) => kinds.filter((other) => other === kind).length
  return {
    internet: count('internet'),
    tv: count('tv'),
    intercom: count('intercom'),
    wifi: count('wifi'),
    camera: count('camera'),
    leak_sensor: count('leak_sensor'),
    other: count('other'),
  }
}

function equipmentFor(points: Readonly<Record<LowVoltageKind, number>>): Equipment {
  const { internet, wifi, camera, tv, other } = points
  const ports = internet + wifi + camera + other
  const poe = wifi + camera > 0
  const needsSwitch = ports > ROUTER_PORTS || poe
  return {
    ports,
    router: internet + wifi > 0,
    // One port leads to the router.
    switchPorts: needsSwitch ? sizeFor(ports + 1, SWITCH_SIZES) : 0,
    poe,
    tvSplitter: tv < 2 ? 0 : sizeFor(tv, SPLITTER_SIZES),
    patchPanel: patchPanelFor(ports),
    powerSockets: powerSocketsFor(ports + tv, poe),
  }
}

function sizeFor(needed: number, sizes: readonly number[]): number {
  return sizes.find((size) => size >= needed) ?? sizes.at(-1)!
}

function patchPanelFor(ports: number): Equipment['patchPanel'] {
  if (ports <= 5) return 0
  return ports <= 12 ? 12 : 24
}

function powerSocketsFor(points: number, poe: boolean): number {
  if (points === 0) return 0
  return poe ? 2 : 1
}

function modulesOf(equipment: Equipment): number {
  const { router, switchPorts, patchPanel, tvSplitter, powerSockets } = equipment
  return (
    (router ? MODULES.router : 0) +
    (switchPorts > 0 ? switchModules(switchPorts) : 0) +
    patchPanel +
    (tvSplitter > 0 ? MODULES.splitter : 0) +
    powerSockets * MODULES.socket
  )
}

function switchModules(ports: number): number {
  return ports <= 8 ? MODULES.switchSmall : MODULES.switchLarge
}

/** Metres to buy. */
function withReserve(metres: readonly number[]): number {
  return Math.ceil(sum(metres) * (1 + LOW_VOLTAGE_CABLE_RESERVE_PCT / 100))
}

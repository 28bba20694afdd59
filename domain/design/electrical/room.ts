// The electrical points of one room: those on its walls and ceiling where the crew has placed any,
// else those of the norm, with what the water cabinet adds. Metres.

import type { DedicatedLine, Room } from '../../records/room.ts'
import { ceilingLights, ceilingLightWatts } from '../../room/ceiling.ts'
import type { CabinetSocket } from '../cabinet/power-sockets.ts'
import type { GroupRoom, RoomRoute, SocketZone } from '../groups/group-room.ts'
import {
  type CeilingCounts,
  ceilingCounts,
  type PlacedPoints,
  placedLines,
  placedLowVoltage,
  placedPoints,
  plainSockets,
  roomLinesWithPlaced,
} from '../placed-points.ts'
import type { DesignRoom } from '../project-rooms.ts'
import type { NormRow, RoomNorm } from '../room-norms.ts'
import { dropTo, type RoomPosts, roomChases, roomRoute } from './room-cable.ts'

export interface ElectricalRoom {
  /** Project-room id. */
  roomId: string
  name: string
  /** Gangs. */
  sockets: number
  switches: number
  /** Points of light: wall lights, and those on the ceiling or by norm. */
  lights: number
  /** Those of the water cabinet come last. */
  lines: readonly DedicatedLine[]
  cabinetLines: readonly DedicatedLine[]
  /** Sockets of the water cabinet that count in `sockets`. */
  cabinetSockets: number
  /** The least number of sockets by СП 256. */
  minByNorm: number
  /** Whether posts are placed on the walls, set by the crew as numbers, or those of the norm. */
  source: 'placed' | 'manual' | 'default'
  lightsBy: 'manual' | 'default'
  /** On walls and ceiling. */
  lightsPlaced: number
  lightsCeiling: number
  ceiling: CeilingCounts
  /** Leak sensors too. */
  lowVoltage: number
  routeM: RoomRoute
}

/** What the flat gives to the room. */
export interface RoomSupply {
  fromPanelM: number
  /** Lines of the water cabinet. */
  cabinetLines: readonly DedicatedLine[]
  /** Sockets of the water cabinet that nobody has placed yet. */
  cabinetSockets: readonly CabinetSocket[]
}

export interface PlannedRoom {
  room: ElectricalRoom
  points: GroupRoom
  chaseM: number
  /** Low-voltage points with a box of their own. */
  lowVoltageBoxes: number
  warnings: readonly string[]
}

const ZONES: Record<NormRow, SocketZone> = {
  kitchen: 'kitchen',
  bathroom: 'wet',
  toilet: 'wet',
  living: 'rest',
  bedroom: 'rest',
  corridor: 'rest',
  balcony: 'rest',
}

/** Sockets of the norm share posts and stand above the skirting, in a kitchen also at the worktop. */
const SOCKETS_PER_POST = 1.5
const MEAN_SOCKET_HEIGHT_M = 0.3
const MEAN_KITCHEN_HEIGHT_M = 0.7
const SWITCH_HEIGHT_M = 0.9

const CONTROLLER_HEIGHT_M = 1.2
const GAS_ALARM_DROP_M = 0.3

/** The zone whose sockets share groups with those of such a room. */
export function socketZone(row: NormRow): SocketZone {
  return ZONES[row]
}

export function planRoom(projectRoom: DesignRoom, norm: RoomNorm, supply: RoomSupply): PlannedRoom {
  const { room } = projectRoom
  const placed = placedPoints(room)
  const hasSockets = placed.socketPosts.length > 0
  const boxed = placedLowVoltage(room).filter(({ kind }) => kind !== 'leak_sensor')

  const counts = countPoints(projectRoom, norm, supply, placed)
  const posts: RoomPosts = {
    socketDrops: hasSockets
      ? placed.socketPosts.map(({ heightM }) => dropTo(heightM, norm.geom))
      : normSocketDrops(norm, supply.cabinetSockets),
    switchDrops:
      placed.switchPosts.length > 0
        ? placed.switchPosts.map((heightM) => dropTo(heightM, norm.geom))
        : Array.from({ length: counts.switches }, () => dropTo(SWITCH_HEIGHT_M, norm.geom)),
    lowVoltageDrops: boxed.map(({ heightM }) => dropTo(heightM, norm.geom)),
    sockets: counts.sockets,
    lights: counts.lights,
    lines: counts.lines.length,
  }
  const electrical = { ...counts, routeM: roomRoute(posts, norm.geom, supply.fromPanelM) }
  return {
    room: electrical,
    points: groupRoom(room, electrical, socketZone(norm.row), supply.fromPanelM),
    chaseM: roomChases(posts, norm.geom),
    lowVoltageBoxes: boxed.length,
    warnings: [
      ...(hasSockets ? supply.cabinetSockets.map(missingSocketWarning) : []),
      ...minimumWarning(placed, norm),
    ].map((warning) => `${room.name}: ${warning}`),
  }
}

function countPoints(
  { id: roomId, room }: DesignRoom,
  norm: RoomNorm,
  { cabinetLines, cabinetSockets }: RoomSupply,
  placed: PlacedPoints,
): Omit<ElectricalRoom, 'routeM'> {
  const hasSockets = placed.socketPosts.length > 0
  const hasSwitches = placed.switchPosts.length > 0
  const onCeiling = ceilingLights(room)
  const addedSockets = hasSockets ? 0 : cabinetSockets.length
  const byDefault = norm.manual ? 'manual' : 'default'
  return {
    roomId,
    name: room.name,
    sockets: hasSockets ? placed.sockets : norm.sockets + addedSockets,
    switches: hasSwitches ? placed.switches : norm.switches,
    lights: (onCeiling.length || norm.lights) + placed.lights,
    lines: [...roomLinesWithPlaced(norm.lines, placedLines(room)), ...cabinetLines],
    cabinetLines,
    cabinetSockets: addedSockets,
    minByNorm: norm.minByNorm,
    source: hasSockets || hasSwitches ? 'placed' : byDefault,
    lightsBy: norm.own?.lights === undefined ? 'default' : 'manual',
    lightsPlaced: placed.lights + onCeiling.length,
    lightsCeiling: onCeiling.length,
    ceiling: ceilingCounts(onCeiling),
    lowVoltage: placedLowVoltage(room).length,
  }
}

/** The room as circuit groups take it: its counts, and which elements stand for them. */
function groupRoom(
  room: Room,
  { roomId, name, sockets, lights, lines, routeM }: ElectricalRoom,
  zone: SocketZone,
  fromPanelM: number,
): GroupRoom {
  return {
    roomId,
    name,
    zone,
    sockets,
    socketElements: plainSockets(room).map(({ id, gang = 1 }) => ({ id, gang })),
    lights,
    lightElements: idsOf(room, 'light'),
    ceilingElements: ceilingLights(room).map((light) => ({
      id: light.id,
      watts: ceilingLightWatts(light),
    })),
    switchElements: idsOf(room, 'switch'),
    lines,
    lineElements: placedLines(room),
    route: routeM,
    fromPanelM,
  }
}

function idsOf(room: Room, type: 'light' | 'switch'): string[] {
  return (room.elements ?? []).filter((element) => element.type === type).map(({ id }) => id)
}

/** Of the norm's sockets, then of the water cabinet's. */
function normSocketDrops(
  { row, sockets, geom }: RoomNorm,
  cabinetSockets: readonly CabinetSocket[],
): number[] {
  const heightM = row === 'kitchen' ? MEAN_KITCHEN_HEIGHT_M : MEAN_SOCKET_HEIGHT_M
  const posts = Math.ceil(sockets / SOCKETS_PER_POST)
  return [
    ...Array.from({ length: posts }, () => dropTo(heightM, geom)),
    ...cabinetSockets.map(({ kind }) =>
      kind === 'gas_alarm' ? GAS_ALARM_DROP_M : dropTo(CONTROLLER_HEIGHT_M, geom),
    ),
  ]
}

function missingSocketWarning({ kind, anchor }: CabinetSocket): string {
  if (kind === 'gas_alarm') {
    return (
      'нет розетки сигнализатора загазованности — поставьте её высоко на стене, около 300 мм от ' +
      'потолка, не над плитой и не ближе 1 м от газовых приборов (авторасстановка предложит место)'
    )
  }
  const where = anchor
    ? 'авторасстановка предложит место'
    : 'отметьте ввод воды — авторасстановка предложит место'
  return (
    'нет розетки контроллера защиты от протечек — поставьте её рядом со сантехшкафом, ' +
    `вне мокрой ниши (${where})`
  )
}

/** Only what the crew placed or set can fall below the minimum. */
function minimumWarning(placed: PlacedPoints, { own, minByNorm }: RoomNorm): string[] {
  const below = (text: string, sockets = minByNorm) =>
    sockets < minByNorm ? [`${text} ${sockets} — ниже минимума по СП 256 (${minByNorm})`] : []
  return placed.socketPosts.length > 0
    ? below('розеток на развёртках', placed.sockets)
    : below('розеток', own?.sockets)
}

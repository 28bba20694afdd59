// How many sockets, switches, lights and dedicated power lines a room needs: by the quality class of
// its renovation and СП 256, unless the crew has set its own numbers in the room's finish.
// Metres and square metres. A room whose outline can't be built counts with a typical size.

import { effectiveRoomFinish, warmFloorNeeded } from '../estimate/finishes.ts'
import { roundTo } from '../estimate/money.ts'
import { roomKindOf } from '../estimate/room-kind.ts'
import { SEGMENT_PRESETS } from '../estimate/segment-presets.ts'
import { type SegmentPresets, segmentRank } from '../estimate/segments.ts'
import type { ElectricalCounts, ProjectSpec } from '../records/finishes.ts'
import type { DedicatedLine, Room, RoomKind } from '../records/room.ts'
import type { Segment } from '../records/segments.ts'
import { analysisOf } from '../room/analysis.ts'
import { computeQuantity } from '../room/quantities.ts'
import type { DesignRoom } from './project-rooms.ts'

export type NormRow =
  'kitchen' | 'living' | 'bedroom' | 'corridor' | 'bathroom' | 'toilet' | 'balcony'

/** Socket gangs, switches, points of light. */
type PointCounts = readonly [sockets: number, switches: number, lights: number]

export const ROOM_POINTS: Readonly<Record<NormRow, Readonly<Record<Segment, PointCounts>>>> = {
  kitchen: { economy: [6, 1, 1], standard: [9, 1, 2], comfort: [13, 2, 3], elite: [18, 3, 4] },
  living: { economy: [7, 1, 1], standard: [10, 1, 2], comfort: [15, 2, 3], elite: [21, 3, 5] },
  bedroom: { economy: [5, 1, 1], standard: [8, 1, 2], comfort: [11, 2, 3], elite: [15, 3, 4] },
  corridor: { economy: [1, 1, 1], standard: [2, 2, 2], comfort: [3, 2, 4], elite: [4, 3, 6] },
  bathroom: { economy: [2, 1, 1], standard: [2, 1, 2], comfort: [3, 2, 3], elite: [4, 3, 4] },
  toilet: { economy: [0, 1, 1], standard: [1, 1, 1], comfort: [1, 1, 2], elite: [2, 1, 2] },
  balcony: { economy: [0, 1, 1], standard: [1, 1, 1], comfort: [2, 1, 2], elite: [3, 1, 2] },
}

export const TYPICAL_ROOM_AREA_M2: Readonly<Record<NormRow, number>> = {
  kitchen: 10,
  living: 18,
  bedroom: 13,
  corridor: 7,
  bathroom: 4.5,
  toilet: 1.5,
  balcony: 4,
}

/** Rooms where a longer perimeter brings more sockets. */
const ROWS_BY_PERIMETER: readonly NormRow[] = ['kitchen', 'living', 'bedroom', 'corridor']
/** One more socket for each of these beyond the perimeter of a typical square room. */
const PERIMETER_STEP_M = 3

const DEFAULT_HEIGHT_M = 2.7

export interface RoomGeom {
  areaM2: number
  perimeterM: number
  heightM: number
  /** Area and perimeter are typical ones: the outline is not measured. */
  typical: boolean
  /** The ceiling height is not measured. */
  noHeight: boolean
}

/** The least number of sockets by СП 256. */
type SocketMinimum = (geom: RoomGeom) => number

const KITCHEN_MINIMUM: SocketMinimum = () => 4
const BY_AREA: SocketMinimum = ({ areaM2 }) => startedSteps(areaM2, 10)
const BY_PERIMETER: SocketMinimum = ({ perimeterM }) => startedSteps(perimeterM, 3)
const NO_MINIMUM: SocketMinimum = () => 0

const KIND_NORMS: Record<RoomKind, { row: NormRow; minimum: SocketMinimum }> = {
  kitchen: { row: 'kitchen', minimum: KITCHEN_MINIMUM },
  living: { row: 'living', minimum: BY_PERIMETER },
  bedroom: { row: 'bedroom', minimum: BY_PERIMETER },
  other: { row: 'bedroom', minimum: BY_PERIMETER },
  hall: { row: 'corridor', minimum: BY_AREA },
  corridor: { row: 'corridor', minimum: BY_AREA },
  bathroom: { row: 'bathroom', minimum: NO_MINIMUM },
  toilet: { row: 'toilet', minimum: NO_MINIMUM },
  balcony: { row: 'balcony', minimum: NO_MINIMUM },
}

/** From which class on (`segmentRank`) a kind of room has which lines. */
const LINES_BY_CLASS: Partial<Record<RoomKind, readonly (readonly [DedicatedLine, number])[]>> = {
  kitchen: [
    ['stove', 0],
    ['oven', 1],
    ['dishwasher', 1],
  ],
  bathroom: [
    ['washer', 1],
    ['dryer', 2],
  ],
  living: [['aircon', 1]],
  bedroom: [['aircon', 1]],
  other: [['aircon', 2]],
}

/** What a room needs. */
export interface RoomNormPoints {
  kind: RoomKind
  segment: Segment
  /** Gangs: a double socket is 2. */
  sockets: number
  switches: number
  lights: number
  lines: DedicatedLine[]
  /** The least number of sockets by СП 256; 0 where it sets none. */
  minByNorm: number
  /** The room's size is a typical one. */
  typical: boolean
}

export interface RoomNorm extends RoomNormPoints {
  row: NormRow
  geom: RoomGeom
  /** What the crew has set for this room. */
  own?: ElectricalCounts
  /** The crew has set at least one of the counts. */
  manual: boolean
}

export function roomNorm(
  projectRoom: DesignRoom,
  spec: ProjectSpec | null,
  presets: SegmentPresets,
): RoomNorm {
  const { room } = projectRoom
  const { finish, segment, preset, isDefault } = effectiveRoomFinish(spec, projectRoom, presets)
  const kind = roomKindOf(room)
  const { row, minimum } = KIND_NORMS[kind]
  const geom = roomGeom(room, row)
  const own = isDefault ? undefined : finish.electrical

  const density = preset.electrical.density / SEGMENT_PRESETS[segment].electrical.density
  // Without the noise of the division, by which 7.5 sockets would be a hair less.
  const [sockets, switches, lights] = ROOM_POINTS[row][segment].map((count) =>
    Math.round(roundTo(count * density, 6)),
  )
  const minByNorm = minimum(geom)
  return {
    kind,
    segment,
    sockets: own?.sockets ?? Math.max(minByNorm, sockets! + socketsForPerimeter(row, geom)),
    switches: own?.switches ?? switches!,
    lights: own?.lights ?? lights!,
    lines: own?.lines
      ? [...own.lines]
      : defaultLines(kind, segment, warmFloorNeeded(finish, room, preset)),
    minByNorm,
    typical: geom.typical,
    row,
    geom,
    ...(own && { own }),
    manual: own !== undefined && Object.values(own).some((value) => value !== undefined),
  }
}

/** The same without the ground it stands on, for placing points. */
export function roomNormPoints(
  projectRoom: DesignRoom,
  spec: ProjectSpec | null,
  presets: SegmentPresets,
): RoomNormPoints {
  const { row, geom, own, manual, ...points } = roomNorm(projectRoom, spec, presets)
  return points
}

/** The power lines that a room of this kind gets in this class. */
export function defaultLines(
  kind: RoomKind,
  segment: Segment,
  hasWarmFloor: boolean,
): DedicatedLine[] {
  const lines = (LINES_BY_CLASS[kind] ?? [])
    .filter(([, fromRank]) => segmentRank(segment) >= fromRank)
    .map(([line]) => line)
  return hasWarmFloor ? [...lines, 'warm_floor'] : lines
}

function roomGeom(room: Room, row: NormRow): RoomGeom {
  const analysis = analysisOf(room)
  const area = computeQuantity(analysis, { formula: 'floor_area', roomId: room.id }).value
  const perimeter = computeQuantity(analysis, { formula: 'perimeter', roomId: room.id }).value
  const measured = area !== null && area > 0 && perimeter !== null
  return {
    areaM2: measured ? area : TYPICAL_ROOM_AREA_M2[row],
    perimeterM: measured ? perimeter : typicalPerimeter(row),
    heightM: room.ceilingHeight === undefined ? DEFAULT_HEIGHT_M : room.ceilingHeight / 1000,
    typical: !measured,
    noHeight: room.ceilingHeight === undefined,
  }
}

function socketsForPerimeter(row: NormRow, { perimeterM, typical }: RoomGeom): number {
  if (typical || !ROWS_BY_PERIMETER.includes(row)) return 0
  return Math.max(0, Math.floor((perimeterM - typicalPerimeter(row)) / PERIMETER_STEP_M))
}

/** Of a square room. */
function typicalPerimeter(row: NormRow): number {
  return 4 * Math.sqrt(TYPICAL_ROOM_AREA_M2[row])
}

/** Whole steps that cover the value. A fitted outline of 5 by 2 m holds a hair more than 10 m². */
function startedSteps(value: number, step: number): number {
  return Math.ceil(roundTo(value, 2) / step)
}

// What the circuit groups of a flat draw, and whether the input breaker carries it: one phase, 230 V.
// Power is in kilowatts, rounded to 0.1; the method is that of СП 256.1325800.2016, section 7.

import { roundTo } from '../estimate/money.ts'
import { segmentRank } from '../estimate/segments.ts'
import { formatNumberRu } from '../language/words.ts'
import type { DedicatedLine } from '../records/room.ts'
import type { Segment } from '../records/segments.ts'
import { clamp } from '../room/geometry.ts'
import { sum } from '../room/lists.ts'
import type { CircuitGroup } from './groups/circuit-group.ts'
import type { SocketZone } from './groups/group-room.ts'
import type { PowerPanel } from './power-panel.ts'

export const NOMINAL_V = 230

interface Power {
  kw: number
  /** The power factor. */
  cos: number
}

/** Appliances whose power follows from the size of their room instead. */
type LineByArea = 'aircon' | 'warm_floor'

export const TYPICAL_LINE_LOAD: Readonly<Record<Exclude<DedicatedLine, LineByArea>, Power>> = {
  stove: { kw: 7, cos: 1 },
  oven: { kw: 3.5, cos: 1 },
  dishwasher: { kw: 2.2, cos: 0.95 },
  washer: { kw: 2.2, cos: 0.95 },
  dryer: { kw: 2.5, cos: 0.95 },
  boiler: { kw: 2, cos: 1 },
  hood: { kw: 0.3, cos: 0.9 },
  flow_heater: { kw: 6, cos: 1 },
  gas_boiler: { kw: 0.15, cos: 0.9 },
  leak_controller: { kw: 0.05, cos: 0.9 },
}

export const AIRCON_KW_BY_AREA: readonly { upToM2: number; kw: number }[] = [
  { upToM2: 25, kw: 1 },
  { upToM2: 40, kw: 1.5 },
  { upToM2: Number.POSITIVE_INFINITY, kw: 2.5 },
]
export const AIRCON_COS = 0.9

/** Of heated floor. */
export const WARM_FLOOR_W_PER_M2 = 150
/** The part of a room's floor that is heated: furniture stands on the rest. */
export const WARM_FLOOR_SHARE = 0.7

/** For each socket gang. */
export const SOCKET_KW: Readonly<Record<SocketZone, number>> = { kitchen: 0.3, wet: 0.4, rest: 0.1 }
export const SOCKET_COS = 0.95

/** For a light point in a group that carries no watts. */
export const LIGHT_KW = 0.06
export const LIGHT_COS = 0.9

/** What a whole flat draws below the comfort class. */
export const APARTMENT_PR_KW = { electricStove: 10, gas: 4.5 } as const

/** The share of the installed load that runs at once, by that load, in comfort and elite. */
export const COMFORT_KC: readonly (readonly [puKw: number, kc: number])[] = [
  [14, 0.8],
  [20, 0.65],
  [30, 0.6],
  [40, 0.55],
  [50, 0.5],
  [60, 0.48],
  [70, 0.45],
]

export interface GroupLoad extends Power {
  amps: number
  /** The typical power is more than the group's breaker carries. */
  capped: boolean
}

export interface PanelLoad {
  /** Installed load, Ру. */
  pu: number
  /** Demand factor, Кс. */
  kc: number
  /** Design load, Рр. */
  pr: number
  cos: number
  /** Design current in amperes, Iр. */
  ir: number
  un: typeof NOMINAL_V
  /** How `pr` was found, in Russian. */
  method: string
  /** The current is more than the input breaker carries. */
  overInput: boolean
}

/** Floor areas in m² by project-room id. */
export type RoomAreas = ReadonlyMap<string, number>

const NO_AREAS: RoomAreas = new Map()

export function groupLoad(
  group: Pick<CircuitGroup, 'key' | 'kind' | 'line' | 'roomIds' | 'points' | 'watts' | 'wet'> & {
    breaker: Pick<CircuitGroup['breaker'], 'amps'>
  },
  areas: RoomAreas = NO_AREAS,
): GroupLoad {
  const { kw: typical, cos } = typicalPower(group, areas)
  const capacity = (NOMINAL_V * group.breaker.amps * cos) / 1000
  const kw = roundTo(Math.min(typical, Math.floor(capacity * 10) / 10), 1)
  return { kw, cos, amps: ampsOf(kw, cos), capped: typical > capacity + 1e-9 }
}

function typicalPower(group: Parameters<typeof groupLoad>[0], areas: RoomAreas): Power {
  const { kind, line, points, watts, roomIds } = group
  const area = areas.get(roomIds[0] ?? '')
  const statedKw = watts / 1000
  switch (line) {
    case 'aircon':
      return { kw: airconKw(area), cos: AIRCON_COS }
    case 'warm_floor':
      return { kw: warmFloorKw(area), cos: 1 }
    case null:
      if (kind === 'led') return { kw: statedKw, cos: LIGHT_COS }
      if (kind === 'light') return { kw: statedKw || points * LIGHT_KW, cos: LIGHT_COS }
      return { kw: points * SOCKET_KW[zoneOf(group)], cos: SOCKET_COS }
    default: {
      const { kw, cos } = TYPICAL_LINE_LOAD[line]
      return { kw: statedKw || kw, cos }
    }
  }
}

function zoneOf({ key, wet }: Pick<CircuitGroup, 'key' | 'wet'>): SocketZone {
  if (key.startsWith('sockets:kitchen')) return 'kitchen'
  return wet || key.startsWith('sockets:wet') ? 'wet' : 'rest'
}

/** Of an air conditioner, by the floor area of its room. */
export function airconKw(areaM2 = 0): number {
  return AIRCON_KW_BY_AREA.find(({ upToM2 }) => upToM2 >= areaM2)!.kw
}

/** Of a warm floor, by the whole floor area of its room. */
export function warmFloorKw(areaM2 = 0): number {
  if (areaM2 <= 0) return 1
  const watts = areaM2 * WARM_FLOOR_SHARE * WARM_FLOOR_W_PER_M2
  return clamp(roundTo(watts / 1000, 1), 0.3, 3.5)
}

export function panelLoad(
  groups: readonly CircuitGroup[],
  { input }: Pick<PowerPanel, 'input'>,
  segment: Segment,
  areas: RoomAreas = NO_AREAS,
): PanelLoad {
  const pu = roundTo(sum(groups.map((group) => groupLoad(group, areas).kw)), 1)
  const hasStove = groups.some(({ line }) => line === 'stove')
  const hasAircon = groups.some(({ line }) => line === 'aircon')
  const cos = flatCos(hasStove, hasAircon)
  const { pr, method } =
    segmentRank(segment) >= segmentRank('comfort') ? comfortLoad(pu) : apartmentLoad(pu, hasStove)
  const ir = ampsOf(pr, cos)
  return {
    pu,
    kc: pu > 0 ? roundTo(pr / pu, 2) : 0,
    pr,
    cos,
    ir,
    un: NOMINAL_V,
    method,
    overInput: ir > input.amps,
  }
}

function flatCos(hasStove: boolean, hasAircon: boolean): number {
  if (hasStove) return hasAircon ? 0.93 : 0.98
  return hasAircon ? 0.92 : 0.96
}

function comfortLoad(pu: number): Pick<PanelLoad, 'pr' | 'method'> {
  return {
    pr: roundTo(pu * comfortKc(pu), 1),
    method:
      'Рр = Кс · Ру, Кс — для квартир повышенной комфортности по заявленной мощности ' +
      '(СП 256.1325800.2016, раздел 7)',
  }
}

function apartmentLoad(pu: number, hasStove: boolean): Pick<PanelLoad, 'pr' | 'method'> {
  const specific = APARTMENT_PR_KW[hasStove ? 'electricStove' : 'gas']
  const stove = hasStove ? 'с электроплитой' : 'с газовой плитой'
  return {
    pr: roundTo(Math.min(pu, specific), 1),
    method:
      `Рр — удельная расчётная нагрузка квартиры ${stove}, ${formatNumberRu(specific)} кВт ` +
      '(СП 256.1325800.2016, раздел 7); Кс = Рр / Ру',
  }
}

/** Between the table's points in a straight line; not rounded. */
export function comfortKc(pu: number): number {
  const above = COMFORT_KC.findIndex(([kw]) => kw >= pu)
  if (above === -1) return COMFORT_KC.at(-1)![1]

  const [toKw, toKc] = COMFORT_KC[above]!
  const [fromKw, fromKc] = COMFORT_KC[above - 1] ?? [0, toKc]
  return fromKc + ((pu - fromKw) / (toKw - fromKw)) * (toKc - fromKc)
}

/** What to settle with the power company, or null while the input breaker is enough. */
export function inputCurrentNote(
  { ir, overInput }: Pick<PanelLoad, 'ir' | 'overInput'>,
  { curve, amps }: Pick<PowerPanel['input'], 'curve' | 'amps'>,
): string | null {
  if (!overInput) return null
  // 40.3 A must not read as 40 A, which a breaker of 40 A carries.
  const current = Math.round(ir) > amps ? Math.round(ir) : ir
  return (
    `Расчётный ток ${formatNumberRu(current)} А больше вводного автомата ${curve}${amps}: ` +
    'уточните выделенную мощность квартиры у энергоснабжающей организации ' +
    '(при 15 кВт и больше — обычно ввод на 3 фазы).'
  )
}

function ampsOf(kw: number, cos: number): number {
  return roundTo((kw * 1000) / (NOMINAL_V * cos), 1)
}

// The LED strips of a flat: their length and power, from how many ends each is fed, and the power
// supplies ("drivers") that they need. A driver feeds strips of one room and keeps a quarter in reserve.

import { segmentOfRoom } from '../estimate/finishes.ts'
import { roundTo } from '../estimate/money.ts'
import { maxSegment, SEGMENT_LABELS } from '../estimate/segments.ts'
import { formatNumberRu, pluralRu } from '../language/words.ts'
import type { ProjectSpec } from '../records/finishes.ts'
import type { WallElement } from '../records/room.ts'
import type { Segment } from '../records/segments.ts'
import type { LedVoltage, ProjectTechPlan } from '../records/tech-plan.ts'
import { analysisOf } from '../room/analysis.ts'
import { sum } from '../room/lists.ts'
import { LED_WATTS_PER_M } from './led-power.ts'
import type { DesignRoom } from './project-rooms.ts'

export const LED_DRIVER_RESERVE = 0.25
export const LED_DRIVER_SIZES_W = [30, 60, 100, 150, 200, 300] as const
export type LedDriverSize = (typeof LED_DRIVER_SIZES_W)[number]

/** The largest driver that strips are planned on. */
export const LED_DRIVER_MAX_W = 200
/** The most that one driver feeds. */
const MAX_LOAD_W = LED_DRIVER_MAX_W / (1 + LED_DRIVER_RESERVE)

/** The longest strip that is fed from one end. */
export const LED_MAX_RUN_M: Readonly<Record<LedVoltage, number>> = { 12: 5, 24: 10 }
export const LED_DEFAULT_VOLTAGE: LedVoltage = 24

/** One measured strip. */
export interface LedRun {
  elementId: string
  /** Project-room id. */
  roomId: string
  wallId: string
  /** From 1, in the room's order. */
  wallNo: number
  lengthM: number
  wattsPerM: number
  watts: number
  /** Power feeds, at least 1. */
  feeds: number
}

export interface LedDriver {
  /** "led-ROOM-1" */
  id: string
  roomId: string
  /** Its rated power. */
  watts: LedDriverSize
  loadW: number
  /** Ids of the strips. A strip that needs several drivers stands in each. */
  runIds: readonly string[]
}

export interface LedPlan {
  voltage: LedVoltage
  /** The strips lie in aluminium profiles. */
  profile: boolean
  runs: readonly LedRun[]
  drivers: readonly LedDriver[]
  totals: { lengthM: number; watts: number; drivers: number; driverW: number }
  warnings: readonly string[]
}

/** Null in a flat without strips. */
export function ledPlan(
  rooms: readonly DesignRoom[],
  spec: ProjectSpec | null,
  doc: ProjectTechPlan | null,
): LedPlan | null {
  const lit = rooms.filter(({ room }) => room.elements?.some(isStrip))
  if (lit.length === 0) return null

  const voltage = doc?.led?.voltage ?? LED_DEFAULT_VOLTAGE
  const warnings: string[] = []
  const runsByRoom = lit.map((projectRoom) => {
    const strips = roomRuns(projectRoom, spec, doc, voltage)
    warnings.push(...strips.warnings)
    return strips.runs
  })
  const runs = runsByRoom.flat()
  const drivers = runsByRoom.flatMap(roomDrivers)
  if (drivers.length > 0) {
    warnings.push(
      'Блоки питания LED — в доступном месте (ниша с люком, шкаф, короб с крышкой), не замуровывать',
    )
  }
  const finest = maxSegment(lit.map(({ id }) => segmentOfRoom(spec, id)))
  return {
    voltage,
    profile: doc?.led?.profile ?? finest !== 'economy',
    runs,
    drivers,
    totals: {
      lengthM: roundTo(sum(runs.map(({ lengthM }) => lengthM)), 2),
      watts: roundTo(sum(runs.map(({ watts }) => watts)), 2),
      drivers: drivers.length,
      driverW: sum(drivers.map(({ watts }) => watts)),
    },
    warnings,
  }
}

function isStrip({ type }: WallElement): boolean {
  return type === 'led'
}

/** Strips on a wall that is gone drop out; those without a length do so with a warning. */
function roomRuns(
  { id: roomId, room }: DesignRoom,
  spec: ProjectSpec | null,
  doc: ProjectTechPlan | null,
  voltage: LedVoltage,
): { runs: LedRun[]; warnings: string[] } {
  const segment = segmentOfRoom(spec, roomId)
  const { walls } = analysisOf(room).solved
  const maxRun = LED_MAX_RUN_M[voltage]
  const runs: LedRun[] = []
  const warnings: string[] = []

  for (const strip of (room.elements ?? []).filter(isStrip)) {
    const { id: elementId, wallId, width } = strip
    const wallNo = room.walls.findIndex(({ id }) => id === wallId) + 1
    if (wallNo === 0) continue

    const where = `${room.name}, стена ${wallNo}`
    if (width === undefined) {
      warnings.push(`${where}: у LED-ленты нет длины — в расчёт не взяли`)
      continue
    }
    const wall = walls.find((solved) => solved.wallId === wallId)
    const lengthM = Math.round(Math.min(width, wall?.length ?? width) / 10) / 100
    const wattsPerM = ledWattsPerM(strip, segment, doc)
    const feeds = Math.max(1, Math.ceil(lengthM / maxRun))
    if (feeds > 1) {
      warnings.push(
        `${where}: лента ${formatNumberRu(lengthM)} м длиннее ${maxRun} м при ${voltage} В — ` +
          `подвод питания с двух концов (подводов: ${feeds})`,
      )
    }
    const watts = roundTo(lengthM * wattsPerM, 2)
    runs.push({ elementId, roomId, wallId, wallNo, lengthM, wattsPerM, watts, feeds })
  }
  return { runs, warnings }
}

/** Strips share a driver in their order; one that needs more than a whole driver shares with none. */
function roomDrivers(runs: readonly LedRun[]): LedDriver[] {
  const drivers: LedDriver[] = []
  const add = (loadW: number, runIds: readonly string[]) => {
    const roomId = runs[0]!.roomId
    drivers.push({
      id: `led-${roomId}-${drivers.length + 1}`,
      roomId,
      watts: ledDriverSize(loadW * (1 + LED_DRIVER_RESERVE)),
      loadW: roundTo(loadW, 2),
      runIds,
    })
  }

  let load = 0
  let ids: string[] = []
  const closeShared = () => {
    if (load === 0) return
    add(load, ids)
    load = 0
    ids = []
  }
  for (const { watts, elementId } of runs) {
    if (watts > MAX_LOAD_W) {
      closeShared()
      const parts = Math.ceil(watts / MAX_LOAD_W)
      for (let part = 0; part < parts; part++) add(watts / parts, [elementId])
      continue
    }
    // Rounded: 48.3 + 31.7 W are 80 W, and fit a driver for 80.
    if (roundTo(load + watts, 2) > MAX_LOAD_W) closeShared()
    load = roundTo(load + watts, 2)
    ids.push(elementId)
  }
  closeShared()
  return drivers
}

/** The smallest driver for this power, the reserve included; the largest one when none is enough. */
export function ledDriverSize(watts: number): LedDriverSize {
  return LED_DRIVER_SIZES_W.find((size) => size >= watts) ?? 300
}

/** The strip's own power, else the project's, else that of the quality class. */
export function ledWattsPerM(
  { ledWattsPerM: own }: Pick<WallElement, 'ledWattsPerM'>,
  segment: Segment,
  doc: ProjectTechPlan | null,
): number {
  return own ?? doc?.led?.wattsPerM ?? LED_WATTS_PER_M[segment]
}

export function ledSummary({ totals, voltage }: LedPlan): string {
  const { lengthM, watts, drivers } = totals
  const supplies = pluralRu(drivers, 'блок питания', 'блока питания', 'блоков питания')
  const strips = `${formatNumberRu(lengthM)} м, ${formatNumberRu(watts)} Вт`
  return `LED: ${strips}, ${drivers} ${supplies} (${voltage} В)`
}

/** «по классу «Стандарт» — 9,6 Вт/м» */
export function ledWattsNote(segment: Segment): string {
  const watts = formatNumberRu(LED_WATTS_PER_M[segment])
  return `по классу «${SEGMENT_LABELS[segment]}» — ${watts} Вт/м`
}

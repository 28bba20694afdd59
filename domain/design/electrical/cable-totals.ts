// The cable that a flat needs of each section, with the reserve of its quality class, and whether the
// total is usual for its area. Metres.

import { roundTo } from '../../estimate/money.ts'
import { SEGMENT_LABELS } from '../../estimate/segments.ts'
import { formatNumberRu } from '../../language/words.ts'
import type { Segment } from '../../records/segments.ts'
import type { CableSection, ProjectTechPlan } from '../../records/tech-plan.ts'
import { sum } from '../../room/lists.ts'
import { type LineRatings, lineBreakerCable } from '../groups/breakers.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { RoutedLengths } from '../groups/lengths.ts'
import type { ElectricalRoom } from './room.ts'

export type CableBySection = Record<CableSection, number>

export const CABLE_RESERVE_PCT: Readonly<Record<Segment, number>> = {
  economy: 10,
  standard: 10,
  comfort: 12,
  elite: 15,
}

/** The usual cable for a square metre of a standard flat, and how much of it other classes take. */
export const CABLE_M_PER_M2 = { low: 5, high: 7 } as const
export const CABLE_BAND_FACTOR: Readonly<Record<Segment, number>> = {
  economy: 0.7,
  standard: 1,
  comfort: 1.25,
  elite: 1.6,
}

/**
 * Whether the groups' own lengths tell more than the formulas of the rooms, which know neither a cable
 * that the crew chose nor a point that it moved to a group with another cable.
 */
export function countsByGroup(routes: RoutedLengths, doc: ProjectTechPlan | null): boolean {
  return (
    Boolean(routes.points?.size || routes.groups?.size) ||
    Object.keys(doc?.moves ?? {}).length > 0 ||
    Object.values(doc?.groups ?? {}).some(({ cable }) => cable !== undefined)
  )
}

export function cableOfGroups(groups: readonly CircuitGroup[]): CableBySection {
  return bySection((section) =>
    sum(groups.filter(({ cable }) => cable === section).map(({ lengthM }) => lengthM)),
  )
}

/** By the formulas. LED strips have none: their groups count as they are. */
export function cableOfRooms(
  rooms: readonly ElectricalRoom[],
  groups: readonly CircuitGroup[],
  ratings?: LineRatings,
): CableBySection {
  const cable = cableOfGroups(groups.filter(({ kind }) => kind === 'led'))
  for (const { routeM, lines } of rooms) {
    cable['3x2.5'] += routeM.sockets
    cable['3x1.5'] += routeM.lights
    lines.forEach((line, i) => {
      cable[lineBreakerCable(line, ratings).cable] += routeM.lines[i]!
    })
  }
  return cable
}

/** Whole metres to buy. */
export function withReserve(cable: CableBySection, segment: Segment): CableBySection {
  const factor = 1 + CABLE_RESERVE_PCT[segment] / 100
  return bySection((section) => Math.ceil(cable[section] * factor))
}

export function totalCable(cable: CableBySection): number {
  return sum(Object.values(cable))
}

/** Empty for a usual total. */
export function cableWarnings(totalM: number, areaM2: number, segment: Segment): string[] {
  if (areaM2 <= 0 || totalM <= 0) return []

  const perM2 = totalM / areaM2
  const low = roundTo(CABLE_M_PER_M2.low * CABLE_BAND_FACTOR[segment], 1)
  const high = roundTo(CABLE_M_PER_M2.high * CABLE_BAND_FACTOR[segment], 1)
  if (perM2 >= low && perM2 <= high) return []

  const usual = `${formatNumberRu(low)}–${formatNumberRu(high)} м/м²`
  return [
    `Кабеля ${totalM} м — ${formatNumberRu(roundTo(perM2, 1))} м на м² квартиры; ` +
      `для класса «${SEGMENT_LABELS[segment]}» обычно ${usual}. Проверьте число точек и трассы`,
  ]
}

function bySection(metresOf: (section: CableSection) => number): CableBySection {
  return {
    '3x1.5': metresOf('3x1.5'),
    '3x2.5': metresOf('3x2.5'),
    '3x4': metresOf('3x4'),
    '3x6': metresOf('3x6'),
  }
}

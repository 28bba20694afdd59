// The breaker and the cable that a circuit group gets, and the highest breaker that a cable takes.
// A breaker guards the cable, so its amperes never exceed what the section carries.

import type { DedicatedLine } from '../../records/room.ts'
import type { BreakerAmps, CableSection, GroupKind } from '../../records/tech-plan.ts'

export interface BreakerCable {
  amps: BreakerAmps
  cable: CableSection
}

/** What an appliance of known power needs. */
export interface LineRating extends BreakerCable {
  kw: number
}

/** Ratings that replace the usual ones of a line. */
export type LineRatings = Partial<Record<DedicatedLine, LineRating>>

/** ПУЭ, table 1.3.4. */
export const MAX_BREAKER_FOR_CABLE: Readonly<Record<CableSection, number>> = {
  '3x1.5': 10,
  '3x2.5': 16,
  '3x4': 32,
  '3x6': 40,
}

/** By the heater's power in kilowatts. */
export const FLOW_HEATER_RATINGS = {
  6: { kw: 6, amps: 32, cable: '3x4' },
  8: { kw: 8, amps: 40, cable: '3x6' },
} as const satisfies Record<number, LineRating>

const BY_KIND: Record<GroupKind, BreakerCable> = {
  sockets: { amps: 16, cable: '3x2.5' },
  light: { amps: 10, cable: '3x1.5' },
  led: { amps: 10, cable: '3x1.5' },
  // Only a line that the crew added: those of rooms go by their appliance.
  line: { amps: 10, cable: '3x1.5' },
}

const APPLIANCE: BreakerCable = { amps: 16, cable: '3x2.5' }
const CONTROLLER: BreakerCable = { amps: 10, cable: '3x1.5' }

const BY_LINE: Record<DedicatedLine, BreakerCable> = {
  stove: { amps: 32, cable: '3x6' },
  oven: APPLIANCE,
  dishwasher: APPLIANCE,
  washer: APPLIANCE,
  boiler: APPLIANCE,
  aircon: APPLIANCE,
  warm_floor: APPLIANCE,
  dryer: APPLIANCE,
  hood: APPLIANCE,
  flow_heater: FLOW_HEATER_RATINGS[6],
  gas_boiler: CONTROLLER,
  leak_controller: CONTROLLER,
}

/** Of one dedicated line. */
export function lineBreakerCable(line: DedicatedLine, ratings: LineRatings = {}): BreakerCable {
  const { amps, cable } = ratings[line] ?? BY_LINE[line]
  return { amps, cable }
}

/** Of a group before the crew's own changes. */
export function groupBreakerCable(
  kind: GroupKind,
  line: DedicatedLine | null,
  ratings?: LineRatings,
): BreakerCable {
  return line ? lineBreakerCable(line, ratings) : BY_KIND[kind]
}

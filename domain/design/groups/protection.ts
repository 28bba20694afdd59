// Which residual-current protection a circuit group gets by the quality class of the renovation.
// An RCD guards several groups in the panel; an RCBO is a group's own breaker with the same built in.

import { segmentRank } from '../../estimate/segments.ts'
import type { DedicatedLine } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import type { GroupKind, GroupProtection, RcdMa } from '../../records/tech-plan.ts'

export interface Protection {
  protection: GroupProtection
  /** Null without protection. */
  rcdMa: RcdMa | null
}

const NONE: Protection = { protection: 'none', rcdMa: null }
const SHARED: Protection = { protection: 'rcd', rcdMa: 30 }
const OWN: Protection = { protection: 'rcbo', rcdMa: 30 }
/** For appliances with water. */
const OWN_SENSITIVE: Protection = { protection: 'rcbo', rcdMa: 10 }

/** From economy to elite, by `segmentRank`. */
type ByClass = readonly [Protection, Protection, Protection, Protection]

const NEVER: ByClass = [NONE, NONE, NONE, NONE]
const ALWAYS: ByClass = [OWN, OWN, OWN, OWN]
const FROM_COMFORT: ByClass = [NONE, NONE, OWN, OWN]
const WITH_WATER: ByClass = [NONE, OWN_SENSITIVE, OWN_SENSITIVE, OWN_SENSITIVE]

const BY_KIND: Record<GroupKind, ByClass> = {
  sockets: [SHARED, SHARED, OWN, OWN],
  light: NEVER,
  led: NEVER,
  // Only a line that the crew added: those of rooms go by their appliance.
  line: FROM_COMFORT,
}

const BY_LINE: Record<DedicatedLine, ByClass> = {
  stove: FROM_COMFORT,
  oven: FROM_COMFORT,
  dishwasher: FROM_COMFORT,
  washer: WITH_WATER,
  boiler: WITH_WATER,
  aircon: NEVER,
  warm_floor: ALWAYS,
  dryer: FROM_COMFORT,
  hood: FROM_COMFORT,
  flow_heater: ALWAYS,
  gas_boiler: ALWAYS,
  leak_controller: ALWAYS,
}

/** Before the crew's own changes. */
export function groupProtection(
  kind: GroupKind,
  line: DedicatedLine | null,
  segment: Segment,
): Protection {
  const byClass = line ? BY_LINE[line] : BY_KIND[kind]
  return byClass[segmentRank(segment)] ?? NONE
}

// The valves of one radiator, by the quality class of its room and by how its pipes come.

import type { MaterialDef } from '../../estimate/default-materials.ts'
import { uncapitalize } from '../../language/words.ts'
import type { RadiatorConnection } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import { HEATING_MATERIALS } from './materials.ts'

export interface ValveCount {
  material: MaterialDef
  count: number
}

const { ballValve, thermoValve, thermoHead, returnValve, bottomUnit } = HEATING_MATERIALS

/**
 * These lists are built while the module loads, which works because one() is a hoisted function
 * declaration; the materials must be unpacked before them.
 */
const PLAIN_BOTTOM: readonly ValveCount[] = [one(bottomUnit)]
const REGULATED_BOTTOM: readonly ValveCount[] = [one(bottomUnit), one(thermoHead)]
const REGULATED_SIDE: readonly ValveCount[] = [one(thermoValve), one(thermoHead), one(returnValve)]

/**
 * The nested Records make the type checker demand a list for each pair of connection and class. At
 * side ports economy gets two ball valves, while standard has a thermostatic valve in place of one
 * of them.
 */
const VALVES: Record<RadiatorConnection, Record<Segment, readonly ValveCount[]>> = {
  bottom: {
    economy: PLAIN_BOTTOM,
    standard: PLAIN_BOTTOM,
    comfort: REGULATED_BOTTOM,
    elite: REGULATED_BOTTOM,
  },
  side: {
    economy: [{ material: ballValve, count: 2 }],
    standard: [one(ballValve), one(thermoValve)],
    comfort: REGULATED_SIDE,
    elite: REGULATED_SIDE,
  },
}

export function radiatorValves(
  segment: Segment,
  connection: RadiatorConnection,
): readonly ValveCount[] {
  // Comfort and elite share one array, so the result must not be changed in place.
  return VALVES[connection][segment]
}

/** Such as «2 × кран шаровой радиаторный ½″». */
export function valvesText(segment: Segment, connection: RadiatorConnection = 'side'): string {
  return radiatorValves(segment, connection)
    .map(({ material: { label }, count }) => {
      // A count of one is left unsaid: standard side ports give «кран шаровой радиаторный ½″,
      // клапан термостатический ½″».
      const name = uncapitalize(label)
      return count > 1 ? `${count} × ${name}` : name
    })
    .join(', ')
}

function one(material: MaterialDef): ValveCount {
  return { material, count: 1 }
}

// Sensors on the floor under everything that can leak, from the comfort class on. Millimetres.

import type { PlumbingFixture, WallElement } from '../../records/room.ts'
import { LOW_VOLTAGE_SPECS } from '../../room/fittings.ts'
import { PLUMBING_FIXTURES } from '../../room/plumbing.ts'
import { COMFORT, type PlacementRoom } from './placement-room.ts'
import { lowVoltagePoint } from './points.ts'

/**
 * Fixtures outside this list get no sensor.
 */
const LEAK_SENSOR_FIXTURES: readonly PlumbingFixture[] = [
  'kitchen_sink',
  'sink',
  'washer',
  'dishwasher',
  'bath',
  'shower',
  'toilet',
  'boiler',
]
/** One sensor serves the fixtures around it. */
const REACH = 600

const SENSOR = lowVoltagePoint('leak_sensor')

const isSensor = ({ lowVoltage }: WallElement): boolean => lowVoltage === 'leak_sensor'

/**
 * Each fixture is checked against sensors within reach before it gets its own: one 550 along the
 * wall is near enough, and the fixture is skipped.
 */
export function placeLeakSensors({ placer, rank, classText }: PlacementRoom): void {
  if (rank < COMFORT) return

  for (const { fixture, wallId, u } of placer.fixtures) {
    const spot = { wallId, u, z: LOW_VOLTAGE_SPECS.leak_sensor.elevation }
    if (!LEAK_SENSOR_FIXTURES.includes(fixture) || placer.near(isSensor, spot, REACH)) continue
    const reason = `Датчик протечки под прибором: ${PLUMBING_FIXTURES[fixture].name} — класс ${classText}`
    // The sensor may move up to 300 from the fixture's middle, half of its reach. Plumbing outlets
    // don't refuse it, so it can lie right under them.
    placer.place(SENSOR, { ...spot, maxShift: 300 }, reason)
  }
}

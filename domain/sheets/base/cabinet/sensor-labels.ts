// Where the leak sensors on a flat's walls are: «Ванная — у раковины», or by the wall's number.

import type { PlumbingFixture, Room, WallElement } from '../../../records/room.ts'
import { acceptedElement } from '../../../room/kinds.ts'
import { leastBy } from '../../../room/lists.ts'

/** What a sensor stands at; other fixtures don't name its place. */
const SENSOR_FIXTURE_LABELS: Partial<Record<PlumbingFixture, string>> = {
  bath: 'ванны',
  shower: 'душа',
  toilet: 'унитаза',
  sink: 'раковины',
  kitchen_sink: 'мойки',
  washer: 'стиральной машины',
  dishwasher: 'посудомойки',
  boiler: 'водонагревателя',
  hygienic_shower: 'гиг. душа',
}

/** A fixture further along the wall than this is not the sensor's. */
const NEAR_MM = 900

export function wallSensorLabels(
  rooms: readonly { room: Room }[],
  sensorIds: readonly string[],
): string[] {
  return sensorIds.flatMap((id) => {
    for (const { room } of rooms) {
      const sensor = room.elements?.find((element) => element.id === id)
      if (sensor) return [sensorLabel(room, sensor)]
    }
    return []
  })
}

function sensorLabel(room: Room, sensor: WallElement): string {
  const distanceTo = ({ offset = 0 }: WallElement) => Math.abs(offset - (sensor.offset ?? 0))
  const near = (room.elements ?? []).filter(
    (element) =>
      element.type === 'plumbing' &&
      element.wallId === sensor.wallId &&
      acceptedElement(element) &&
      distanceTo(element) < NEAR_MM,
  )
  const fixture = leastBy(near, distanceTo)?.fixture
  const place = fixture && SENSOR_FIXTURE_LABELS[fixture]
  if (place) return `${room.name} — у ${place}`

  const wallNo = room.walls.findIndex(({ id }) => id === sensor.wallId) + 1
  return `${room.name}, стена ${wallNo}`
}

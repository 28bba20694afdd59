// Leak sensors on the cabinet's floor, clear of the pipes that go down through it. They have the last
// word on the niche's width. Millimetres from its left inner face.

import type { WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { CABINET_DIMENSIONS } from '../dimensions.ts'
import type { CabinetManifold, CabinetPart, CabinetPort } from '../layout.ts'
import { round50 } from './niche.ts'

const SENSOR = CABINET_DIMENSIONS.cabinet_sensor

const MIN_WIDTH = 400
/** No niche grows wider than this for its sensors. */
const MAX_WIDTH = 4000
const SENSOR_WALL_GAP = 30
const SENSOR_GAP = 12
/** Half of the floor that a pipe going down takes. */
const OUTPUT_REACH = 22
const PORT_REACH = 30

/** Along the floor. */
type Stretch = readonly [from: number, to: number]

/**
 * The niche's width, and the sensors on its floor clear of all pipes. `right` is how far the layout
 * reaches, `margin` the room right of it.
 */
export function placeSensors(
  { sensors }: Pick<WaterCabinet, 'sensors'>,
  manifolds: readonly CabinetManifold[],
  ports: readonly CabinetPort[],
  right: number,
  margin = 60,
): { width: number; parts: CabinetPart[] } {
  const pipes: Stretch[] = [
    ...manifolds.flatMap(({ outputs }) => outputs.map(({ x }) => around(x, OUTPUT_REACH))),
    ...ports.filter(({ dir }) => dir === 'down').map(({ x }) => around(x, PORT_REACH)),
  ]
  let width = round50(Math.max(right + margin, MIN_WIDTH))
  let places = sensorPlaces(sensors.cabinet, pipes, width)
  while (!places && width < MAX_WIDTH) {
    width += 50
    places = sensorPlaces(sensors.cabinet, pipes, width)
  }
  return { width, parts: (places ?? []).map((left, i) => sensorPart(i + 1, left, width)) }
}

/** Left edges, by turns from the left and from the right; null when they don't all fit. */
function sensorPlaces(count: number, pipes: readonly Stretch[], width: number): number[] | null {
  const taken = [...pipes]
  const places: number[] = []
  const last = width - SENSOR_WALL_GAP - SENSOR.w
  const isFree = (left: number) =>
    taken.every(([from, to]) => from >= left + SENSOR.w + SENSOR_GAP || to <= left - SENSOR_GAP)
  for (let i = 0; i < count; i++) {
    const fromLeft = i % 2 === 0
    let left = fromLeft ? SENSOR_WALL_GAP : last
    while (left >= SENSOR_WALL_GAP && left <= last && !isFree(left)) left += fromLeft ? 10 : -10
    if (left < SENSOR_WALL_GAP || left > last) return null
    places.push(left)
    taken.push([left, left + SENSOR.w])
  }
  return places
}

function sensorPart(n: number, left: number, width: number): CabinetPart {
  const x = left + SENSOR.w / 2
  return {
    id: `sensor:${n}`,
    kind: 'cabinet_sensor',
    spec: 'cabinet_sensor',
    water: null,
    variant: null,
    x,
    y: SENSOR.h / 2,
    axis: null,
    side: x < width / 2 ? -1 : 1,
    box: { x0: left, y0: 0, x1: left + SENSOR.w, y1: SENSOR.h },
    dims: SENSOR,
  }
}

function around(x: number, reach: number): Stretch {
  return [x - reach, x + reach]
}

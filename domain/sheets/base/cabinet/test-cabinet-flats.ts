// Flats whose water cabinet is drawn in tests and by `npm run sheets`: a bathroom with the risers behind a
// toilet on its installation, and a kitchen.

import { CABINET_ITEM_DEFS } from '../../../design/cabinet-contents/items.ts'
import type { DesignRoom } from '../../../design/project-rooms.ts'
import { randomFrom } from '../../../design/wiring/test-flats.ts'
import { resolvePresets } from '../../../estimate/own-presets.ts'
import { PlumbingFixture, type WallElement } from '../../../records/room.ts'
import { Segment } from '../../../records/segments.ts'
import { CabinetMount, HotSource, type WaterCabinetDoc } from '../../../records/water-cabinet.ts'
import { roomOf } from '../../../room/test-rooms.ts'
import { buildTechPlan, type TechPlan } from '../../../techplan/tech-plan.ts'
import type { SheetFrame } from '../frames.ts'

/**
 * The fields added here describe the flat around the cabinet. cabinetFlat takes them out, and what
 * is left goes into the plan as `waterCabinet`.
 */
export interface CabinetFlat extends WaterCabinetDoc {
  segment: Segment
  /** Leak sensors under the sink and the kitchen sink. */
  sensors?: boolean
  /** Of the wall with the toilet. */
  toiletWall?: number
  ceiling?: number
  /** What stands in a second bathroom, and its name. */
  second?: readonly PlumbingFixture[]
  /**
   * Ids of rooms and their elements are made from names, so this must differ from the names of the
   * first bathroom and the kitchen.
   */
  secondName?: string
}

/** Each way to build a water cabinet. */
export const CABINET_FLATS = {
  'economy-floor': { segment: 'economy', mount: 'floor' },
  'standard-floor': { segment: 'standard', mount: 'floor' },
  'comfort-floor': { segment: 'comfort', mount: 'floor' },
  'elite-floor': { segment: 'elite', mount: 'floor' },
  'elite-floor-large': {
    segment: 'elite',
    mount: 'floor',
    second: ['shower', 'sink', 'toilet', 'hygienic_shower'],
  },
  'economy-over': { segment: 'economy', mount: 'over_installation' },
  'standard-over': { segment: 'standard', mount: 'over_installation' },
  'comfort-over': { segment: 'comfort', mount: 'over_installation' },
  'elite-over': { segment: 'elite', mount: 'over_installation' },
  'boiler-floor': { segment: 'comfort', mount: 'floor', hotSource: 'gas_boiler', gas: true },
  'boiler-over': {
    segment: 'comfort',
    mount: 'over_installation',
    hotSource: 'gas_boiler',
    gas: true,
  },
  'column-floor': { segment: 'standard', mount: 'floor', hotSource: 'gas_heater', gas: true },
  'electric-floor': { segment: 'elite', mount: 'floor', hotSource: 'electric_instant' },
  'stove-floor': { segment: 'elite', mount: 'floor', gas: true },
  'cold-floor': {
    segment: 'economy',
    mount: 'floor',
    hotSource: 'electric_storage',
    sensors: false,
  },
} satisfies Record<string, CabinetFlat>

type Things = readonly (Partial<WallElement> & Pick<WallElement, 'type'>)[]

const SENSOR = { type: 'lowvoltage', lowVoltage: 'leak_sensor' } as const

/**
 * The date is a constant and not the clock's, so the frame is the same on every run.
 */
export const CABINET_FRAME: SheetFrame = {
  object: 'г. Казань, ул. Садовая, д. 12, кв. 5',
  brigade: 'Бригада Ивана Петрова',
  date: '12.05.2026',
  sheetNo: 1,
  sheets: 1,
}

export function cabinetFlat(flat: CabinetFlat): { plan: TechPlan; rooms: DesignRoom[] } {
  // A new field that only describes the flat must be taken out here too, or it gets into the water
  // cabinet's document.
  const {
    segment,
    sensors = true,
    toiletWall = 1700,
    ceiling = 2700,
    second = [],
    secondName = 'Гостевая ванная',
    ...waterCabinet
  } = flat
  // The riser stands 300 mm from the toilet's axis: at 850 − 300 = 550 on the default wall, and at
  // 150 on the narrowest random one of 900.
  const axis = toiletWall / 2
  // On `w1` the sensor at 650 is 50 mm from the sink, while the washer at 1800 is 1150 mm away,
  // past the 900 mm within which sensorLabel looks for a fixture.
  const bathroom = room('Ванная', 'bathroom', [toiletWall, 2400], ceiling, [
    { type: 'plumbing', fixture: 'toilet', installation: true, offset: axis },
    { type: 'riser', medium: 'water', offset: axis - 300, depth: 110 },
    { type: 'plumbing', fixture: 'sink', wallId: 'w1', offset: 700 },
    { type: 'plumbing', fixture: 'bath', wallId: 'w2', offset: 400 },
    { type: 'plumbing', fixture: 'washer', wallId: 'w1', offset: 1800 },
    { type: 'plumbing', fixture: 'towel_rail', wallId: 'w3', offset: 1500 },
    ...(sensors ? [{ ...SENSOR, wallId: 'w1', offset: 650 }] : []),
  ])
  // The sensor at 1250 has both fixtures within 900 mm, and the sink is the nearer: 50 mm against
  // 650.
  const kitchen = room('Кухня', 'kitchen', [3200, 3000], ceiling, [
    { type: 'plumbing', fixture: 'kitchen_sink', offset: 1200 },
    { type: 'plumbing', fixture: 'dishwasher', offset: 1900 },
    ...(waterCabinet.gas ? [{ type: 'riser', medium: 'gas', offset: 3000 } as const] : []),
    ...(sensors ? [{ ...SENSOR, offset: 1250 }] : []),
  ])
  const fixtures = second.map((fixture, i) => {
    // Fixtures go to the four walls in turn, so a sink listed second shares `w1` with the sensor,
    // 400 mm from it. A fifth fixture comes back to `w0` at the same offset.
    return { type: 'plumbing', fixture, wallId: `w${i % 4}`, offset: 700 } as const
  })
  const other = room(secondName, 'bathroom', [1600, 2000], ceiling, [
    ...fixtures,
    ...(sensors ? [{ ...SENSOR, wallId: 'w1', offset: 300 }] : []),
  ])
  // The second bathroom is built in any case but joins the flat only when it has fixtures.
  const rooms = [bathroom, kitchen, ...(second.length > 0 ? [other] : [])]
  const spec = { segment, rooms: {} }
  return {
    plan: buildTechPlan(rooms, spec, resolvePresets(null), { version: 1, waterCabinet }),
    rooms,
  }
}

function room(
  name: string,
  kind: 'bathroom' | 'kitchen',
  [width, depth]: readonly [number, number],
  ceilingHeight: number,
  things: Things,
): DesignRoom {
  // `thing` is spread last, so its own wall replaces the default `w0`.
  const elements = things.map((thing, i) => ({ id: `${name}-${i}`, wallId: 'w0', ...thing }))
  const lengths = [width, depth, width, depth]
  return { id: name, room: roomOf(lengths, { id: name, name, kind, ceilingHeight, elements }) }
}

/** A cabinet as a crew may choose it item by item. The same number always gives the same one. */
export function randomCabinet(seed: number): CabinetFlat {
  // The choices all come from this one sequence, in order of evaluation. Adding, dropping or
  // moving a draw changes the cabinets of existing seeds.
  const random = randomFrom(seed)
  // The list must not be empty. For three items a draw of 0.7 gives index 2.
  const oneOf = <Item>(items: readonly Item[]) => items[Math.floor(items.length * random())]!
  const hotSource = oneOf(HotSource.options)
  // Each item is drawn in full before the filter at the end, and only those with variants take a
  // further draw. A count comes out from 1 to 4: 0.74 gives 1 + floor(2.96) = 3.
  const items = CABINET_ITEM_DEFS.map(({ key, variants = [] }) => {
    const [on, cold, hot] = [random() < 0.8, random() < 0.9, random() < 0.8]
    const count = 1 + Math.floor(4 * random())
    const variant = variants.length > 0 ? oneOf(variants).id : undefined
    return [key, { on, cold, hot, count, variant }] as const
  })
  // A gas source makes `gas` true without a draw, so the fields after it get earlier numbers of
  // the sequence than with another source. The toilet's wall comes out at 900 to 2400 mm, the
  // ceiling at 2400 to 3100, and the second bathroom with at most 8 fixtures.
  return {
    segment: oneOf(Segment.options),
    mount: oneOf(CabinetMount.options),
    hotSource,
    gas: hotSource.startsWith('gas') || random() < 0.3,
    sensors: random() < 0.7,
    toiletWall: 900 + 100 * Math.floor(16 * random()),
    ceiling: 2400 + 100 * Math.floor(8 * random()),
    second: PlumbingFixture.options.slice(0, Math.floor(9 * random())),
    secondName: oneOf(['Душевая', 'Гостевая ванная', 'Совмещённый санузел при большой спальне']),
    space: { frameHeightMm: oneOf([820, 980, 1120]), boxDepthMm: oneOf([200, 250, 350, 450]) },
    // Most crews change little of what the class gives.
    items: Object.fromEntries(items.filter(() => random() < 0.4)),
  }
}

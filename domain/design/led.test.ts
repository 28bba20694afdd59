/*
 * Checks how LED strips become runs with a length and a power, and how the runs of a room are then
 * shared out among drivers. The helpers build rooms with very long walls, so that a strip's length
 * can stand for its watts and driver cases read as plain numbers. Later cases cover the driver
 * sizes and the summary texts.
 */
import { describe, expect, it } from 'vitest'
import type { ProjectSpec } from '../records/finishes.ts'
import type { WallElement } from '../records/room.ts'
import type { LedSupply } from '../records/tech-plan.ts'
import { roomOf } from '../room/test-rooms.ts'
import { ledDriverSize, ledPlan, ledSummary, ledWattsNote } from './led.ts'

const NOTICE =
  'Блоки питания LED — в доступном месте (ниша с люком, шкаф, короб с крышкой), не замуровывать'

/** A large room whose strips have these lengths in millimetres. */
function roomWith(strips: readonly (Partial<WallElement> | number)[], id = 'r') {
  // A bare number is short for a width; an object may leave the width out, which gives a strip
  // without a length.
  const elements = strips.map(
    (strip, i): WallElement => ({
      id: `${id}-${i}`,
      type: 'led',
      wallId: 'w0',
      ...(typeof strip === 'number' ? { width: strip } : strip),
    }),
  )
  // Walls of 400 m keep even the 320 W strip, 320 m long at 1 W/m, from being cut to its wall. The
  // room's own id differs from the project's, so a mix-up of the two would show in the results.
  return { id, room: roomOf([400_000, 3000, 400_000, 3000], { id: `own-${id}`, elements }) }
}

const plan = (strips: readonly (Partial<WallElement> | number)[], led: LedSupply = {}) =>
  ledPlan([roomWith(strips)], null, { version: 1, led })!

/** Rated watts and load of the drivers for strips of these watts. */
function driversFor(...watts: number[]) {
  const strips = watts.map((power) => power * 1000)
  // At 1 W/m a strip of 100,000 mm is 100 m long and draws 100 W.
  return plan(strips, { wattsPerM: 1 }).drivers.map((driver) => [driver.watts, driver.loadW])
}

describe('strips', () => {
  it('count unconfirmed ones too, no longer than their wall, by the power of their room’s class', () => {
    const room = roomOf([4000, 2800, 4000, 2800], {
      elements: [
        {
          id: 'strip',
          type: 'led',
          wallId: 'w1',
          width: 3000,
          source: { kind: 'photo_ai' },
          confirmed: false,
        },
      ],
    })
    // The 3 m strip is cut to its 2.8 m wall: 2.8 × 9.6 = 26.88 W. A 30 W driver would be loaded
    // to about 90 %, and the plan takes the 60 W one.
    expect(ledPlan([{ id: 'r', room }], null, null)).toEqual({
      voltage: 24,
      profile: true,
      runs: [
        {
          elementId: 'strip',
          roomId: 'r',
          wallId: 'w1',
          wallNo: 2,
          lengthM: 2.8,
          wattsPerM: 9.6,
          watts: 26.88,
          feeds: 1,
        },
      ],
      drivers: [{ id: 'led-r-1', roomId: 'r', watts: 60, loadW: 26.88, runIds: ['strip'] }],
      totals: { lengthM: 2.8, watts: 26.88, drivers: 1, driverW: 60 },
      warnings: [NOTICE],
    })
  })

  it('prefer their own power, then the project’s', () => {
    // Both strips are 1 m long, so their watts equal the watts per metre that won.
    const { runs } = plan([{ width: 1000, ledWattsPerM: 14.4 }, 1000], { wattsPerM: 12 })
    expect(runs.map(({ watts }) => watts)).toEqual([14.4, 12])
  })

  it.each([
    [12, 5000, 1],
    [12, 5010, 2],
    [24, 25_000, 3],
  ] as const)('at %d V a strip of %d mm has %d feeds', (voltage, width, feeds) => {
    const { runs, warnings } = plan([width], { voltage })
    expect(runs[0]!.feeds).toBe(feeds)
    // The notice about access is there in either case; a strip with more than one feed adds a
    // second warning.
    expect(warnings).toHaveLength(feeds > 1 ? 2 : 1)
  })

  it('without a length only leave a warning, on a wall that is gone nothing', () => {
    const { warnings, runs, drivers, totals } = plan([{}, { wallId: 'gone', width: 1000 }])
    // The access notice is missing too, since there are no drivers to place.
    expect(warnings).toEqual(['Зал, стена 1: у LED-ленты нет длины — в расчёт не взяли'])
    expect([runs, drivers]).toEqual([[], []])
    expect(totals).toEqual({ lengthM: 0, watts: 0, drivers: 0, driverW: 0 })
    expect(ledPlan([{ id: 'r', room: roomOf([]) }], null, null)).toBeNull()
  })

  it('lie in profiles unless all their rooms are economy', () => {
    const spec: ProjectSpec = { segment: 'economy', rooms: {} }
    expect(ledPlan([roomWith([1000])], spec, null)!.profile).toBe(false)
    // An explicit project setting outweighs the one that follows from the class.
    expect(ledPlan([roomWith([1000])], spec, { version: 1, led: { profile: true } })!.profile).toBe(
      true,
    )
  })
})

describe('drivers', () => {
  // Each row gives the strips' watts, then the rated watts and load of each driver. The loads stay
  // within 80 % of the rating: 160 W goes on 200 W and 80 W on 100 W, but 80.01 W already needs
  // 150 W. The two 30 W strips around the strong one are not joined, though together they would
  // fit one driver. The last two rows add up to exactly 160 and 80 on paper, where a
  // floating-point sum can land slightly off.
  it.each<[string, number[], number[][]]>([
    ['feed strips up to 160 W together', [100, 60], [[200, 160]]],
    [
      'never more',
      [100, 80],
      [
        [150, 100],
        [100, 80],
      ],
    ],
    [
      'part one strong strip evenly',
      [200],
      [
        [150, 100],
        [150, 100],
      ],
    ],
    [
      'also one barely too strong',
      [160.01],
      [
        [150, 80.01],
        [150, 80.01],
      ],
    ],
    [
      'leave a strong strip to itself',
      [30, 320, 30],
      [
        [60, 30],
        [200, 160],
        [200, 160],
        [60, 30],
      ],
    ],
    ['take strips that add up to 160 W', [12.74, 130.27, 16.99], [[200, 160]]],
    ['take strips that add up to 80 W', [16.85, 52.2, 10.95], [[100, 80]]],
  ])('%s', (_, watts, drivers) => {
    expect(driversFor(...watts)).toEqual(drivers)
  })

  it('never serve two rooms, and count anew in each', () => {
    const drivers = ledPlan([roomWith([500], 'a'), roomWith([500, 500], 'b')], null, null)!.drivers
    // Driver numbers restart at 1 in each room, and the room id keeps the driver ids distinct.
    expect(drivers.map(({ id, runIds }) => [id, runIds])).toEqual([
      ['led-a-1', ['a-0']],
      ['led-b-1', ['b-0', 'b-1']],
    ])
  })

  it('come in sizes up to 300 W', () => {
    // A load just over a size moves to the next one, but 301 W still gets 300, the largest. Strong
    // strips therefore have to be split before a size is chosen.
    expect([30, 30.01, 250, 301].map(ledDriverSize)).toEqual([30, 60, 300, 300])
  })
})

describe('texts', () => {
  it('sum a plan up and tell the power of a class', () => {
    // Two strips of 1.25 m at 10 W/m make 2.5 m and 25 W, which one driver can feed.
    expect(ledSummary(plan([1250, 1250], { wattsPerM: 10 }))).toBe(
      'LED: 2,5 м, 25 Вт, 1 блок питания (24 В)',
    )
    expect(ledWattsNote('standard')).toBe('по классу «Стандарт» — 9,6 Вт/м')
  })
})

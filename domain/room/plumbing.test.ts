/*
 * Pins down where a fixture's outlets land on a wall, how many of each sort it needs, and what a
 * riser can serve. The expected numbers come from the fixture and riser tables, so changing a
 * default there means changing them here. Elements are built with as few fields as possible, which
 * also exercises the fallbacks for a missing fixture, medium or size.
 */
import { describe, expect, it } from 'vitest'
import type { PlumbingFixture, WallElement } from '../records/room.ts'
import {
  fixtureOutletCounts,
  isGasRiser,
  onInstallation,
  plumbingOutlets,
  plumbingRiser,
  riserDiameter,
  waterCapableRiser,
} from './plumbing.ts'

const fixture = (fields: Partial<WallElement> = {}): WallElement => ({
  id: 'p',
  type: 'plumbing',
  wallId: 'w',
  ...fields,
})
const riser = (fields: Partial<WallElement> = {}) => fixture({ type: 'riser', ...fields })

describe('plumbingOutlets', () => {
  // Each case gives the element's fields, its centre, the wall's length and the expected x and z
  // of the outlets, in the order of the fixture's table.
  it.each<[string, Partial<WallElement>, number, number | undefined, [number, number][]]>([
    [
      'a sink',
      {},
      1000,
      3000,
      [
        [900, 550],
        [1100, 550],
        [1000, 500],
      ],
    ],
    [
      'a sink at the floor',
      { elevation: 20 },
      1000,
      3000,
      [
        [900, 20],
        [1100, 20],
        [1000, 0],
      ],
    ],
    [
      'a bath keeps its drain low',
      { fixture: 'bath', elevation: 600 },
      1000,
      3000,
      [
        [925, 600],
        [1075, 600],
        [1000, 100],
      ],
    ],
    [
      'a toilet in the corner is mirrored',
      { fixture: 'toilet' },
      150,
      3000,
      [
        [150, 200],
        [350, 250],
      ],
    ],
    [
      'a rail too wide for its wall stays',
      { fixture: 'towel_rail' },
      300,
      400,
      [
        [50, 1000],
        [550, 1000],
      ],
    ],
    [
      'without a wall length only the start counts',
      { fixture: 'toilet' },
      300,
      undefined,
      [
        [300, 200],
        [100, 250],
      ],
    ],
  ])('%s', (_, element, center, wallLength, places) => {
    // With the toilet at 150 the cold outlet would fall at -50, so the whole set flips and it
    // lands at 350. The rail spans 50 to 550 either way round, so on a wall of 400 it stays. A
    // sink at 20 would have its drain at -30, which is raised to 0.
    const outlets = plumbingOutlets(fixture(element), center, wallLength)
    expect(outlets.map(({ x, z }) => [x, z])).toEqual(places)
  })

  // Cold, hot, sewer of 50 mm, sewer of 110 mm.
  it.each<[PlumbingFixture, number[]]>([
    ['sink', [1, 1, 1, 0]],
    ['kitchen_sink', [1, 1, 1, 0]],
    ['toilet', [1, 0, 0, 1]],
    ['bath', [1, 1, 1, 0]],
    ['shower', [1, 1, 1, 0]],
    ['washer', [1, 0, 1, 0]],
    ['dishwasher', [1, 0, 1, 0]],
    ['boiler', [1, 1, 0, 0]],
    ['towel_rail', [0, 2, 0, 0]],
    ['hygienic_shower', [1, 1, 0, 0]],
  ])('%s needs outlets: %j', (kind, counts) => {
    const { cold, hot, sewer50, sewer110 } = fixtureOutletCounts(kind)
    expect([cold, hot, sewer50, sewer110]).toEqual(counts)
  })
})

describe('fixtures and risers', () => {
  it('hangs only toilets on a frame', () => {
    expect(onInstallation(fixture({ fixture: 'toilet', installation: true }))).toBe(true)
    // Without a fixture the element counts as a sink, so the flag alone is not enough.
    expect(onInstallation(fixture({ installation: true }))).toBe(false)
    expect(onInstallation(fixture({ fixture: 'toilet' }))).toBe(false)
  })

  it.each([
    ['unknown', riser(), 110, { water: true, plumbing: true, gas: false }],
    ['water', riser({ medium: 'water' }), 40, { water: true, plumbing: true, gas: false }],
    ['sewer', riser({ medium: 'sewer' }), 110, { water: false, plumbing: true, gas: false }],
    ['gas', riser({ medium: 'gas' }), 32, { water: false, plumbing: false, gas: true }],
    [
      'measured',
      riser({ medium: 'gas', width: 50, depth: 60 }),
      50,
      { water: false, plumbing: false, gas: true },
    ],
  ])('%s riser', (_, element, diameter, uses) => {
    // A recorded width wins over the depth and over the medium's default: 50, not 60 or 32. With
    // no medium either, 110 is used.
    expect(riserDiameter(element)).toBe(diameter)
    expect({
      water: waterCapableRiser(element),
      plumbing: plumbingRiser(element),
      gas: isGasRiser(element),
    }).toEqual(uses)
  })
})

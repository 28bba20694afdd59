/*
 * Checks what is read off the elements of one furnished hall and off a list of ceiling lights:
 * counts, heights in metres and the lines that have to be added to the norm. The three wall
 * readers share the same room, so an element added to it can change the expectations of several
 * tests.
 */
import { describe, expect, it } from 'vitest'
import type { CeilingLight } from '../records/room.ts'
import { hall } from '../room/test-rooms.ts'
import {
  ceilingCounts,
  placedLines,
  placedLowVoltage,
  placedPoints,
  roomLinesWithPlaced,
} from './placed-points.ts'

/**
 * The order matters: the ids expected below, e2, e5 and e6, are positions in this list counted
 * from 0.
 */
const room = hall([
  { type: 'socket', gang: 2, elevation: 1100 },
  { type: 'socket', confirmed: false, source: { kind: 'photo_ai' } },
  { type: 'socket', dedicatedLine: 'washer' },
  { type: 'switch', gang: 3 },
  { type: 'light' },
  { type: 'lowvoltage', lowVoltage: 'tv', elevation: 1200 },
  { type: 'lowvoltage' },
])

describe('points on the walls', () => {
  it('counts sockets by gang, switches and lights by piece, also what nobody confirmed', () => {
    // The washer's socket is missing here because it has its own line. Gangs add up to 2 + 1 = 3,
    // but the switch with three keys counts once.
    expect(placedPoints(room)).toEqual({
      sockets: 3,
      switches: 1,
      lights: 1,
      socketPosts: [
        { heightM: 1.1, gang: 2 },
        { heightM: 0.3, gang: 1 },
      ],
      switchPosts: [0.9],
    })
  })

  it('tells sockets with a line of their own and low-voltage points apart', () => {
    expect(placedLines(room)).toEqual([{ id: 'e2', line: 'washer', heightM: 0.6 }])
    expect(placedLowVoltage(room)).toEqual([
      { id: 'e5', kind: 'tv', heightM: 1.2, wallId: 'w0' },
      { id: 'e6', kind: 'other', heightM: 0.3, wallId: 'w0' },
    ])
  })
})

describe('roomLinesWithPlaced', () => {
  it('adds the placed lines that serve none of the norm, one for one', () => {
    // The first oven serves the norm's oven and uses it up, so the second one is appended, as is
    // the washer.
    const placed = (['oven', 'oven', 'washer'] as const).map((line) => ({ line }))
    expect(roomLinesWithPlaced(['stove', 'oven'], placed)).toEqual([
      'stove',
      'oven',
      'oven',
      'washer',
    ])
  })
})

describe('ceilingCounts', () => {
  it('counts pendants as chandeliers, and the metres, heads and watts of tracks', () => {
    const light = (fields: Pick<CeilingLight, 'kind'> & Partial<CeilingLight>): CeilingLight => ({
      id: 'c',
      wallId: 'w0',
      offset: 0,
      distance: 0,
      ...fields,
    })
    const lights = [
      light({ kind: 'spot' }),
      light({ kind: 'pendant' }),
      light({ kind: 'chandelier', watts: 100 }),
      light({ kind: 'track' }),
      light({ kind: 'track', length: 1255 }),
      light({ kind: 'track', length: 2000, heads: 5, watts: 8 }),
    ]
    // Track lengths are added before rounding: 4.26 m fits 1000 mm for the track without a length,
    // plus 1255 and 2000. The watts stand in the order of the lights; the last track gives 5 heads
    // × 8 W = 40.
    expect(ceilingCounts(lights)).toEqual({
      spot: 1,
      chandelier: 2,
      panel: 0,
      track: 3,
      trackM: 4.26,
      trackHeads: 9,
      watts: 7 + 40 + 100 + 20 + 20 + 40,
    })
  })
})

/*
 * Checks that places are rounded to one normal form, compared in that form, and set on or removed
 * from a room record.
 */
import { expect, it } from 'vitest'
import type { Room } from '../records/room.ts'
import { normalizePlacement, samePlacement, withPlacement } from './placements.ts'

// Math.round takes halves upwards, so -2.5 becomes -2, and -0.4 must give 0 because toEqual tells
// it from -0. A turn of 359.996 rounds to 360, which is written as 0.
it.each([
  [
    { x: -2.5, y: -0.4, rotationDeg: 359.996 },
    { x: -2, y: 0, rotationDeg: 0 },
  ],
  [
    { x: 1.5, y: 2.4, rotationDeg: -0.004 },
    { x: 2, y: 2, rotationDeg: 0 },
  ],
  [
    { x: 0, y: 0, rotationDeg: -90 },
    { x: 0, y: 0, rotationDeg: 270 },
  ],
])('normalises %j', (placement, normal) => {
  expect(normalizePlacement(placement)).toEqual(normal)
  expect(samePlacement(placement, normal)).toBe(true)
})

it('compares places with missing ones', () => {
  const place = { x: 0, y: 0, rotationDeg: 0 }
  expect(samePlacement(null, undefined)).toBe(true)
  expect(samePlacement(place, null)).toBe(false)
  expect(samePlacement(place, { ...place, x: 1 })).toBe(false)
})

it('moves a room, or takes it off the plan', () => {
  const room: Room = {
    id: 'r',
    name: 'Кухня',
    walls: [],
    placement: { x: 1, y: 2, rotationDeg: 3 },
  }
  const record = { id: 'r', sortOrder: 4, room }
  const place = { x: 5, y: 6, rotationDeg: 7 }

  expect(withPlacement(record, place)).toEqual({ ...record, room: { ...room, placement: place } })
  expect(withPlacement(record, null)).toEqual({
    id: 'r',
    sortOrder: 4,
    room: { id: 'r', name: 'Кухня', walls: [] },
  })
  // The record passed in must stay as it was; withPlacement returns a copy.
  expect(record.room.placement?.x).toBe(1)
})

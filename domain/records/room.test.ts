/*
 * Checks the limits of numeric fields in the room schemas, the least that a room needs, and the
 * model version of a plan. The table tries each field with values at its limits and beyond them,
 * on a record that is otherwise valid.
 */
import { is } from 'valibot'
import { describe, expect, it } from 'vitest'
import { CeilingLight, Diagonal, Plan, Room, Source, Wall, WallElement } from './room.ts'

/**
 * Holds just the required fields, so a refusal in the table comes from the field under test.
 */
const element = { id: 'e', type: 'socket', wallId: 'w' }
const light = { id: 'l', kind: 'track', wallId: 'w', offset: 0, distance: 0 }

describe('records of a measured room', () => {
  it.each([
    ['lengths', Wall, { id: 'w' }, 'length', [1, 1e6], [0, -1, 1.5, null, '5']],
    ['angles', Wall, { id: 'w' }, 'angleToNext', [0.5, 270, 359.9], [0, 360]],
    ['offsets', WallElement, element, 'offset', [0, 4000], [-1, 0.5, null]],
    ['posts', WallElement, element, 'gang', [1, 6], [0, 7]],
    ['strip powers', WallElement, element, 'ledWattsPerM', [9.6, 50], [0, 50.1]],
    ['light powers', CeilingLight, light, 'watts', [0.5, 2000], [0, 2001]],
    ['track directions', CeilingLight, light, 'angleDeg', [-180, 360], [-180.5, 361]],
    ['track heads', CeilingLight, light, 'heads', [1, 40], [0, 41]],
    ['confidences', Source, { kind: 'photo_ai' }, 'confidence', [0, 1], [-0.01, 1.01]],
  ])('bounds %s', (_, schema, record, field, valid, invalid) => {
    const accepts = (value: unknown) => is(schema, { ...record, [field]: value })
    // Filtering leaves the wrongly refused values, so a failure prints them instead of a bare
    // false.
    expect(valid.filter((value) => !accepts(value))).toEqual([])
    expect(invalid.filter(accepts)).toEqual([])
  })

  // An empty `walls` and an empty name pass, but an id needs at least one character. A diagonal
  // from corner 9 to itself passes too, since the schema sees no walls to compare it with.
  it('accepts an empty room and leaves impossible diagonals to the analysis', () => {
    expect(is(Room, { id: 'r', name: '', walls: [] })).toBe(true)
    expect(is(Room, { id: '', name: '', walls: [] })).toBe(false)
    expect(is(Diagonal, { id: 'd', fromCorner: 9, toCorner: 9, length: 1 })).toBe(true)
  })

  it('refuses plans of another model version', () => {
    expect(is(Plan, { modelVersion: 1, rooms: [] })).toBe(true)
    expect(is(Plan, { modelVersion: 2, rooms: [] })).toBe(false)
  })
})

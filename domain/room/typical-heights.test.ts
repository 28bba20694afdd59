/*
 * Checks which mounting heights come out for an element type, a kind of room and the options.
 */
import { describe, expect, it } from 'vitest'
import type { RoomKind, WallElement } from '../records/room.ts'
import { hall } from './test-rooms.ts'
import { typicalHeights } from './typical-heights.ts'

describe('typicalHeights', () => {
  // Joined in the order returned, so a row also fails when the default height no longer comes
  // first.
  const heights = (kind: RoomKind, element: Partial<WallElement>, options = {}) =>
    typicalHeights(
      hall([], { kind }),
      { id: 'e', type: 'socket', wallId: 'w0', ...element },
      options,
    )
      .map(({ label }) => label)
      .join(' ')

  // The default apron gives 850 + 250 = 1100, which merges with the fixed 1100; a bottom of 900
  // adds 1150. The LED strip gets 2700 − 120 and 1450 − 40.
  it.each([
    ['bedroom', {}, {}, '300'],
    ['kitchen', {}, {}, '300 1100 600 2000'],
    ['kitchen', {}, { apronBottom: 900 }, '300 1100 1150 600 2000'],
    ['bathroom', {}, {}, '300 1000'],
    ['hall', { type: 'lowvoltage', lowVoltage: 'intercom' }, {}, '1500 300'],
    ['hall', { type: 'lowvoltage', lowVoltage: 'internet' }, {}, '300'],
    ['kitchen', { type: 'led' }, { wallHeight: 2700 }, '2400 2580 1410'],
    ['bathroom', { type: 'plumbing', fixture: 'bath' }, {}, '800'],
    ['bathroom', { type: 'window' }, {}, ''],
  ] as const)('%s, %o, %o: %s', (kind, element, options, expected) => {
    expect(heights(kind, element, options)).toBe(expected)
  })
})

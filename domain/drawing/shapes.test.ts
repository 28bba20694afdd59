/*
 * Pins down the rounding, path and angle helpers on the inputs where they could go wrong: halves,
 * negative zero, NaN and directions that would turn a text upside down.
 */
import { describe, expect, it } from 'vitest'
import { formatArea, formatLength, pathD, readableAngle, round1 } from './shapes.ts'

describe('number texts', () => {
  it('rounds to a tenth with halves upward', () => {
    // `Math.round(-22.5)` is -22, hence -2.2. `toEqual` tells -0 from 0, so -0.04 checks the `+ 0`
    // in `round1`.
    expect([2.25, -2.25, -0.04].map(round1)).toEqual([2.3, -2.2, 0])
  })

  it('writes lengths in whole millimetres', () => {
    expect([formatLength(749.5), formatLength(-2.5), formatLength(749.5, true)]).toEqual([
      '750',
      '-2',
      '≈750',
    ])
  })

  it('writes areas in square metres', () => {
    expect([12_345_678, 125_000, 0].map(formatArea)).toEqual(['12,35 м²', '0,13 м²', '0,00 м²'])
    expect(formatArea(2050 * 4500)).toBe('9,23 м²')
  })
})

describe('pathD', () => {
  it('writes short numbers and never a non-number', () => {
    const d = [
      pathD.move({ x: 1200, y: 350.46 }),
      pathD.line({ x: Number.NaN, y: -0.01 }),
      pathD.arc(800, { x: 1, y: 2 }, 1),
      pathD.close(),
    ]
    expect(d.join(' ')).toBe('M1200 350.5 L0 0 A800 800 0 0 1 1 2 Z')
  })
})

describe('readableAngle', () => {
  // Straight down is 90°, above the limit of 85, so it becomes -90.
  it.each([
    [1, 0, 0],
    [-1, 0, 0],
    [0, 1, -90],
    [0, -1, -90],
    [-1, 1, -45],
    [1, 1, 45],
    [Number.NaN, 0, 0],
  ])('turns a text along (%d, %d) by %d', (x, y, angle) => {
    expect(readableAngle({ x, y })).toBe(angle)
  })
})

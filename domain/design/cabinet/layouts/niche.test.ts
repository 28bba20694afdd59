/*
 * Pins down how a niche gets its hatch: a listed size that nearly covers it, else the last that
 * fits, else its sides rounded down to 50.
 */
import { describe, expect, it } from 'vitest'
import { hatchSize } from './niche.ts'

describe('hatchSize', () => {
  it.each([
    [[440, 640], [400, 600], 'opens almost all of the niche'],
    [[700, 700], [500, 700], 'is the largest that fits, upright in a square niche'],
    [[900, 650], [800, 600], 'is turned as the niche is'],
    [[399, 1000], [350, 1000], 'is made to measure where none fits'],
    [[20, 20], [50, 50], 'is never smaller than 50'],
  ])('of a niche of %s is %s: it %s', ([width, height], size) => {
    expect(hatchSize(width!, height!)).toEqual(size)
  })
})

/*
 * Checks distances along a closed line of walls, and the choice of a least item with a margin.
 */
import { describe, expect, it } from 'vitest'
import { leastBy } from './lists.ts'
import { Perimeter } from './perimeter.ts'

describe('Perimeter', () => {
  // The walls start at 0, 4000, 6000 and 10000 on a line of 12000.
  const walls = [4000, 2000, 4000, 2000].map((length, i) => ({ wallId: `w${i}`, length }))
  const perimeter = new Perimeter(walls)

  it('goes round the corners, the shorter way', () => {
    const nearStart = perimeter.placeOf('w0', 500)
    const nearEnd = perimeter.placeOf('w3', 1500)
    expect([nearStart, nearEnd]).toEqual([500, 11_500])
    expect([perimeter.ahead(nearEnd, nearStart), perimeter.ahead(nearStart, nearEnd)]).toEqual([
      1000, 11_000,
    ])
    expect(perimeter.apart(nearStart, nearEnd)).toBe(1000)
  })

  it.each([
    ['on it', 1000, 0],
    ['behind it', 2500, 500],
    ['around the corner before it', 11_700, 1100],
  ])('measures to a stretch from %s', (_, place, away) => {
    // From 11700 the near end at 800 is 300 + 800 = 1100 away across corner 0.
    expect(perimeter.toStretch(place, 800, 2000)).toBe(away)
  })
})

describe('leastBy', () => {
  it('lets a later item win only by more than the margin, and none without a finite value', () => {
    const least = (...values: number[]) => leastBy(values, (value) => value, 0.01)
    // 4.995 beats 5 by only 0.005, under the margin, so 5 stands until 4 comes.
    expect(least(5, 4.995, 4)).toBe(4)
    expect(least(4, 3.995)).toBe(4)
    expect(least(Infinity)).toBeNull()
  })
})

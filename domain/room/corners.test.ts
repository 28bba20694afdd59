import { describe, expect, it } from 'vitest'
import { cornerDeviations } from './corners.ts'
import { hall, roomOf } from './test-rooms.ts'

describe('cornerDeviations', () => {
  it('assumes square corners that nobody measured and plasters none of them', () => {
    expect(cornerDeviations(hall())).toEqual(
      [0, 1, 2, 3].map((corner) => ({
        corner,
        angleDeg: 90,
        deviationDeg: 0,
        measured: false,
        near90: true,
        heightMm: 2700,
        shortWallMm: 3000,
        maxLayerMm: null,
        plasterKg: null,
      })),
    )
  })

  it('counts the wedge that makes a measured corner square', () => {
    const room = roomOf([4000, 3000, 4000, 3000], { angles: [92, 88, 92, 88] })
    expect(cornerDeviations(room)[1]).toMatchObject({
      angleDeg: 92,
      deviationDeg: 2,
      shortWallMm: 3000,
      maxLayerMm: 105,
      plasterKg: 360.6,
    })
  })

  it.each([
    [100, true],
    [79.99, false],
    [270, false],
  ])('a corner of %d° is meant to be square: %s', (angle, near90) => {
    const [, corner] = cornerDeviations(roomOf([4000, 3000, 4000, 3000], { angles: [angle] }))
    expect(corner).toMatchObject({ near90, deviationDeg: near90 ? 10 : 0 })
  })

  it('takes angles from an outline that diagonals settle', () => {
    const diagonals = [{ id: 'd', fromCorner: 0, toCorner: 2, length: 5060 }]
    const [, corner] = cornerDeviations(hall([], { diagonals }))
    expect(corner).toMatchObject({ measured: true, angleDeg: 91.44 })
    expect(corner!.maxLayerMm).toBe(75)
  })

  it('uses derived lengths only of a sound outline', () => {
    const shortWalls = (lengths: (number | undefined)[], angles?: number[]) =>
      cornerDeviations(roomOf(lengths, { angles })).map(({ shortWallMm }) => shortWallMm)

    expect(shortWalls([4000, 3000, 4000, undefined])).toEqual([3000, 3000, 3000, 3000])
    expect(shortWalls([4000, 3000, 4000, undefined], [95])).toEqual([null, 3000, 3000, null])
    expect(shortWalls([4000, 3000])).toEqual([])
  })
})

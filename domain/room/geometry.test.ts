import { describe, expect, it } from 'vitest'
import {
  distanceToBoundary,
  distanceToSegment,
  inwardNormal,
  normalize,
  planToWall,
  pointInPolygon,
  polygonCentroid,
  segmentsIntersect,
  signedArea,
  wallPoint,
  wallToPlan,
  wrapPi,
} from './geometry.ts'

const at = (x: number, y: number) => ({ x, y })
const square = [at(0, 0), at(1000, 0), at(1000, 1000), at(0, 1000)]

describe('vectors', () => {
  it('keeps the zero vector and points normals into the room', () => {
    expect(normalize(at(0, 0))).toEqual(at(0, 0))
    expect(inwardNormal(at(1, 0))).toEqual(at(0, 1))
  })

  it.each([
    [-Math.PI, Math.PI],
    [3 * Math.PI, Math.PI],
    [-1.5 * Math.PI, 0.5 * Math.PI],
  ])('brings %d into one turn', (angle, wrapped) => {
    expect(wrapPi(angle)).toBeCloseTo(wrapped, 12)
  })

  it('goes from a place on a wall to the plan and back', () => {
    const wall = { start: at(1000, 0), dir: at(0, 1), normal: at(-1, 0) }
    expect(wallPoint(wall, 300, 50)).toEqual(at(950, 300))
    expect(planToWall(wall, wallToPlan(wall, 300, 50))).toEqual({ u: 300, v: 50 })
  })
})

describe('polygons', () => {
  it('signs the area by the winding and keeps the centroid', () => {
    const clockwise = [...square].reverse()
    expect([signedArea(square), signedArea(clockwise)]).toEqual([1e6, -1e6])
    expect([polygonCentroid(square), polygonCentroid(clockwise)]).toEqual([
      at(500, 500),
      at(500, 500),
    ])
  })

  it('answers for outlines without an area', () => {
    expect(polygonCentroid([at(0, 0), at(10, 0), at(50, 0)])).toEqual(at(20, 0))
    expect(polygonCentroid([])).toEqual(at(0, 0))
    expect(pointInPolygon(at(0, 0), [])).toBe(false)
    expect(distanceToBoundary(at(0, 0), [])).toBe(Number.POSITIVE_INFINITY)
  })

  it('tells inside from outside of an outline with an inner corner', () => {
    const ell = [at(0, 0), at(4, 0), at(4, 2), at(2, 2), at(2, 4), at(0, 4)]
    expect(pointInPolygon(at(1, 3), ell)).toBe(true)
    expect(pointInPolygon(at(3, 3), ell)).toBe(false)
    expect(distanceToBoundary(at(3, 3), ell)).toBe(1)
  })

  it('measures to the point where a segment has no length', () => {
    expect(distanceToSegment(at(3, 4), at(0, 0), at(0, 0))).toBe(5)
  })

  it.each([
    ['an X', at(0, 0), at(2, 2), at(0, 2), at(2, 0), true],
    ['a shared end', at(0, 0), at(2, 2), at(2, 2), at(4, 0), false],
    ['a T', at(0, 0), at(4, 0), at(2, 0), at(2, 2), false],
    ['one line', at(0, 0), at(4, 0), at(2, 0), at(6, 0), false],
  ])('%s: crossing %#', (_, a, b, c, d, crossing) => {
    expect(segmentsIntersect(a, b, c, d)).toBe(crossing)
  })
})

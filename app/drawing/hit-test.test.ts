/*
 * Checks the geometry between a touch and a drawing with small numbers that can be followed by
 * hand. Distances to single shapes come first, since `hitTest` picks its winner by them. Then come
 * the choice among several shapes, and the fit whose scale turns pixels into millimetres and back.
 */
import type { Drawing, Shape } from '@crew/domain/drawing/shapes'
import { describe, expect, it } from 'vitest'
import { distanceToShape, fitDrawing, hitTest, pxToMm, toCanvas, toDrawing } from './hit-test'

const role = 'socket'
const corners = [
  { x: 0, y: 0 },
  { x: 10, y: 0 },
  { x: 10, y: 10 },
]
const text = { kind: 'text', role, x: 100, y: 100, text: 'окно', size: 10 } as const

describe('distanceToShape', () => {
  it.each<[string, Shape, number]>([
    [
      'a line beside its end',
      { kind: 'line', role, x1: 0, y1: 0, x2: 10, y2: 0 },
      Math.hypot(4, 3),
    ],
    ['an open chain', { kind: 'polyline', role, points: corners }, 4],
    ['a chain without points', { kind: 'polyline', role, points: [] }, Number.POSITIVE_INFINITY],
    ['a rectangle around it', { kind: 'rect', role, x: 0, y: 0, width: 20, height: 20 }, 0],
    ['a circle', { kind: 'circle', role, cx: 14, cy: 13, r: 4 }, 6],
    ['a path', { kind: 'path', role, d: 'M10 3 L12 3 A5 5 0 0 1 12 20 Z' }, 2],
  ])('measures to %s', (_, shape, distance) => {
    // The line ends 4 across and 3 up from the point, hence 5. The path gives 2, the way to (12,
    // 3): its arc counts by its ends, not by its bulge, which would pass much nearer.
    expect(distanceToShape(shape, { x: 14, y: 3 })).toBeCloseTo(distance)
  })

  it('takes the inside of a polygon as touched', () => {
    const polygon: Shape = { kind: 'polygon', role, points: corners }
    expect(distanceToShape(polygon, { x: 8, y: 2 })).toBe(0)
    // The nearest edge is the diagonal that closes the polygon from its last corner to its first;
    // an open chain would lack it.
    expect(distanceToShape(polygon, { x: 2, y: 8 })).toBeCloseTo(6 / Math.SQRT2)
  })

  it.each([
    ['start', 100, 123.2],
    ['middle', 88.4, 111.6],
    ['end', 76.8, 100],
  ] as const)('takes a text anchored at its %s as one line of letters', (anchor, left, right) => {
    expect(distanceToShape({ ...text, anchor }, { x: left - 5, y: 100 })).toBeCloseTo(5)
    // Size 10 around y 100 reaches down to 105, so 108 is 3 away.
    expect(distanceToShape({ ...text, anchor }, { x: right, y: 108 })).toBeCloseTo(3)
  })
})

describe('hitTest', () => {
  const circle = (refId: string, cx: number): Shape => ({
    kind: 'circle',
    role,
    refId,
    cx,
    cy: 0,
    r: 10,
  })
  const drawing: Drawing = {
    viewBox: { x: 0, y: 0, width: 100, height: 100 },
    items: [circle('a', 0), circle('b', 15), { kind: 'circle', role, cx: 40, cy: 0, r: 10 }],
  }
  const at = (x: number) => hitTest(drawing, { x, y: 0 }, 8)

  it('finds the nearest thing, of equally near ones that on top', () => {
    // At 8 both circles contain the point and the later one wins. At 30 the circle on top has no
    // `refId` and is skipped, so `b`, 5 away, is found; at 34 it is 9 away, beyond the tolerance
    // of 8.
    expect([at(-9), at(8), at(30), at(34)]).toEqual(['a', 'b', 'b', null])
    const notB = (shape: Shape) => shape.refId !== 'b'
    expect(hitTest(drawing, { x: 8, y: 0 }, 8, notB)).toBe('a')
  })
})

describe('fitting a drawing', () => {
  const viewBox = { x: -100, y: 50, width: 1000, height: 500 }

  it.each([
    ['its width', 200, undefined, { width: 200, height: 100, scale: 0.2 }],
    ['its height', 200, 50, { width: 100, height: 50, scale: 0.1 }],
    ['no room at all', 0, 50, { width: 0, height: 0, scale: 0 }],
  ])('is bound by %s', (_, width, height, fit) => {
    // The smaller ratio wins: 200 / 1000 is 0.2, but 50 / 500 is 0.1.
    expect(fitDrawing(viewBox, width, height)).toEqual(fit)
  })

  it('turns touches into places of the drawing and back', () => {
    expect(toDrawing(viewBox, 0.2, { x: 20, y: 10 })).toEqual({ x: 0, y: 100 })
    expect(toCanvas(viewBox, 0.2, { x: 0, y: 100 })).toEqual({ x: 20, y: 10 })
    // Without a scale the reach is 0, where a plain division would give infinity.
    expect(pxToMm(22, 0)).toBe(0)
  })
})

import { describe, expect, it } from 'vitest'
import type { SheetPoint } from '../../base/boxes.ts'
import { Sheet } from '../../base/sheet.ts'
import { freeIndex } from './free-index.ts'
import { bestPair, compatible, segDist } from './label-geometry.ts'
import { boxHitsPoly, boxInPoly, inPoly, wallCrossings } from './polygons.ts'
import { roomMap, takenMap } from './taken-map.ts'
import { thinLines } from './thin-lines.ts'

const room: SheetPoint[] = [
  [10, 10],
  [50, 10],
  [50, 40],
  [10, 40],
]
const boxAt = (x0: number, y0: number) => ({ x0, y0, x1: x0 + 5, y1: y0 + 5 })

it('measures the distance of segments', () => {
  expect(segDist([0, 0], [10, 0], [5, -5], [5, 5])).toBe(0)
  expect(segDist([0, 0], [10, 0], [13, 4], [20, 4])).toBe(5)
})

describe('a room on the sheet', () => {
  it.each([
    ['inside', boxAt(20, 20), { inside: true, hits: true }],
    ['across its wall', boxAt(48, 20), { inside: false, hits: true }],
    ['outside', boxAt(60, 20), { inside: false, hits: false }],
    ['around it', { x0: 0, y0: 0, x1: 60, y1: 50 }, { inside: false, hits: true }],
  ])('tells a box %s', (_, box, { inside, hits }) => {
    expect(boxInPoly(box, room)).toBe(inside)
    expect(boxHitsPoly(box, room)).toBe(hits)
  })

  it('counts the walls that a line crosses', () => {
    expect(
      wallCrossings(
        [
          [0, 20],
          [60, 20],
        ],
        [room],
      ),
    ).toBe(2)
    expect(
      wallCrossings(
        [
          [20, 20],
          [60, 20],
        ],
        [room],
      ),
    ).toBe(1)
    expect(inPoly([20, 20], room)).toBe(true)
  })
})

describe('places on the sheet', () => {
  const sheet = new Sheet(420, 297)
  const wall = boxAt(30, 30)
  sheet.occupy(wall)
  sheet.occupy(boxAt(100, 30))

  it('are free beside what is taken, now or later', () => {
    const all = freeIndex(sheet)
    expect(all.free(boxAt(36, 30), 0.5)).toBe(true)
    expect(all.free(boxAt(35.2, 30), 0.5)).toBe(false)
    expect(all.free(boxAt(-0.01, 100), 0)).toBe(false)
    expect(all.hits(boxAt(28, 28), 0)).toEqual([wall])
    expect(freeIndex(sheet, new Set([wall])).free(boxAt(30, 30), 0.5)).toBe(true)

    sheet.occupy(boxAt(200, 200))
    expect(all.free(boxAt(201, 201), 0)).toBe(false)
  })

  it('are never called taken on the map of cells when they are free', () => {
    const map = takenMap(420, 297, [wall])
    expect(map.hasMarksIn(boxAt(28, 28))).toBe(true)
    expect(map.hasMarksIn(boxAt(35, 30))).toBe(false)
    expect(roomMap(420, 297, [room]).valueAt(20, 20)).toBe(1)
  })
})

describe('thinLines', () => {
  const linesOf = (draw: (sheet: Sheet) => void) => {
    const sheet = new Sheet(420, 297)
    draw(sheet)
    return thinLines(sheet)
  }

  it.each<[string, number, (sheet: Sheet) => void]>([
    ['a thin line', 1, (sheet) => sheet.line(1, 2, 3, 4)],
    [
      'a leader with a bend',
      2,
      (sheet) =>
        sheet.polyline([
          [1, 2],
          [3, 4],
          [5, 4],
        ]),
    ],
    ['the swing of a door', 12, (sheet) => sheet.path('M0.00,10.00 A10.00,10.00 0 0 1 10.00,0.00')],
    ['no wall', 0, (sheet) => sheet.line(1, 2, 3, 4, { w: 0.5 })],
    ['no cable', 0, (sheet) => sheet.line(1, 2, 3, 4, { color: '#d0201a' })],
    ['no dashed line', 0, (sheet) => sheet.line(1, 2, 3, 4, { dash: '1 1' })],
  ])('finds %s', (_, count, draw) => {
    expect(linesOf(draw)).toHaveLength(count)
  })

  it('follows an arc', () => {
    const swing = linesOf((sheet) => sheet.path('M0.00,10.00 A10.00,10.00 0 0 1 10.00,0.00'))
    for (const [[x, y]] of swing) expect(Math.hypot(x - 10, y - 10)).toBeCloseTo(10)
  })
})

describe('labels with leaders', () => {
  const label = (x: number, cost = 1) => ({
    box: boxAt(x, 0),
    path: [
      [x, 10],
      [x, 5],
    ] as SheetPoint[],
    cost,
  })

  it('stand together when neither is in the way of the other', () => {
    expect(compatible(label(0), label(10))).toBe(true)
    expect(compatible(label(0), label(2))).toBe(false)
  })

  it('are paired for the least cost', () => {
    const [first, second] = [label(0, 5), label(30, 2)]
    expect(bestPair([first], [label(1), second, label(40, 2)])).toEqual([first, second])
    expect(bestPair([first], [label(1)])).toBeNull()
  })
})

import { describe, expect, it } from 'vitest'
import type { GroupItem } from './circuit-group.ts'
import { splitEven } from './split-items.ts'

const count = (points: number, routeM = 0): GroupItem => ({
  roomId: 'r',
  elementId: null,
  points,
  routeM,
})
const placed = (elementId: string, points: number): GroupItem => ({ ...count(points), elementId })

const pointsOf = (lists: GroupItem[][]) => lists.map((items) => items.map(({ points }) => points))

describe('splitEven', () => {
  it('cuts a count where lists meet, its metres and watts in the same proportions', () => {
    const [first, second, third] = splitEven([{ ...count(25, 50), watts: 100 }], 3)
    expect([first, second, third]).toEqual([
      [{ ...count(8, 16), watts: 32 }],
      [{ ...count(9, 18), watts: 36 }],
      [{ ...count(8, 16), watts: 32 }],
    ])
  })

  it('keeps a placed socket whole, with the list where its middle lies', () => {
    const items = [placed('a', 4), placed('b', 3), placed('c', 4), placed('d', 1)]
    expect(splitEven(items, 2).map((list) => list.map(({ elementId }) => elementId))).toEqual([
      ['a', 'b'],
      ['c', 'd'],
    ])
  })

  it('comes to an end on fractional points', () => {
    const tenths = Array.from({ length: 10 }, () => count(0.1))
    const lists = splitEven([...tenths, count(0.7)], 2)
    expect(lists.flat().reduce((sum, { points }) => sum + points, 0)).toBeCloseTo(1.7)
  })

  it('has nothing to divide without lists or without points', () => {
    expect(splitEven([count(5)], 0)).toEqual([])
    expect(pointsOf(splitEven([placed('switch', 0)], 2))).toEqual([[0], []])
  })
})

import { describe, expect, it } from 'vitest'
import { solveRoom } from '../../room/solver.ts'
import { roomOf } from '../../room/test-rooms.ts'
import { gridIn, spotGrid } from './spot-grid.ts'
import { centerOf, usableRects } from './usable-rects.ts'

const corner = [90, 90, 270, 90, 90, 90]

describe('usableRects', () => {
  it('cuts a room with a corner into two, also when it is measured by hand', () => {
    const exact = solveRoom(roomOf([5000, 2000, 2000, 2000, 3000, 4000], { angles: corner }))
    const rects = [
      { x0: 0, y0: 0, x1: 3000, y1: 4000 },
      { x0: 3000, y0: 0, x1: 5000, y1: 2000 },
    ]
    expect(usableRects(exact.corners)).toEqual(rects)
    expect(centerOf(rects, exact.corners)).toEqual({ x: 1500, y: 2000 })

    const byHand = solveRoom(roomOf([5008, 1995, 2000, 2004, 2996, 4006], { angles: corner }))
    const found = usableRects(byHand.corners)
    expect(found).toHaveLength(2)
    for (const [i, rect] of found.entries()) {
      for (const side of ['x0', 'y0', 'x1', 'y1'] as const) {
        expect(Math.abs(rect[side] - rects[i]![side])).toBeLessThan(10)
      }
    }
  })

  it('leaves out niches, and takes a slanted room whole', () => {
    const niche = roomOf([4000, 3000, 1000, 400, 800, 400, 2200, 3000], {
      angles: [90, 90, 270, 90, 90, 270, 90, 90],
    })
    expect(usableRects(solveRoom(niche).corners)).toHaveLength(1)
    const slanted = roomOf([4000, 3000, 3000, 3162], { angles: [90, 90, 108.43, 71.57] })
    const [whole, ...others] = usableRects(solveRoom(slanted).corners)
    expect(others).toEqual([])
    expect(Math.round(whole!.x1)).toBe(4000)
  })
})

describe('spotGrid', () => {
  it('takes a whole grid of nearly square cells', () => {
    const grid = gridIn({ x0: 0, y0: 0, x1: 4000, y1: 3000 }, 5)
    expect(grid).toMatchObject({ rows: 2, columns: 3 })
    expect(grid.points.map(({ x, y }) => [Math.round(x), y])).toEqual([
      [667, 700],
      [2000, 700],
      [3333, 700],
      [667, 2300],
      [2000, 2300],
      [3333, 2300],
    ])
  })

  it('shares the spots by area and tells the size of the largest grid', () => {
    const { corners } = solveRoom(roomOf([5000, 2000, 2000, 2000, 3000, 4000], { angles: corner }))
    const grid = spotGrid(usableRects(corners), corners, 8, () => true)
    expect(grid).toMatchObject({ rows: 3, columns: 2 })
    expect(grid.points.filter(({ x }) => x > 3000)).toHaveLength(2)
  })
})

import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import { boxesOverlap, type SheetBox } from '../base/boxes.ts'
import { placeBlocks } from './block-places.ts'
import { planBlocks } from './flat-blocks.ts'
import { PLAN_AREA, STAMP_ZONE } from './zones.ts'

/** Rooms of these widths and depths in metres, each drawn alone. */
const place = (...sizes: [width: number, depth: number][]) => {
  const rooms = sizes.map(([width, depth], i) =>
    roomAt(`r${i}`, [0, 0, width * 1000, depth * 1000], { placement: undefined }),
  )
  const { scale, slots } = placeBlocks(planBlocks(rooms).blocks, PLAN_AREA)
  const boxes = slots.map(({ x, y, w, h }): SheetBox => ({ x0: x, y0: y, x1: x + w, y1: y + h }))
  return { scale, boxes }
}

describe('placeBlocks', () => {
  it.each([
    ['a small room', [[4, 3]], 25],
    ['a large one', [[12, 9]], 50],
    ['thirteen rooms', Array.from({ length: 13 }, () => [3.4, 4]), 150],
    ['a hall', [[40, 30]], 200],
  ] as [string, [number, number][], number][])(
    'draws %s as large as it fits',
    (_, sizes, scale) => {
      expect(place(...sizes).scale).toBe(scale)
    },
  )

  it('shares out the room that is left', () => {
    const { boxes } = place([4, 3])
    const [box] = boxes
    expect(box!.x0 - PLAN_AREA.x0).toBeCloseTo(PLAN_AREA.x1 - box!.x1)
    expect(box!.y0 - PLAN_AREA.y0).toBeCloseTo(PLAN_AREA.y1 - box!.y1)
  })

  it('draws no room over another, nor over the title block', () => {
    // Widths and depths of one to six rooms, a few thousand kinds of flats.
    let seed = 1
    const next = (low: number, high: number) => {
      seed = (seed * 16807) % 2147483647
      return low + (seed / 2147483647) * (high - low)
    }
    for (let flat = 0; flat < 300; flat++) {
      const count = Math.ceil(next(0, 6))
      const { boxes } = place(
        ...Array.from({ length: count }, (): [number, number] => [next(1, 8), next(1, 6)]),
      )
      boxes.forEach((box, i) => {
        expect(boxesOverlap(box, STAMP_ZONE)).toBe(false)
        expect(box.x1 <= PLAN_AREA.x1 + 1e-9 && box.y1 <= PLAN_AREA.y1 + 1e-9).toBe(true)
        for (const other of boxes.slice(i + 1)) expect(boxesOverlap(box, other, -1e-9)).toBe(false)
      })
    }
  })
})

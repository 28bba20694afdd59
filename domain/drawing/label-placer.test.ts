/*
 * Tests the greedy choice of places on small boxes whose overlaps can be worked out by hand, then
 * compares the search by strips with a plain search through all boxes. The tests depend on the
 * order of calls, since every reservation or placement changes what is free for the next one.
 */
import { describe, expect, it } from 'vitest'
import type { Box } from '../room/outlines.ts'
import { boxesOverlap } from './boxes.ts'
import { LABEL_WEIGHT, LabelPlacer } from './label-placer.ts'

const at = (minX: number, width = 10): Box => ({ minX, minY: 0, maxX: minX + width, maxY: 10 })

describe('LabelPlacer', () => {
  it('takes the first free place and keeps it', () => {
    const placer = new LabelPlacer(2)
    placer.reserve(at(0))
    // The box reserved spans 0 to 10 and the gap is 2. Places at 5 and 11 are too near, while 12
    // is exactly 2 away and counts as free.
    expect(placer.place([at(5), at(11), at(12), at(40)], (box) => box)).toBe(2)
    expect(placer.place([at(12), at(40)], (box) => box)).toBe(1)
  })

  it('takes the least covered place when all are taken, and reserves it too', () => {
    const placer = new LabelPlacer()
    placer.reserve(at(0, 100))
    // The covered areas are 10 * 10 = 100, 5 * 10 = 50 and 7 * 10 = 70, so index 1 wins.
    expect(placer.place([at(20), at(95), at(93)], (box) => box)).toBe(1)
    expect(placer.fits(at(102))).toBe(false)
  })

  it.each([
    ['weighs labels like all else', new LabelPlacer(), 0],
    [
      'rather covers a symbol than another label in a whole drawing',
      new LabelPlacer(0, LABEL_WEIGHT),
      1,
    ],
  ])('%s', (_, placer, taken) => {
    placer.reserve(at(0))
    placer.place([at(20)], (box) => box)
    // The place at 29 covers 1 * 10 of the label, the one at 0 covers 10 * 10 of the symbol.
    // Unweighted, 10 is less than 100; with a weight of 100 the label counts 1000 and the symbol
    // is covered instead.
    expect(placer.place([at(29), at(0)], (box) => box)).toBe(taken)
  })

  it('overlooks the boxes of one owner only', () => {
    const placer = new LabelPlacer()
    placer.reserve(at(0), 'radiator')
    expect([
      placer.fits(at(0), 'radiator'),
      placer.fits(at(0), 'other'),
      placer.fits(at(0)),
    ]).toEqual([true, false, false])
    placer.reserve(at(0))
    expect(placer.fits(at(0), 'radiator')).toBe(false)
  })

  it('finds every box in the way, however long the wall and wide the box', () => {
    const placer = new LabelPlacer(5)
    let free = 0
    for (let i = 0; i < 400; i++) {
      // Every ninth box is wider than 12 strips of 800, so it takes the path for wide boxes.
      // Positions start at -10000, which brings in negative strips too.
      const width = i % 9 === 0 ? 15_000 : 20 + ((i * 31) % 900)
      const box = { ...at(((i * 7919) % 40_000) - 10_000, width), minY: 40 * (i % 23) }
      box.maxY = box.minY + 30
      const isFree = !placer.boxes.some((other) => boxesOverlap(other, box, placer.gap))
      // Each round has its own band above all rows, 10 away from the next band and so beyond the
      // gap of 5. This second place is therefore free whenever the first is not.
      const elsewhere = { ...box, minY: -50 * i - 60, maxY: -50 * i - 20 }
      expect(placer.fits(box)).toBe(isFree)
      expect(placer.place([box, elsewhere], (place) => place)).toBe(isFree ? 0 : 1)
      if (isFree) free++
    }
    expect(free).toBeGreaterThan(50)
    expect(free).toBeLessThan(350)
  })

  it('reserves nothing for no places', () => {
    const placer = new LabelPlacer()
    expect(placer.place([], () => at(0))).toBe(0)
    expect(placer.boxes).toEqual([])
  })
})

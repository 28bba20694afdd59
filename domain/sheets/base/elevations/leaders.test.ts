/*
 * Checks how labels and their leaders find places on a wall, from the segment tests underneath up
 * to whole sets of labels. Single labels go through `place`, which builds a fresh sheet and hands
 * back the lists that `placeLeader` adds to. Sets of labels go through `drawLeaders` and
 * `untangled`, judged by legibility and by crossing leaders. Many expected coordinates follow from
 * the step grid and costs in the placing code, so changing those moves them.
 */
import { describe, expect, it } from 'vitest'
import { boxAround, type SheetBox } from '../boxes.ts'
import { LW } from '../inks.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../segments.ts'
import { Sheet } from '../sheet.ts'
import { legibilityFaults } from '../test-legibility.ts'
import type { LabelRequest, LeaderLabel } from './label-texts.ts'
import { leaderOf, placeLeader } from './leaders.ts'
import { drawLeaders, leaderConflicts, untangled } from './wall-labels.ts'

const wall: SheetBox = { x0: 50, y0: 50, x1: 200, y1: 150 }
const point = boxAround(100, 120, 1)

/**
 * `prepare` fills the sheet before the label is placed. The target is in `obstacles` as the same
 * object, since a label's own point is told from the others by identity.
 */
const place = (request: LabelRequest, prepare?: (sheet: Sheet) => void, field = wall) => {
  const sheet = new Sheet(420, 297)
  prepare?.(sheet)
  const obstacles = [request.target]
  const leaders: Segment[] = []
  const label = placeLeader(sheet, request, field, obstacles, leaders)
  return { sheet, label, obstacles, leaders }
}

describe('segments', () => {
  // Touching counts as a hit: the line x + y = 20 meets the corner at 10, 10, while x + y = 19.9
  // misses it.
  const box = { x0: 10, y0: 10, x1: 20, y1: 20 }
  it.each([
    ['through the box', [5, 12], [25, 18], true],
    ['inside it', [12, 12], [13, 15], true],
    ['along its edge', [5, 10], [25, 10], true],
    ['over its corner', [5, 15], [15, 5], true],
    ['past its corner', [5, 14.9], [15, 4.9], false],
    ['before it', [0, 12], [9.9, 12], false],
    ['a point beside it', [9, 12], [9, 12], false],
  ] as const)('%s', (_, start, end, hits) => {
    expect(segmentHitsBox(start, end, box)).toBe(hits)
    // The direction of a segment must not matter.
    expect(segmentHitsBox(end, start, box)).toBe(hits)
  })

  it('cross only properly', () => {
    const slope: Segment = [
      [0, 0],
      [10, 10],
    ]
    const crosses = (start: readonly [number, number], end: readonly [number, number]) =>
      segmentsCross(slope, [start, end])
    expect(crosses([0, 10], [10, 0])).toBe(true)
    // A shared end is no crossing, nor is an overlap on the same line, as in the next case.
    expect(crosses([10, 10], [20, 0])).toBe(false)
    expect(crosses([5, 5], [20, 20])).toBe(false)
  })
})

describe('placeLeader', () => {
  it('puts a lone label right over its point, with its fullest text', () => {
    const { sheet, label, obstacles, leaders } = place({
      texts: ['для духового шкафа', 'ДШ'],
      target: point,
    })
    // The nearest step is 4 above the point's top edge: 119 − 4 = 115.
    expect(label).toMatchObject({ text: 'для духового шкафа', at: [100, 115] })
    expect(leaders).toEqual([
      [
        [100, 115],
        [100, 119],
      ],
    ])
    // The first obstacle is the point; the second is the label's own box, also claimed on the
    // sheet.
    expect(sheet.occupied).toEqual([obstacles[1]])
  })

  it('takes a shorter text where the full one has no room', () => {
    // The field loses 0.8 on each side, so a text has 18.4 to stand in.
    const narrow = { x0: 90, y0: 50, x1: 110, y1: 150 }
    const texts = ['для посудомоечной машины', 'ПММ']
    expect(place({ texts, target: point }, undefined, narrow).label.text).toBe('ПММ')
  })

  it('stands on something rather than on a text, when nothing is free', () => {
    const { sheet, label } = place({ texts: ['камера'], target: point }, (sheet) => {
      // With the whole sheet taken, each place costs something, and only the extra charge for
      // covering a text tells them apart.
      sheet.occupy({ x0: 0, y0: 0, x1: 420, y1: 297 })
      sheet.text(100, 114, '1 450', { anchor: 'middle' })
    })
    const [x, y] = label.at
    const text = sheet.texts[0]!.box
    // The label's text reaches 2.4 above its shelf, so this is beside or below the other text; the
    // next line allows above.
    const isApart = x + label.w / 2 < text.x0 || x - label.w / 2 > text.x1 || y - 2.4 > text.y1
    expect(isApart || y < text.y0).toBe(true)
  })

  it('leads to the nearer of two outlets', () => {
    const taps = [boxAround(90, 120, 1), boxAround(110, 120, 1)]
    const label: LeaderLabel = {
      ...{ text: 'ванна', w: 10, at: [118, 110], anchors: taps },
      target: { x0: 89, y0: 119, x1: 111, y1: 121 },
    }
    // The shelf spans 113 to 123, right of the nearer outlet, so the leader slants to that box's
    // top right corner.
    expect(leaderOf(label)[1]).toEqual([111, 119])
    // Level with the outlet, the leader leaves from the shelf's left end, 130 − 5, and meets the
    // box at half its height.
    expect(leaderOf({ ...label, at: [130, 120] })).toEqual([
      [125, 120],
      [111, 120],
    ])
  })
})

describe('drawLeaders', () => {
  it('places a label anew when the others left it no room', () => {
    const sheet = new Sheet(420, 297)
    // Three points close together in a small field, so labels placed one after another get in each
    // other's way.
    const points = [boxAround(74, 57, 1), boxAround(66, 66, 1), boxAround(75, 62, 1)]
    for (const point of points) sheet.occupy(point)
    const texts = ['камера', 'точка Wi-Fi', 'проходной']
    const requests = texts.map((text, i) => ({ texts: [text], target: points[i]! }))
    drawLeaders(sheet, requests, points, { x0: 50, y0: 50, x1: 80, y1: 85 })
    expect(sheet.texts).toHaveLength(3)
    expect(legibilityFaults(sheet, LW.hair)).toEqual([])
  })
})

describe('untangled', () => {
  it('exchanges the places of labels whose leaders cross', () => {
    const label = (text: string, x: number, target: number): LeaderLabel => {
      return { text, w: 8, at: [x, 100], target: boxAround(target, 120, 1) }
    }
    // Each shelf stands over the other label's point, which makes the leaders cross.
    const crossed = [label('левая', 120, 100), label('правая', 100, 120)]
    const better = untangled(crossed)
    expect(better.map(({ text, at }) => [text, at[0]])).toEqual([
      ['левая', 100],
      ['правая', 120],
    ])
    expect(leaderConflicts(better)).toBeLessThan(leaderConflicts(crossed))
    // A second pass changes nothing once no exchange helps.
    expect(untangled(better)).toEqual(better)
  })
})

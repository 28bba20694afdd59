import { describe, expect, it } from 'vitest'
import type { WallElement } from '../../../records/room.ts'
import { roomOf } from '../../../room/test-rooms.ts'
import { Sheet } from '../sheet.ts'
import { drawWallElevation } from './elevation.ts'
import { ceilingLevelOffset, wallElevationExtent } from './extent.ts'
import { wallsOf, wallWith } from './test-elevations.ts'
import { assumedTicks, bindingTicks, chainLabels, openingTicks } from './ticks.ts'
import { wallTitle } from './wall-data.ts'

describe('the data of a wall', () => {
  it('takes the height from the wall, the room, or the usual one', () => {
    const heights = wallsOf({
      ...roomOf([4000, 3000, 4000, 3000], { ceilingHeight: undefined }),
      walls: [
        { id: 'w0', length: 4000, height: 2500 },
        { id: 'w1', length: 3000 },
        { id: 'w2', length: 4000 },
        { id: 'w3', length: 3000 },
      ],
    }).map(({ H, heightAssumed }) => [H, heightAssumed])
    expect(heights.slice(0, 2)).toEqual([
      [2500, false],
      [2700, true],
    ])
  })

  it('says in its title how the length is known', () => {
    const derived = wallsOf(roomOf([3450, 2980, undefined, 2980]))
    expect([derived[0], derived[2]].map((wall) => wallTitle(wall!))).toEqual([
      { main: 'Стена 1 — 3 450', note: null },
      { main: 'Стена 3 — (3 450)', note: '(не замерена)' },
    ])
    const unknown = wallsOf(roomOf([3450, undefined, undefined, undefined]))
    expect(wallTitle(unknown[3]!)).toEqual({ main: 'Стена 4', note: '(не замерена)' })
  })

  it('tells apart the kinds of points, and counts those to check', () => {
    const wall = wallWith([
      { type: 'socket', offset: 500, source: { kind: 'norm_auto' } },
      { type: 'plumbing', offset: 1500 },
      { type: 'led', offset: 500, width: 800, source: { kind: 'norm_auto' }, confirmed: true },
      { type: 'door', offset: 3000, source: { kind: 'design_ai' } },
    ])
    expect([...wall.kinds]).toEqual(['socket', 'plumbing', 'led'])
    expect(wall.unconfirmed).toBe(1)
  })

  it.each([
    ['above the ceiling', { type: 'socket', offset: 500, elevation: 9000 }, {}],
    ['through the ceiling', { type: 'window', offset: 500, width: 900, height: 14000 }, {}],
    ['past the end of the wall', { type: 'socket', offset: 24000 }, {}],
    ['far over the end of the wall', { type: 'door', offset: 500, width: 8000 }, {}],
  ] as const)('leaves out what a mistyped size puts %s', (_, element, fields) => {
    const wall = wallWith([element, { type: 'switch', offset: 900 }], fields)
    expect(wall.elements.map(({ element }) => element.type)).toEqual(['switch'])
    expect(wall.misplaced.map(({ element }) => element.type)).toEqual([element.type])
  })

  it.each([
    ['a little over the ceiling', { type: 'riser', offset: 500, height: 2750 }, 2700],
    ['too high only by its usual sill', { type: 'window', offset: 500, height: 2400 }, 2700],
    ['under a ceiling that nobody measured', { type: 'light', offset: 500, elevation: 3000 }, null],
    ['too wide only by its usual size', { type: 'radiator', offset: 3900 }, 2700],
  ] as const)('keeps what is %s', (_, element, ceiling) => {
    const wall = wallWith([element], { ceilingHeight: ceiling ?? undefined })
    expect(wall.misplaced).toEqual([])
  })

  const sizes: [string, Partial<WallElement> & Pick<WallElement, 'type'>, boolean, boolean][] = [
    ['a riser of unknown size', { type: 'riser', offset: 500 }, true, true],
    ['a riser of known width', { type: 'riser', offset: 500, width: 110 }, false, false],
    ['a riser of known depth', { type: 'riser', offset: 500, depth: 110 }, false, false],
    ['a box of unknown depth', { type: 'box', offset: 500, width: 400 }, false, false],
    ['a vent of unknown width', { type: 'vent', offset: 500, depth: 300 }, true, true],
  ]
  it.each(sizes)('of %s shows what is typical', (_, element, isTypical, endIsAssumed) => {
    const wall = wallWith([element])
    expect(wall.assumedDims).toBe(isTypical)
    expect([...assumedTicks(wall, 'open')]).toEqual(endIsAssumed ? [openingTicks(wall)[1]] : [])
  })
})

describe('ticks', () => {
  it('bind the axes of points and both ends of strips, within the wall', () => {
    const wall = wallWith([
      { type: 'socket', offset: 76, gang: 2 },
      { type: 'plumbing', offset: 1500, fixture: 'sink' },
      { type: 'led', offset: 2000, width: 2500 },
      { type: 'window', offset: 1000, width: 1200 },
      { type: 'radiator', offset: 1000, width: 1200 },
    ])
    expect(bindingTicks(wall)).toEqual([76, 1500, 2000, 4000])
    expect(openingTicks(wall)).toEqual([1000, 2200])
  })
})

describe('chainLabels', () => {
  it.each([
    [
      'brackets what rests on a typical size',
      [0, 900, 2300, 2700],
      [900],
      [],
      ['(900)', '(1 400)', null],
    ],
    [
      'keeps a measured pair plain',
      [0, 900, 2300, 2700],
      [900, 2300],
      [[900, 2300]],
      ['(900)', null, '(400)'],
    ],
    ['merges ticks as chains do', [0, 1000, 1002, 2000], [1002], [], ['(1 000)', '(1 000)']],
  ] as const)('%s', (_, ticks, assumed, measured, labels) => {
    expect(chainLabels(ticks, new Set(assumed), 50, undefined, measured)).toEqual(labels)
  })

  it('lets the caller name the last segment', () => {
    expect(chainLabels([0, 500, 2000], new Set(), 50, (length) => `(${length})`)).toEqual([
      null,
      '(1500)',
    ])
  })
})

describe('the room that a wall takes', () => {
  it('has margins for its chains and levels', () => {
    const extent = wallElevationExtent(wallWith([{ type: 'socket', offset: 1500 }]), 20)
    expect(extent).toEqual({
      left: 7,
      right: 6 + 4.2 + 9.6,
      top: 9.5,
      bottom: expect.closeTo(4 + 4 + 5 + 2.1),
      w: 200,
      h: 135,
      H: 2700,
    })
  })

  it('holds all figures under the floor, however many crowd there', () => {
    const offsets = [300, 320, 345, 380, 392, 700, 715]
    const crowded = wallWith(offsets.map((offset) => ({ type: 'light', offset })))
    const sheet = new Sheet(420, 297)
    const place = drawWallElevation(sheet, crowded, { scale: 40, x: 100, y: 100 })
    expect(Math.max(...sheet.texts.map(({ box }) => box.y1))).toBeLessThan(place.y1 + 0.2)
  })

  it('grows on a narrow wall, where the ceiling level stands past the title', () => {
    const [, narrow] = wallsOf(roomOf([4000, 600, 4000, 600]))
    const { w, right } = wallElevationExtent(narrow!, 50)
    const usual = 2.4 + 4.2 + 2.3
    const mark = ceilingLevelOffset(narrow!, 50)
    expect(mark).toBeGreaterThan(usual)
    expect(w + right).toBeGreaterThan(w + mark + 6)
    expect(ceilingLevelOffset(narrow!, 20)).toBeCloseTo(6 + 4.2 + 2.3)
  })
})

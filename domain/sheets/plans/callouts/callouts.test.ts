import { describe, expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import type { Polygon } from '../../../room/geometry.ts'
import { boxesOverlap, type SheetBox } from '../../base/boxes.ts'
import { segmentHitsBox } from '../../base/segments.ts'
import { Sheet } from '../../base/sheet.ts'
import { planBlocks } from '../flat-blocks.ts'
import type { PlacedItem } from '../layers.ts'
import { drawContext, type LeaderLine, type PlanTheme } from '../theme.ts'
import { type CalloutOptions, placeCallout } from './callouts.ts'
import { drawCallouts } from './item-callouts.ts'

const rectangle = (x0: number, y0: number, x1: number, y1: number): Polygon => [
  { x: x0, y: y0 },
  { x: x1, y: y0 },
  { x: x1, y: y1 },
  { x: x0, y: y1 },
]
const room = rectangle(100, 100, 180, 160)
/** The upper wall of the room, and a socket in its middle. */
const upperWall = { dir: { x: 1, y: 0 }, normal: { x: 0, y: 1 } }
const socket: SheetBox = { x0: 138.5, y0: 100, x1: 141.5, y1: 103 }

const place = (
  options: CalloutOptions = {},
  prepare?: (sheet: Sheet) => void,
  outline: Polygon = room,
) => {
  const sheet = new Sheet(420, 297)
  prepare?.(sheet)
  const entries = [{ lines: ['H=1100'], targets: [socket] }]
  const boxes: SheetBox[] = []
  const drawn = placeCallout(sheet, entries, [socket], upperWall, outline, { boxes, ...options })
  return { sheet, drawn, box: boxes[0] }
}
const fillRoom = (sheet: Sheet) => sheet.occupy({ x0: 100, y0: 100, x1: 180, y1: 160 })

describe('placeCallout', () => {
  it('stands near its item, with a leader that crosses no letter', () => {
    const { sheet, box } = place()
    expect(box!.y0 - socket.y1).toBeLessThan(4)
    const [, leader] = sheet.parts.filter((part) => part.startsWith('<line'))
    const start = Number(/x1="([\d.]+)"/.exec(leader!)![1])
    const end = Number(/x2="([\d.]+)"/.exec(leader!)![1])
    expect(end <= start).toBe(start === Math.round(box!.x0 * 100) / 100)
  })

  it('goes out of a full room where it may', () => {
    expect(place({ rooms: [room] }, fillRoom).box!.y1).toBeLessThan(100)
    expect(place({ only: 'inside' }, fillRoom)).toMatchObject({ drawn: false })
  })

  it('covers as little as it can where nothing is free', () => {
    const freeCorner = { x0: 120, y0: 115, x1: 132, y1: 118.2 }
    const { box } = place({}, (sheet) => {
      // Two layers everywhere, and one over the corner: no place is free.
      fillRoom(sheet)
      const { x0, y0, x1, y1 } = freeCorner
      for (const around of [
        { x0: 100, y0: 100, x1: 180, y1: y0 },
        { x0: 100, y0: y1, x1: 180, y1: 160 },
        { x0: 100, y0, x1: x0, y1 },
        { x0: x1, y0, x1: 180, y1 },
      ]) {
        sheet.occupy(around)
      }
    })
    expect(box!.x0).toBeGreaterThan(118)
    expect(box!.x1).toBeLessThan(134)
    expect(Math.abs(box!.y0 - freeCorner.y0)).toBeLessThan(1)
  })

  it('goes further away rather than hide a text', () => {
    const closet = rectangle(130, 100, 150, 115)
    const fill = (sheet: Sheet) => {
      for (let y = 60; y < 115; y += 3) sheet.text(140, y, '1'.repeat(90), { anchor: 'middle' })
    }
    expect(place({ rooms: [closet] }, fill, closet).box!.y0).toBeGreaterThan(115)
  })

  it('goes further away rather than hide a cable', () => {
    const corridor = rectangle(100, 100, 180, 110)
    const cables = [103.5, 105, 106.5, 108].map((y) => ({ x0: 100, y0: y, x1: 180, y1: y + 0.4 }))
    const fill = (sheet: Sheet) => {
      for (const cable of cables) sheet.occupy(cable)
      // The callout may not stand right outside, either.
      sheet.occupy({ x0: 100, y0: 60, x1: 180, y1: 90 })
    }
    const { box } = place({ rooms: [corridor], cables }, fill, corridor)
    expect(cables.some((cable) => boxesOverlap(cable, box!))).toBe(false)
    const unaware = place({ rooms: [corridor] }, fill, corridor)
    expect(cables.some((cable) => boxesOverlap(cable, unaware.box!))).toBe(true)
  })

  it('never stands in another room, where it would be read as that room’s', () => {
    const corridor = rectangle(100, 100, 180, 110)
    const others = [rectangle(30, 20, 250, 97), rectangle(30, 113, 250, 200)]
    const cables = [103.5, 105, 106.5, 108].map((y) => ({ x0: 100, y0: y, x1: 180, y1: y + 0.4 }))
    const fill = (sheet: Sheet) => {
      for (const cable of cables) sheet.occupy(cable)
    }
    const { box } = place({ rooms: [corridor, ...others], cables }, fill, corridor)
    expect([box!.y0 >= 98, box!.y1 <= 113]).toEqual([true, true])
  })

  it('leads through as few texts as it can where it must', () => {
    const leaders: LeaderLine[] = []
    const { sheet } = place({ leaders }, (sheet) => {
      // A row of figures along the whole wall, and one more figure right below the socket.
      for (let x = 101; x < 179; x += 3) sheet.text(x, 107, '88', { h: 2 })
      sheet.text(136, 110.5, '8 888', { h: 2.5 })
    })
    const figure = sheet.texts.find(({ text }) => text === '8 888')!
    expect(leaders.some((line) => segmentHitsBox(...line, figure.box))).toBe(false)
  })

  it('leads past other symbols, which it would seem to speak of', () => {
    const leaders: LeaderLine[] = []
    const other = { x0: 138.5, y0: 103.4, x1: 141.5, y1: 104.4 }
    place({ leaders, obstacles: [socket, other] }, (sheet) => {
      for (let x = 101; x < 179; x += 3) sheet.text(x, 107, '88', { h: 2 })
    })
    expect(leaders.some((line) => segmentHitsBox(...line, other))).toBe(false)
  })

  it('goes further away rather than lead through a symbol that it doesn’t speak of', () => {
    const leaders: LeaderLine[] = []
    const panel = { x0: 100, y0: 104, x1: 180, y1: 105 }
    const options = { leaders, obstacles: [socket, panel], rooms: [room] }
    place(options, (sheet) => {
      for (const taken of [panel, { x0: 100, y0: 60, x1: 180, y1: 99 }]) sheet.occupy(taken)
    })
    expect(leaders.some((line) => segmentHitsBox(...line, panel))).toBe(false)
  })

  it('draws nothing that hides a symbol where it shall not', () => {
    const symbols = [{ x0: 100, y0: 100, x1: 180, y1: 160 }]
    const fill = (sheet: Sheet) => sheet.occupy({ x0: 0, y0: 0, x1: 420, y1: 297 })
    expect(place({ obstacles: symbols, only: 'readable' }, fill).drawn).toBe(false)
    expect(place({ obstacles: symbols }, fill).drawn).toBe(true)
  })

  it('never leaves the frame', () => {
    const nearFrame = rectangle(22, 100, 60, 160)
    const sheet = new Sheet(420, 297)
    const boxes: SheetBox[] = []
    const target = { x0: 22, y0: 120, x1: 25, y1: 123 }
    const wall = { dir: { x: 0, y: -1 }, normal: { x: 1, y: 0 } }
    const entries = [{ lines: ['место по правилу — уточнить'], targets: [target] }]
    sheet.occupy({ x0: 22, y0: 100, x1: 60, y1: 160 })
    placeCallout(sheet, entries, [target], wall, nearFrame, { boxes, rooms: [nearFrame] })
    expect(boxes[0]!.x0).toBeGreaterThan(20)
  })
})

describe('drawCallouts', () => {
  const block = planBlocks([roomAt('r', [0, 0, 4000, 3000])]).blocks[0]!
  /** Items side by side on the upper wall, each with its callout or only what it says in company. */
  const textsOf = (callouts: (string | { stacked: string })[], theme: Partial<PlanTheme> = {}) => {
    const context = drawContext(block, { scale: 50, x: 100, y: 100 })
    const items = callouts.map((callout, i): PlacedItem => {
      const [from, to] = [20 + 4 * i, 24 + 4 * i]
      const texts =
        typeof callout === 'string'
          ? { lines: callout ? [callout] : [] }
          : { lines: [], stackLine: callout.stacked }
      return {
        item: {
          id: '',
          wallIndex: 0,
          u: i,
          z: 0,
          width: 4,
          bindU: null,
          draw: () => socket,
          ...texts,
        },
        base: 0,
        span: { from, to },
        box: { x0: 100 + from, y0: 100, x1: 100 + to, y1: 103 },
      }
    })
    const sheet = new Sheet(420, 297)
    const run = { room: block.rooms[0]!, wall: block.rooms[0]!.placed.walls[0]!, items, depth: 3 }
    drawCallouts(sheet, run, { items: () => [], ...theme }, context, [room], [])
    return sheet.texts.map(({ text }) => text).sort()
  }

  it.each<[string, (string | { stacked: string })[], Partial<PlanTheme>, string[]]>([
    ['says equal texts once', ['гр.1', 'гр.2', 'гр.1'], {}, ['гр.1', 'гр.2']],
    [
      'or only of neighbours',
      ['гр.1', 'гр.1', 'гр.2', 'гр.1'],
      { mergeAdjacentOnly: true },
      ['гр.1', 'гр.1', 'гр.2'],
    ],
    [
      'names an item among others that have a callout',
      ['H=1100', { stacked: 'H=300' }],
      {},
      ['H=1100', 'H=300'],
    ],
    ['and leaves it alone otherwise', ['', { stacked: 'H=300' }], {}, []],
  ])('%s', (_, callouts, theme, texts) => {
    expect(textsOf(callouts, theme)).toEqual(texts)
  })
})

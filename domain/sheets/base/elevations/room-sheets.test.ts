import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../../records/room.ts'
import { solveRoom } from '../../../room/solver.ts'
import { hall, roomOf } from '../../../room/test-rooms.ts'
import { boxesOverlap, type SheetPoint } from '../boxes.ts'
import { INK } from '../inks.ts'
import { Sheet } from '../sheet.ts'
import { joinedFigures, legibilityFaults } from '../test-legibility.ts'
import { drawElevationKey } from './key-plan.ts'
import { elevationKeySize } from './key-plan-frame.ts'
import { planRoomElevations } from './room-pages.ts'
import { roomElevationSheet } from './room-sheets.ts'
import { randomRoom } from './test-random-rooms.ts'

const info = { object: 'Казань', brigade: 'Бригада', date: '12.05.2026', sheetNo: 1, sheets: 9 }

const draw = (room: Room, page = 0) => roomElevationSheet(planRoomElevations(room)!, page, info)

const textsOf = (sheet: Sheet) => sheet.texts.map(({ text }) => text)

/** The figures and words of the walls, without title block and column. */
const onWalls = (elements: Parameters<typeof hall>[0], fields?: Partial<Room>) =>
  draw(hall(elements, fields))
    .sheet.texts.filter(({ box }) => box.x0 < 320 && box.y0 < 277)
    .map(({ text }) => text)

describe('wall elevations', () => {
  it('join points at one height, and measure others one by one', () => {
    const together = onWalls([
      { type: 'socket', offset: 1000, elevation: 300 },
      { type: 'switch', offset: 1300, elevation: 300 },
    ])
    expect(together.filter((text) => text === '300')).toHaveLength(2) // its height and its distance

    const apart = onWalls([
      { type: 'socket', offset: 1000, elevation: 450 },
      { type: 'socket', offset: 2500, elevation: 450 },
    ])
    expect(apart.filter((text) => text === '450')).toHaveLength(2)
  })

  it('share a chain between frames that stand side by side', () => {
    const texts = onWalls([
      { type: 'lowvoltage', offset: 1000, elevation: 450, lowVoltage: 'tv' },
      { type: 'socket', offset: 1190, elevation: 450, gang: 4 },
    ])
    expect(texts.filter((text) => text === '450')).toHaveLength(1)
  })

  it('cross out no point with their chains', () => {
    const { parts } = draw(
      hall([
        { type: 'plumbing', offset: 2100, fixture: 'kitchen_sink' },
        { type: 'plumbing', offset: 2600, fixture: 'dishwasher' },
        { type: 'socket', offset: 1700, elevation: 300, dedicatedLine: 'oven' },
        { type: 'switch', wallId: 'w2', offset: 1900 },
        { type: 'switch', wallId: 'w3', offset: 1900 },
      ]),
    ).sheet
    const numbersOf = (kind: string) =>
      parts
        .filter((part) => part.startsWith(`<${kind} `))
        .map((part) => part.match(/(?<= (?:c?[xy][12]?|r)=")[\d.]+/g)!.map(Number))
    const lines = numbersOf('line') as [number, number, number, number][]
    const crossed = numbersOf('circle').filter(([x = 0, y = 0, r = 0]) =>
      lines.some(
        ([x1, y1, x2, y2]) =>
          (y1 === y2 && Math.abs(y - y1) < r && Math.min(x1, x2) < x && x < Math.max(x1, x2)) ||
          (x1 === x2 && Math.abs(x - x1) < r && Math.min(y1, y2) < y && y < Math.max(y1, y2)),
      ),
    )
    expect(crossed).toEqual([])
  })

  it('bracket figures that rest on a typical or a computed size', () => {
    const texts = onWalls([{ type: 'riser', offset: 1000 }], { ceilingHeight: undefined })
    expect(texts).toEqual(
      expect.arrayContaining(['1 000', '(110)', '(2 890)', '(+2,700)', '±0,000']),
    )
    const strip = onWalls([{ type: 'led', offset: 1000 }])
    expect(strip).toEqual(expect.arrayContaining(['LED-лента, L=(1 000)', '(2 400)']))
    const measured = onWalls([{ type: 'led', offset: 1000, width: 900, elevation: 2300 }])
    expect(measured).toEqual(expect.arrayContaining(['LED-лента, L=900', '2 300']))
    const derived = draw(roomOf([3450, 2980, undefined, 2980])).sheet
    expect(textsOf(derived)).toContain('(3 450)')
  })

  it('draw an opening at its height above the floor', () => {
    const texts = onWalls([
      { type: 'opening', offset: 1000, width: 900, height: 800, elevation: 950 },
    ])
    expect(texts).toEqual(expect.arrayContaining(['950', '800']))
  })

  it('name what has no sign of its own in the legend', () => {
    const texts = onWalls([
      { type: 'vent', offset: 1600, width: 300 },
      { type: 'riser', offset: 2600, depth: 110, medium: 'gas' },
      { type: 'box', offset: 3300, width: 400 },
    ])
    expect(texts).toEqual(expect.arrayContaining(['вентканал', 'газ Г', 'короб']))
  })

  it.each([
    ['the end of a bare cable', { type: 'socket', dedicatedLine: 'stove' }, 0.9],
    ['the ring of a wide drain', { type: 'plumbing', fixture: 'toilet' }, 2.75],
  ] as const)('lead from a name to %s', (_, element, r) => {
    const { parts } = draw(hall([{ ...element, offset: 2000 }])).sheet
    const middleOf = (radius: number): SheetPoint => {
      const circle = parts.find((part) => part.includes(` r="${radius}"`))!
      const [x, y] = [...circle.matchAll(/ c[xy]="([\d.]+)"/g)].map(([, number]) => Number(number))
      return [x!, y!]
    }
    const [x, y] = middleOf(r)
    const [endX, endY] = middleOf(0.22)
    expect(Math.hypot(endX - x, endY - y)).toBeLessThan(r + 0.05)
  })

  it('keep the heights of points inside the wall, off the chain of its own heights', () => {
    const { sheet } = draw(
      hall([
        { type: 'door', offset: 2900, width: 850 },
        { type: 'switch', offset: 3820, elevation: 900 },
        { type: 'lowvoltage', offset: 3820, elevation: 40, lowVoltage: 'leak_sensor' },
      ]),
    )
    const wall = sheet.texts.find(({ text }) => text === 'Стена 1 — 4 000')!.box
    const heights = sheet.texts.filter(({ text }) => text === '860' || text === '40')
    expect(heights).toHaveLength(2)
    for (const { box } of heights) expect(box.x1).toBeLessThan(wall.x0 + 4000 / 20)
  })

  it('measure between the taps only where figures can be read', () => {
    const bath = (...others: { type: 'socket'; wallId: string; offset: number }[]) =>
      onWalls([{ type: 'plumbing', offset: 1000, fixture: 'bath' }, ...others]).filter(
        (text) => text === '75',
      )
    expect(bath()).toHaveLength(2) // 1:20
    expect(bath({ type: 'socket', wallId: 'w1', offset: 900 })).toHaveLength(0) // 1:25
  })
})

describe('a room’s elevation sheet', () => {
  it('explains what it shows, and only that', () => {
    const { sheet, drawn, scale } = draw(
      hall([
        { type: 'socket', offset: 1000, source: { kind: 'norm_auto' } },
        { type: 'plumbing', offset: 2500 },
        { type: 'radiator', offset: 3000 },
      ]),
    )
    expect(scale).toBe(20)
    expect([...drawn]).toEqual(['e2', 'e0', 'e1'])
    const words = textsOf(sheet).join(' ')
    expect(words).toContain('Розетка с заземлением')
    expect(words).not.toContain('Выключатель —')
    expect(words).toContain('поставленные по нормам, проверьте')
    expect(words).toContain('Пунктиром — радиатор с типовыми размерами. Уточните')
    expect(words).toContain('Черновик для мастеров')
  })

  it('says what an abbreviation means that a crowded wall has room for', () => {
    const note = 'КОНД — кондиционер.'
    const withWall = (length: number) => {
      const aircon = { id: 'a', type: 'socket', dedicatedLine: 'aircon' } as const
      const elements = [{ ...aircon, wallId: 'w0', offset: length / 2, elevation: 2400 }]
      return textsOf(draw(roomOf([length, 4000, length, 4000], { elements })).sheet)
    }
    expect(withWall(250)).toEqual(expect.arrayContaining(['КОНД', note]))
    expect(withWall(3000)).not.toContain(note)
  })

  it('names in red what is left out because of a mistyped size', () => {
    const { sheet } = draw(
      hall([
        { type: 'socket', offset: 1000, elevation: 9000 },
        { type: 'switch', offset: 900 },
      ]),
    )
    expect(textsOf(sheet).join(' ')).toMatch(/Стена 1: по замеру [^.]+ — розетка\. Проверьте/)
    const notes = sheet.parts.filter((part) => part.includes(INK.note))
    expect(notes.join(' ')).toContain('Стена 1')
  })

  it('tells which walls are on other sheets, and which are on none', () => {
    const elements = [0, 1, 2, 3].map((wall): WallElement => {
      return { id: `${wall}`, type: 'socket', wallId: `w${wall}`, offset: 900 }
    })
    const notesOf = (points: typeof elements, page = 0) =>
      textsOf(draw(roomOf([6500, 5000, 6500, 5000], { elements: points }), page).sheet).join(' ')
    expect(notesOf(elements, 1)).toContain('Стены 1 и 2 — на листе 1 из 2.')
    expect(notesOf(elements.slice(0, 1))).toContain(
      'Стены 3 и 4 — без точек и проёмов, не показаны.',
    )
  })

  it('can be read, whatever stands in the room', () => {
    const faults = Array.from({ length: 60 }, (_, i) => {
      const plan = planRoomElevations(randomRoom(i + 1, 4))
      return plan?.pages.flatMap((_, page) => {
        const { sheet } = roomElevationSheet(plan, page, info)
        const faults = [...legibilityFaults(sheet), ...joinedFigures(sheet)]
        return faults.map((fault) => `room ${i + 1}, page ${page + 1}: ${fault}`)
      })
    })
    expect(faults.flat()).toEqual([])
  })
})

describe('the key plan', () => {
  const box = { x: 323, y: 30, width: 88, maxHeight: 110, onSheet: new Set([0]) }
  const keyOf = (room: Room) => {
    const sheet = new Sheet(420, 297)
    const key = drawElevationKey(sheet, solveRoom(room), [], box)
    return { sheet, ...key }
  }

  it.each([
    [88, 102, 50, 82, 102],
    [88, 101, 75, 60, 73.33],
    [20, 20, 200, 32.5, 37.5],
  ])('for a box of %i × %i takes 1:%i', (width, maxHeight, scale, w, h) => {
    const size = elevationKeySize(solveRoom(roomOf([3000, 4000, 3000, 4000])), width, maxHeight)
    expect(size).toEqual({ scale, w: expect.closeTo(w), h: expect.closeTo(h) })
  })

  it('gives every wall its own number, those of a pier too', () => {
    const pier = roomOf([1900, 1000, 200, 1000, 1900, 3000, 4000, 3000], {
      angles: [90, 270, 270, 90, 90, 90, 90, 90],
    })
    const { sheet } = keyOf(pier)
    const bubbles = sheet.occupied.slice(-8)
    expect(textsOf(sheet)).toEqual(['1', '2', '3', '4', '5', '6', '7', '8'])
    const clashes = bubbles.flatMap((bubble, i) =>
      bubbles.slice(i + 1).filter((other) => boxesOverlap(bubble, other)),
    )
    expect(clashes).toEqual([])
  })

  it('shows the walls of other sheets light', () => {
    const { sheet } = keyOf(roomOf([3000, 4000, 3000, 4000]))
    const numbers = sheet.parts.filter((part) => part.startsWith('<text'))
    expect(numbers.map((part) => /fill="([^"]+)"/.exec(part)?.[1])).toEqual([
      '#1a1a1a',
      '#a8a8a8',
      '#a8a8a8',
      '#a8a8a8',
    ])
  })
})

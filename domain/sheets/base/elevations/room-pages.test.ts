import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../../records/room.ts'
import { hall, roomOf } from '../../../room/test-rooms.ts'
import { elevationSheetTitle, planRoomElevations, wallList } from './room-pages.ts'
import { footprintOf, layoutRows, type Rows, splitPages } from './room-rows.ts'
import { wallsOf } from './test-elevations.ts'

/** A room with a socket in the middle of each wall. */
const withSockets = (lengths: readonly (number | undefined)[], fields: Partial<Room> = {}): Room =>
  roomOf(lengths, {
    elements: lengths.map((length = 2000, i) => ({
      ...{ id: `s${i}`, type: 'socket', wallId: `w${i}` },
      offset: Math.round(length / 2),
    })),
    ...fields,
  })

describe('the pages of a room', () => {
  const pagesOf = (room: Room) =>
    planRoomElevations(room)?.pages.map(({ scale, rows }) => [scale, rows])

  it.each([
    ['without three walls', roomOf([3000, 2000])],
    ['without a measured wall', roomOf([undefined, undefined, undefined, undefined])],
  ])('are missing for one %s', (_, room) => {
    expect(planRoomElevations(room)).toBeNull()
  })

  it.each([
    ['take the largest scale for a closet', withSockets([1000, 700, 1000, 700]), [[20, 4]]],
    ['take the largest scale for a bathroom', withSockets([1700, 1500, 1700, 1500]), [[25, 4]]],
    [
      'become two at a larger scale instead of one at 1:50',
      withSockets([6500, 5000, 6500, 5000]),
      [
        [25, 2],
        [25, 2],
      ],
    ],
    [
      'are as few as can be for a large room',
      withSockets([9000, 8000, 9000, 8000], { ceilingHeight: 4500 }),
      [
        [50, 2],
        [50, 2],
      ],
    ],
    ['are as few for a long hall', withSockets([15000, 1800, 15000, 1800]), [[75, 4]]],
    [
      'hold one wall each at 1:50 when a wall is too long for all scales',
      withSockets([40000, 3000, 40000, 3000]),
      [
        [50, 1],
        [50, 1],
        [50, 1],
        [50, 1],
      ],
    ],
  ])('%s', (_, room, pages) => {
    expect(pagesOf(room)?.map(([scale, rows]) => [scale, (rows as Rows).flat().length])).toEqual(
      pages,
    )
  })

  it('show empty walls where there is room, and name those that found none', () => {
    const sockets = (...walls: number[]) =>
      walls.map(
        (wall): WallElement => ({ id: `${wall}`, type: 'socket', wallId: `w${wall}`, offset: 900 }),
      )
    const small = planRoomElevations(roomOf([1000, 700, 1000, 700], { elements: sockets(2) }))!
    expect(small.pages.map(({ rows }) => rows.flat())).toEqual([[0, 1, 2, 3]])
    expect(small.omitted).toEqual([])

    const large = planRoomElevations(roomOf([5000, 1500, 5000, 1500], { elements: sockets(2) }))!
    expect(large.pages).toEqual([{ scale: 20, rows: [[2]] }])
    expect(large.omitted).toEqual([0, 1, 3])
  })

  it('leave out what was only read from photos, besides electrical points', () => {
    const source = { kind: 'photo_ai' } as const
    const plan = planRoomElevations(
      hall([
        { type: 'plumbing', offset: 500, source },
        { type: 'box', offset: 1000, width: 300, depth: 200, source },
        { type: 'door', offset: 2000, width: 800, height: 2000, source, confirmed: true },
        { type: 'socket', offset: 3200, source },
        { type: 'led', offset: 100, width: 900, source },
      ]),
    )!
    expect(plan.resolved.map(({ element }) => element.type)).toEqual(['door', 'socket', 'led'])
    expect(plan.walls[0]!.elements).toHaveLength(3)
  })
})

describe('rows and pages', () => {
  const walls = wallsOf(
    withSockets([2400, 1900, 700, 1200, 1700, 700, 2400, 1400], {
      walls: [2400, 1900, 700, 1200, 1700, 700, 2400, 1400].map((length, i) => ({
        id: `w${i}`,
        length,
      })),
    }),
  )
  const order = walls.map((_, i) => i)

  /** Every way to cut a list into so many parts, the shortest first parts first. */
  function* cuttings(items: readonly number[], parts: number): Generator<number[][]> {
    if (parts === 1) yield [[...items]]
    else {
      for (let end = 1; end <= items.length - parts + 1; end++) {
        for (const rest of cuttings(items.slice(end), parts - 1))
          yield [items.slice(0, end), ...rest]
      }
    }
  }

  it.each([2, 3, 4])('split into %i pages as evenly as any other way', (count) => {
    let best: (Rows | null)[] | null = null
    let least = Infinity
    for (const runs of cuttings(order, count)) {
      const pages = runs.map((run) => layoutRows(walls, run, 25))
      const widths = runs.map((run) =>
        run.reduce((sum, index) => sum + footprintOf(walls[index]!, 25).width, 0),
      )
      if (pages.includes(null) || Math.max(...widths) >= least) continue
      best = pages
      least = Math.max(...widths)
    }
    expect(splitPages(walls, order, count, 25)).toEqual(best)
  })

  it('can be found for a room of thirty walls', () => {
    const lengths = Array.from({ length: 30 }, (_, i) => 900 + 137 * (i % 11))
    const plan = planRoomElevations(withSockets(lengths, { ceilingHeight: 3000 }))!
    expect(plan.pages.flatMap(({ rows }) => rows.flat())).toEqual(lengths.map((_, i) => i))
  })

  it('are no more than the walls', () => {
    expect(splitPages(walls, [0, 1], 3, 25)).toBeNull()
    expect(layoutRows(walls, [], 25)).toEqual([])
  })
})

describe('wallList', () => {
  it.each([
    [[0], '1'],
    [[1, 0], '1 и 2'],
    [[0, 1, 2, 4], '1–3, 5'],
    [[0, 1, 3, 4], '1, 2, 4, 5'],
  ])('%j reads %s', (indices, text) => {
    expect(wallList(indices)).toBe(text)
  })
})

it('numbers the sheets of a room only where there are several', () => {
  const room = hall()
  expect([elevationSheetTitle(room, 0, 1), elevationSheetTitle(room, 1, 3)]).toEqual([
    'Развёртки стен. Зал',
    'Развёртки стен. Зал (лист 2 из 3)',
  ])
})

import { describe, expect, it } from 'vitest'
import { normPointId } from '../../design/stable-ids.ts'
import type { Room, WallElement } from '../../records/room.ts'
import { PROPOSAL_CATEGORIES } from '../../records/tech-plan-exchange.ts'
import { analyzeRoom } from '../../room/analysis.ts'
import { hall } from '../../room/test-rooms.ts'
import { nicheObstacles } from './obstacles.ts'
import { RoomPlacer } from './placer.ts'
import { type PointSpec, plainSocket } from './points.ts'
import { fillPerimeter, fillSpan, postGangs } from './socket-rows.ts'
import { freeSpan, middle, opposite, quietWalls } from './wall-choice.ts'

type Thing = Parameters<typeof hall>[0] extends readonly (infer Item)[] | undefined ? Item : never

const placerOf = (things: readonly Thing[] = [], fields: Partial<Room> = {}): RoomPlacer =>
  new RoomPlacer('r', analyzeRoom(hall(things, fields)), new Set(PROPOSAL_CATEGORIES))

const SOCKET = plainSocket(1)
const SWITCH: PointSpec = { category: 'switch', type: 'switch' }
const LIGHT: PointSpec = { category: 'light', type: 'light' }
const LINE: PointSpec = { category: 'line', type: 'socket', dedicatedLine: 'washer' }
const SENSOR: PointSpec = { category: 'lowvoltage', type: 'lowvoltage', lowVoltage: 'leak_sensor' }
const WASHER: PointSpec = { category: 'plumbing', type: 'plumbing', fixture: 'washer' }

const door: Thing = { type: 'door', offset: 1000, width: 800, height: 2000 }
const window: Thing = { type: 'window', offset: 1000, width: 1500, height: 1400, elevation: 900 }
const fixture = (kind: WallElement['fixture'], offset: number, wallId = 'w0'): Thing => ({
  type: 'plumbing',
  fixture: kind,
  offset,
  wallId,
})

describe('a place on a wall', () => {
  it.each([
    // The last `u` (or `z`) that is refused, and the first that is free.
    ['a corner', [], SOCKET, 'u', 189, 190],
    ['the wall’s top', [], LIGHT, 'z', 2611, 2610],
    ['a door', [door], SOCKET, 'u', 2139, 2140],
    ['a door', [door], SWITCH, 'u', 1939, 1940],
    ['a door’s top', [door], SOCKET, 'z', 2089, 2090],
    ['a window, below it too', [window], SOCKET, 'u', 2639, 2640],
    ['a window’s top', [window], SWITCH, 'z', 2439, 2440],
    ['a radiator', [{ type: 'radiator', offset: 1000, width: 800 }], SOCKET, 'u', 1989, 1990],
    ['a riser', [{ type: 'riser', offset: 1500, depth: 100 }], LIGHT, 'u', 1789, 1790],
    ['a box', [{ type: 'box', offset: 1500, width: 400 }], SWITCH, 'u', 1989, 1990],
    ['a double socket', [{ type: 'socket', offset: 1500, gang: 2 }], SOCKET, 'u', 1655, 1656],
    ['a gas pipe', [{ type: 'riser', medium: 'gas', offset: 1500 }], SOCKET, 'u', 2071, 2072],
    ['a kitchen sink, at all heights', [fixture('kitchen_sink', 1500)], SOCKET, 'u', 1839, 1840],
    ['a washer, when it is a machine too', [fixture('washer', 1500)], WASHER, 'u', 2099, 2100],
    ['a bath', [fixture('bath', 1500)], SOCKET, 'u', 2949, 2950],
  ] as const)('keeps off %s (%#)', (_, things, spec, axis, refused, free) => {
    const placer = placerOf(things)
    const at = (value: number) =>
      placer.isFree(spec, { wallId: 'w0', u: 1500, z: 300, [axis]: value })
    expect([at(refused), at(free)]).toEqual([false, true])
  })

  it.each([
    ['a switch over a kitchen sink', [fixture('kitchen_sink', 1500)], SWITCH, 1000],
    ['a leak sensor under a washbasin', [fixture('sink', 1500)], SENSOR, 40],
    ['a socket over a washbasin', [fixture('sink', 1500)], SOCKET, 1000],
    ['a light high over a bath', [fixture('bath', 1500)], LIGHT, 2300],
  ] as const)('lets %s stand', (_, things, spec, z) => {
    const spot = { wallId: 'w0', u: 1500, z }
    expect(placerOf(things).isFree(spec, spot)).toBe(true)
  })

  it('is refused beside the water on the next wall too', () => {
    const placer = placerOf([fixture('bath', 2150, 'w3')])
    const isFree = (u: number) => placer.isFree(LINE, { wallId: 'w0', u, z: 1000 })
    expect([isFree(1349), isFree(1350)]).toEqual([false, true])
  })

  it('is refused in the niche of the water cabinet and in the corner that it reaches', () => {
    const placer = placerOf([fixture('toilet', 400)])
    const niche = { roomId: 'r', wallId: 'w0', axis: 400, u0: 0, u1: 800, bottomMm: 1200 }
    for (const obstacle of nicheObstacles({ ...niche, depthMm: 250 }, placer.walls)) {
      placer.addObstacle(obstacle)
    }
    const isFree = (wallId: string, u: number) => placer.isFree(SWITCH, { wallId, u, z: 900 })
    expect([isFree('w0', 889), isFree('w0', 890)]).toEqual([false, true])
    expect([isFree('w3', 2611), isFree('w3', 2610)]).toEqual([false, true])
  })

  it('ignores what only a photo shows', () => {
    const source = { kind: 'photo_ai' } as const
    const spot = { wallId: 'w0', u: 1400, z: 300 }
    expect(placerOf([{ ...door, source }]).isFree(SOCKET, spot)).toBe(true)
    expect(placerOf([{ ...door, source, confirmed: true }]).isFree(SOCKET, spot)).toBe(false)
  })
})

describe('a search along a wall', () => {
  it.each([
    ['tries the later side first', {}, 1650],
    ['goes one way when told to', { dir: -1 }, 1350],
    ['ends where it is told to', { maxShift: 100 }, null],
  ] as const)('%s', (_, search, u) => {
    const placer = placerOf([{ type: 'socket', offset: 1500 }])
    expect(placer.find(SOCKET, { wallId: 'w0', u: 1500, z: 300, ...search })).toBe(u)
  })
})

describe('a proposal', () => {
  it('gets an id from its place before that is rounded, and a new one when it is taken', () => {
    const text = 'r|socket||w0|1500.5|300'
    const moved: Thing = { id: normPointId(text), type: 'socket', offset: 3000 }
    const placer = placerOf([moved])
    placer.add(SOCKET, { wallId: 'w0', u: 1500.5, z: 300 }, 'why')
    expect(placer.proposals).toEqual([
      {
        id: normPointId(`${text}|2`),
        category: 'socket',
        element: {
          id: normPointId(`${text}|2`),
          type: 'socket',
          wallId: 'w0',
          offset: 1501,
          elevation: 300,
          confirmed: false,
          source: { kind: 'norm_auto' },
        },
        reason: 'why',
      },
    ])
    expect(placer.isFree(SOCKET, { wallId: 'w0', u: 1550, z: 300 })).toBe(false)
  })

  it('brings its outlets and its water when it is plumbing', () => {
    const placer = placerOf()
    placer.add(WASHER, { wallId: 'w0', u: 1500, z: 700 }, 'why')
    expect(placer.fixtures).toEqual([{ fixture: 'washer', wallId: 'w0', u: 1500 }])
    expect(placer.isFree(SOCKET, { wallId: 'w0', u: 1500, z: 300 })).toBe(false)
  })
})

describe('the walls of a room', () => {
  const things: Thing[] = [door, { ...window, wallId: 'w1', offset: 800 }]

  it('are quiet without doors and windows, the longest first', () => {
    const names = (...all: Thing[]) => quietWalls(placerOf(all)).map(({ id }) => id)
    expect(names(...things)).toEqual(['w2', 'w3'])
    const doors = ['w0', 'w1', 'w2', 'w3'].map((wallId): Thing => ({ ...door, wallId }))
    expect(names(...doors)).toEqual(['w0', 'w2', 'w1', 'w3'])
  })

  it('have a longest free stretch, and a wall opposite', () => {
    const placer = placerOf(things)
    const [first, second] = placer.walls
    expect(freeSpan(placer, first!, 300)).toEqual([1800, 4000])
    expect(freeSpan(placer, second!, 300)).toEqual([0, 3000])
    expect(freeSpan(placer, second!, 900)).toEqual([0, 800])
    expect(middle(placer, first!, 300)).toBe(2900)
    expect(opposite(placer, first!)?.id).toBe('w2')
  })
})

describe('rows of sockets', () => {
  const offsets = (placer: RoomPlacer) =>
    placer.proposals.map(({ element }) => `${element.wallId} ${element.offset}`)

  it('start near the target and then keep apart, as long as there is room', () => {
    const placer = placerOf()
    const span = { wall: placer.walls[0]!, from: 600, to: 1600, z: 1100, target: 1000 }
    expect(fillSpan(placer, [2, 2, 1, 1], span, 'why')).toBe(5)
    expect(offsets(placer)).toEqual(['w0 1000', 'w0 1600', 'w0 600'])
  })

  it('go around the room, away from doors and then from each other', () => {
    const placer = placerOf([door])
    expect(fillPerimeter(placer, [2, 1, 1], 300, 'why')).toBe(4)
    expect(offsets(placer)).toEqual(['w2 1400', 'w0 650', 'w1 500'])
    const bare = placerOf()
    fillPerimeter(bare, [1], 300, 'why')
    expect(offsets(bare)).toEqual(['w0 250'])
  })

  it('end with a warning when the walls are full', () => {
    const placer = placerOf([], {
      walls: [400, 600, 400, 600].map((length, i) => ({ id: `w${i}`, length })),
    })
    expect(fillPerimeter(placer, [1, 1, 1, 1, 1, 1], 300, 'why')).toBeLessThan(6)
    expect(placer.warnings).toEqual([
      'Розеток по периметру поставили меньше нормы — свободного места нет',
    ])
  })

  it.each([
    [5, 1, 0, [2, 2, 1]],
    [5, 0, 0, [1, 1, 1, 1, 1]],
    [4, 2, 3, [2, 1, 1]],
    [0, 2, 3, []],
  ])('hold %s sockets of a class of rank %s in at least %s posts', (total, rank, posts, gangs) => {
    expect(postGangs(total, rank, posts)).toEqual(gangs)
  })
})

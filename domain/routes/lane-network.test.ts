/*
 * Checks cable paths through small flats whose distances can be worked out by hand. Rooms with
 * known sides are laid out, turned into a network by orthoNetwork and searched by orthoPaths or
 * PathsFrom, and the corners or lengths found are compared in millimetres. The fixtures are
 * shared, so tests spread them into new objects instead of changing them. The last group feeds
 * hand-made paths straight to simplifyShared.
 */
import { describe, expect, it } from 'vitest'
import type { Room, RoomKind } from '../records/room.ts'
import { type ApartmentLayout, apartmentLayout } from '../room/layout.ts'
import { roomOf } from '../room/test-rooms.ts'
import { orthoNetwork } from './lane-network.ts'
import {
  LIGHT_PROFILE,
  orthoPaths,
  orthoRoomEntry,
  PathsFrom,
  simplifyShared,
  TRUNK_PROFILE,
} from './lane-paths.ts'
import type { RoutePoint } from './plan-route.ts'

/** A room of 4 by 3 metres with its first corner at x. */
function roomAt(id: string, x: number, fields: Partial<Room> = {}): Room {
  // The fields come last so that a test can replace a default. A bedroom is no transit room, so
  // trunks have to keep to its walls.
  return roomOf([4000, 3000, 4000, 3000], {
    id,
    kind: 'bedroom',
    placement: { x, y: 0, rotationDeg: 0 },
    ...fields,
  })
}

/**
 * Wall w2 runs back against w0, so both offsets fall at x = 2000: a at 2000,0 and b at 2000,3000.
 * The ways round by left and right are therefore equally long.
 */
const facing: RoutePoint[] = [
  { id: 'a', roomId: 'r', wallId: 'w0', offset: 2000 },
  { id: 'b', roomId: 'r', wallId: 'w2', offset: 2000 },
]

/**
 * Gives an empty string when b cannot be reached, because an empty path stands in for the missing
 * one.
 */
function corners(layout: ApartmentLayout, points: RoutePoint[], profile = TRUNK_PROFILE): string {
  const path = orthoPaths(orthoNetwork(layout, points), 'a', profile, ['b']).get('b')
  return simplifyShared([path?.path ?? []])[0]!
    .map(({ x, y }) => `${Math.round(x)},${Math.round(y)}`)
    .join(' ')
}

describe('orthoPaths', () => {
  const layout = apartmentLayout([roomAt('r', 0)])

  it('leads trunks round the walls and lights straight across', () => {
    const round = corners(layout, facing)
    // Either side may win the tie, but the backreference demands that the path stays on the side
    // it chose.
    expect(round).toMatch(/^2000,0 2000,200 (200|3800),200 \1,2800 2000,2800 2000,3000$/)
    expect(corners(layout, facing, LIGHT_PROFILE)).toBe('2000,0 2000,3000')
  })

  it('crosses a room only where nothing else leads', () => {
    const lamp: RoutePoint = { ...facing[0]!, id: 'b', offset: 1000, distance: 1500, ceiling: true }
    // A ceiling point has no wall lane of its own, so the last leg must cross the floor. That
    // takes 800 mm from the lane at x = 200 but 1300 mm from the one at y = 200, and at 1e9 per
    // millimetre the shorter crossing outweighs the longer way round.
    expect(corners(layout, [facing[0]!, lamp])).toBe('2000,0 2000,200 200,200 200,1500 1000,1500')
  })

  it('knows the source itself, and no unknown points', () => {
    // No wall matches x, so it gets no node and is absent both as a target and as a source.
    const network = orthoNetwork(layout, [...facing, { ...facing[0]!, id: 'x', wallId: 'none' }])
    const paths = orthoPaths(network, 'a', TRUNK_PROFILE, ['a', 'x'])
    expect([...paths]).toMatchObject([['a', { planLength: 0, entryLength: 0, roomIds: ['r'] }]])
    expect(orthoPaths(network, 'x', TRUNK_PROFILE)).toEqual(new Map())
    expect([...orthoPaths(network, 'a', TRUNK_PROFILE).keys()]).toEqual(['a', 'b'])
  })

  it('takes the same one of two equal ways wherever the flat lies', () => {
    // Each shift leaves different rounding errors in the coordinates, which must not tip the
    // choice between the two equal ways.
    const sides = Array.from({ length: 40 }, (_, i) => {
      const x = 1234.1 * i
      const moved = apartmentLayout([roomAt('r', x)])
      const path = orthoPaths(orthoNetwork(moved, facing), 'a', TRUNK_PROFILE, ['b']).get('b')!
      return [Math.round(path.path[2]!.x - x), path.planLength]
    })
    expect(new Set(sides.map(String)).size).toBe(1)
  })

  it('measures paths without tracing them', () => {
    const from = new PathsFrom(orthoNetwork(layout, facing), 'a', TRUNK_PROFILE)
    expect(from.lengthTo('b')).toBe(from.to('b')!.planLength)
    expect([from.lengthTo('a'), from.lengthTo('x'), from.to('x')]).toEqual([0, Infinity, null])
  })

  it('finds no way to a point in a niche too narrow for a lane', () => {
    const narrow = roomOf([4000, 60, 4000, 60], {
      id: 'r',
      placement: { x: 0, y: 0, rotationDeg: 0 },
    })
    // Lane steps of 200 and 100 mm overshoot the 60 mm depth, and the last, 50 mm, ends 10 mm from
    // the opposite wall.
    expect(corners(apartmentLayout([narrow]), facing)).toBe('')
  })

  const alongHall = (kind: RoomKind): string => {
    const hall = roomOf([8000, 1500, 8000, 1500], {
      id: 'r',
      kind,
      placement: { x: 0, y: 0, rotationDeg: 0 },
    })
    const ends: RoutePoint[] = [
      { id: 'a', roomId: 'r', wallId: 'w3', offset: 750 },
      { id: 'b', roomId: 'r', wallId: 'w1', offset: 750 },
    ]
    return corners(apartmentLayout([hall]), ends)
  }

  it('runs down the middle of a corridor', () => {
    expect(alongHall('corridor')).toBe('0,750 8000,750')
    // The same line through a bedroom counts as crossing its floor, so the trunk goes round.
    expect(alongHall('bedroom')).not.toBe('0,750 8000,750')
  })

  it('keeps to the centre lines of an L-shaped corridor', () => {
    const corridor = roomOf([6000, 1200, 4800, 3800, 1200, 5000], {
      id: 'r',
      kind: 'corridor',
      angles: [90, 90, 270, 90, 90, 90],
      placement: { x: 0, y: 0, rotationDeg: 0 },
    })
    const ends: RoutePoint[] = [
      { id: 'a', roomId: 'r', wallId: 'w1', offset: 600 },
      { id: 'b', roomId: 'r', wallId: 'w4', offset: 600 },
    ]
    // The path is 9800 mm long against 6966 mm as the crow flies. The excess of 2834 mm is less
    // than the stretch on the centre lines, so PathsFrom keeps it.
    expect(corners(apartmentLayout([corridor]), ends)).toBe('6000,600 600,600 600,5000')
  })
})

describe('a flat of several rooms', () => {
  const door = { id: 'd', type: 'door', wallId: 'w1', offset: 1000, width: 900 } as const
  const layout = apartmentLayout([roomAt('r', 0, { elements: [door] }), roomAt('next', 4000)])

  it('goes through doors, also where the rooms share one wall line', () => {
    const points: RoutePoint[] = [facing[0]!, { ...facing[1]!, roomId: 'next' }]
    const network = orthoNetwork(layout, points)
    const path = orthoPaths(network, 'a', TRUNK_PROFILE, ['b']).get('b')!
    expect(path.roomIds).toEqual(['r', 'next'])
    // The door's middle lies at 1000 + 900 / 2 = 1450, hence 1250 up from the lane at 200 and 1350
    // on to the lane at 2800.
    expect(path.planLength).toBeCloseTo(200 + 1800 + 1250 + 200 + 200 + 1350 + 1800 + 200, 0)
    expect(path.entryLength).toBeCloseTo(200 + 1800 + 1250 + 200, 0)
    expect(orthoRoomEntry(network, 'a', TRUNK_PROFILE)).toEqual(
      new Map([
        ['r', 0],
        ['next', path.entryLength],
      ]),
    )
    // Nodes are registered room by room, and within a room its own points come before its door
    // sides.
    expect([...network.pointNode.keys()]).toEqual(['a', 'door:0:0', 'b', 'door:0:1'])
  })
})

describe('slanted rooms', () => {
  it('keeps the search small however many directions there are', () => {
    const slanted = roomOf([5000, 4000, 5200, 4005], {
      id: 'r',
      angles: [91, 90, 88, 91],
      placement: { x: 0, y: 0, rotationDeg: 0 },
    })
    const points = Array.from(
      { length: 40 },
      (_, i): RoutePoint => ({
        id: `p${i}`,
        roomId: 'r',
        wallId: `w${i % 4}`,
        offset: 300 + 83 * i,
      }),
    )
    const network = orthoNetwork(apartmentLayout([slanted]), points)
    const edges = network.edges.reduce((sum, list) => sum + list.length, 0)
    expect(network.dirs.length).toBeGreaterThan(500)
    // Arrivals exist per edge end, not for each pair of node and direction, which would multiply
    // the nodes by over 500.
    expect(network.table.node.length).toBeLessThanOrEqual(edges)
    expect(orthoPaths(network, 'p0', TRUNK_PROFILE).size).toBe(40)
  })
})

describe('simplifyShared', () => {
  const path = (...xs: [number, number][]) => xs.map(([x, y]) => ({ x, y }))

  it('keeps the point where paths part in both of them', () => {
    const straight = path([0, 0], [100, 0], [200, 0], [300, 0])
    const turning = path([0, 0], [100, 0], [200, 0], [200, 50])
    expect(simplifyShared([straight, turning, []])).toEqual([
      path([0, 0], [200, 0], [300, 0]),
      path([0, 0], [200, 0], [200, 50]),
      [],
    ])
    // A point to keep survives even on a straight run, while 200,0 goes because no path turns
    // there now.
    expect(simplifyShared([straight], path([100, 0]))).toEqual([path([0, 0], [100, 0], [300, 0])])
  })
})

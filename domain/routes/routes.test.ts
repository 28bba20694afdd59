/*
 * Checks plan paths, entry lengths and vertical runs that routeFrom gives for small flats, and the
 * targets that wallTargets and ceilingTargets draw from rooms. The routing cases start from one
 * shared source and target and override only the fields they are about. The route helper sends a
 * single target through routeFrom and rounds its path, so that expected corners can be whole
 * millimetres. What must hold whichever way a run goes is repeated without options, with
 * PIPE_ROUTE and with CABLE_ROUTE.
 */
import { describe, expect, it } from 'vitest'
import type { Room } from '../records/room.ts'
import { apartmentLayout } from '../room/layout.ts'
import { sampleKitchen } from '../room/samples.ts'
import { hall, roomOf } from '../room/test-rooms.ts'
import type { RoutePoint } from './plan-route.ts'
import {
  CABLE_ROUTE,
  ceilingTargets,
  PIPE_ROUTE,
  type RouteOptions,
  routeFrom,
  wallTargets,
} from './routes.ts'

const placement = { x: 0, y: 0, rotationDeg: 0 }
const room: Room = {
  ...hall([{ type: 'door', wallId: 'w1', offset: 1000, width: 900 }]),
  placement,
}
/**
 * Stands against the wall at x = 4000 that holds the door, so the door leads from the first room
 * into this one.
 */
const next: Room = { ...hall(), id: 'next', placement: { ...placement, x: 4000 } }
/**
 * Touches neither of the other rooms, so no door leads here and a run to it has to come back as
 * null.
 */
const far: Room = { ...hall(), id: 'far', placement: { ...placement, x: 20_000 } }
const layout = apartmentLayout([room, next, far])

const source: RoutePoint = { id: 's', roomId: 'room', wallId: 'w0', offset: 1000 }
const target: RoutePoint = { id: 't', roomId: 'room', wallId: 'w0', offset: 3000, elevation: 300 }

/**
 * Gives undefined when the source itself is not found and null when only the target cannot be
 * reached.
 */
function route(to: RoutePoint, options?: RouteOptions, flat = layout) {
  const point = routeFrom(flat, source, [to], options)?.points[0]
  return point && { ...point, path: point.path.map(({ x, y }) => [Math.round(x), Math.round(y)]) }
}

describe('routeFrom', () => {
  it('goes straight to what it sees', () => {
    expect(route({ ...target, wallId: 'w2', offset: 1000 })).toMatchObject({
      path: [
        [1000, 0],
        [3000, 3000],
      ],
      entryLength: 0,
      roomIds: ['room'],
    })
  })

  it('bends round the inner corner of an L-shaped room', () => {
    const corner = roomOf([4000, 2000, 1500, 1000, 2500, 3000], {
      angles: [90, 90, 270, 90, 90, 90],
      placement,
    })
    // Out of sight of the source: the straight line from (4000, 1800) to (2400, 3000) would cut
    // through the notch, so the path has to touch its corner at (2500, 2000).
    const behind = { ...target, wallId: 'w4', offset: 100 }
    const from = { ...source, wallId: 'w1', offset: 1800 }
    const result = routeFrom(apartmentLayout([corner]), from, [behind])
    expect(result?.points[0]?.path.map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([
      [4000, 1800],
      [2500, 2000],
      [2400, 3000],
    ])
  })

  it('follows the walls the shorter way, forward when both are equal', () => {
    // From 1000 along w0 the target lies 3000 + 3000 + 1000 = 7000 ahead. That is half of the
    // 14000 round the room, so both ways tie and the forward one is expected.
    expect(route({ ...target, wallId: 'w2', offset: 1000 }, { way: 'walls' })).toMatchObject({
      planLength: 7000,
      path: [
        [1000, 0],
        [4000, 0],
        [4000, 3000],
        [3000, 3000],
      ],
    })
    // Ahead this would be 12000, backwards only 1000 + 1000 = 2000, so the path turns back through
    // the first corner.
    expect(route({ ...target, wallId: 'w3', offset: 2000 }, { way: 'walls' })?.path).toEqual([
      [1000, 0],
      [0, 0],
      [0, 1000],
    ])
  })

  it.each([undefined, PIPE_ROUTE, CABLE_ROUTE])('passes a door (%o)', (options) => {
    const result = route({ ...target, roomId: 'next' }, options)!
    expect(result.roomIds).toEqual(['room', 'next'])
    // The middle of the door: 1000 + 900 / 2 = 1450 along the wall.
    expect(result.path).toContainEqual([4000, 1450])
    expect(result.entryLength).toBeGreaterThan(3000)
    expect(result.planLength).toBeGreaterThan(result.entryLength)
  })

  it('adds the rises and drops at both ends', () => {
    const cable = routeFrom(layout, source, [target, { ...target, ceiling: true }], CABLE_ROUTE)!
    // The source has no elevation, so the panel's default counts: 2700 - 1700 = 1000.
    expect(cable.sourceVertical).toBe(1000)
    // The socket adds its own drop, 2700 - 300 = 2400, to the source's 1000. The ceiling point is
    // already at the level of the run and adds nothing.
    expect(cable.points.map((point) => point?.verticalLength)).toEqual([3400, 1000])

    const pipe = routeFrom(layout, source, [{ ...target, elevation: 800 }], PIPE_ROUTE)!
    // Pipes run at floor level, so both ends count from there: 300 for the inlet and 800 for the
    // target.
    expect(pipe.points[0]).toMatchObject({ planLength: 2000, verticalLength: 1100, length: 3100 })
  })

  it.each([undefined, PIPE_ROUTE, CABLE_ROUTE])(
    'answers null where nothing leads (%o)',
    (options) => {
      const result = routeFrom(
        layout,
        source,
        [{ ...target, id: 'far', roomId: 'far' }, target],
        options,
      )!
      // The unreachable target keeps its place as null, so results still match the targets by
      // index.
      expect(result.points.map((point) => point?.id)).toEqual([undefined, 't'])
      expect([...result.roomEntry.keys()].sort()).toEqual(['next', 'room'])
      // An unknown source wall voids the whole result, not just single points.
      expect(routeFrom(layout, { ...source, wallId: 'x' }, [target], options)).toBeNull()
    },
  )
})

describe('targets', () => {
  it('stand in the middle of their elements', () => {
    const solved = hall([
      { type: 'socket', offset: 500 },
      { type: 'plumbing', offset: 900, fixture: 'toilet' },
      { type: 'door' },
    ])
    const points = wallTargets(
      [solved, sampleKitchen],
      ({ type }) => type !== 'door' && type !== 'window',
    )
    // Offsets and elevations are those of the middles, and the door is filtered out.
    expect(points.slice(0, 3)).toEqual([
      { id: 'e0', roomId: 'room', wallId: 'w0', offset: 500, elevation: 300 },
      { id: 'e1', roomId: 'room', wallId: 'w0', offset: 900, elevation: 203 },
      { id: 'k-radiator', roomId: 'kitchen', wallId: 'k1', offset: 1600, elevation: 370 },
    ])
  })

  it('hang from the ceiling where their wall exists', () => {
    const light = { id: 'l', kind: 'spot', wallId: 'w0', offset: 100, distance: 200 } as const
    // The second light names a wall the room does not have and must be dropped.
    const lit = hall([], { ceiling: [light, { ...light, id: 'lost', wallId: 'x' }] })
    expect(ceilingTargets([lit])).toEqual([
      {
        id: 'l',
        roomId: 'room',
        wallId: 'w0',
        offset: 100,
        distance: 200,
        elevation: 2700,
        ceiling: true,
      },
    ])
  })
})

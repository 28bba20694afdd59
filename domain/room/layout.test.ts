import { describe, expect, it } from 'vitest'
import type { Placement, Room } from '../records/room.ts'
import { apartmentLayout } from './layout.ts'
import { bbox, insetPolygon, labelPoint } from './outlines.ts'
import { normalizeDeg, placePoint, placeRoom, rotateVector, unplacePoint } from './placement.ts'
import { solveRoom } from './solver.ts'
import { roomOf } from './test-rooms.ts'
import { findWallSnap } from './wall-snap.ts'

const at = (x: number, y = 0, rotationDeg = 0): Placement => ({ x, y, rotationDeg })

/** A square of 3 metres with a door in the middle of one wall. */
function square(id: string, placement: Placement | undefined, doorWall = 'w1'): Room {
  const door = {
    id: `${id}-door`,
    type: 'door',
    wallId: doorWall,
    offset: 1100,
    width: 800,
  } as const
  return roomOf([3000, 3000, 3000, 3000], { id, placement, elements: [door] })
}

describe('placement', () => {
  it('turns by quarters exactly', () => {
    expect([90, 180, -90, -180].map((angle) => rotateVector({ x: 1, y: 0 }, angle))).toEqual([
      { x: 0, y: 1 },
      { x: -1, y: 0 },
      { x: 0, y: -1 },
      { x: -1, y: 0 },
    ])
  })

  it('keeps directions in one turn', () => {
    expect([-90, 720, 359.9999999995, -360].map(normalizeDeg)).toEqual([270, 0, 0, 0])
  })

  it('places a point and finds it again', () => {
    const placement = at(500, -200, 33)
    const back = unplacePoint(placePoint({ x: 120, y: 70 }, placement), placement)
    expect(back.x).toBeCloseTo(120, 9)
    expect(back.y).toBeCloseTo(70, 9)
  })
})

describe('apartmentLayout', () => {
  it('sorts rooms by whether they have a place and an outline', () => {
    const layout = apartmentLayout(
      [
        square('a', at(0)),
        square('b', undefined),
        square('c', at(9000)),
        roomOf([1000], { id: 'd', placement: at(0) }),
      ],
      { placements: new Map([['c', null]]) },
    )
    expect(layout.placed.map(({ roomId }) => roomId)).toEqual(['a'])
    expect(layout.unplaced).toEqual(['b', 'c'])
    expect(layout.unbuildable).toEqual(['d'])
  })

  it.each([
    ['sharing a wall', 3000, []],
    ['20 mm into each other', 2980, []],
    ['21 mm into each other', 2979, [['a', 'b']]],
  ])('rooms %s', (_, x, overlaps) => {
    expect(apartmentLayout([square('a', at(0)), square('b', at(x, 1000))]).overlaps).toEqual(
      overlaps,
    )
  })

  it('finds rooms that cross without a corner in each other', () => {
    const long = (id: string, x: number, y: number, lengths: number[]) =>
      roomOf(lengths, { id, placement: at(x, y) })
    const rooms = [
      long('a', 0, 1000, [3000, 1000, 3000, 1000]),
      long('b', 1000, 0, [1000, 3000, 1000, 3000]),
    ]
    expect(apartmentLayout(rooms).overlaps).toEqual([['a', 'b']])
  })

  it.each([
    ['the thickest wall', 3450, 1],
    ['too thick a wall', 3451, 0],
    ['50 mm inside the room', 2950, 1],
    ['51 mm inside the room', 2949, 0],
  ])('a door joins rooms through %s: %d', (_, x, count) => {
    const other = { ...square('b', at(x)), elements: [] }
    expect(apartmentLayout([square('a', at(0)), other]).doors).toHaveLength(count)
  })

  it('joins rooms whichever way the door looks', () => {
    const behind = { ...square('b', at(0, -2950)), elements: [] }
    expect(apartmentLayout([square('a', at(0), 'w0'), behind]).doors).toHaveLength(1)
  })

  it('makes one link of a doorway measured from both rooms', () => {
    const { doors } = apartmentLayout([square('a', at(0)), square('b', at(3100), 'w3')])
    expect(doors).toMatchObject([
      {
        roomIds: ['a', 'b'],
        wallIds: ['w1', 'w3'],
        elementIds: ['a-door', 'b-door'],
        width: 800,
      },
    ])
    expect(doors[0]!.offsets.map(Math.round)).toEqual([1500, 1500])
  })
})

describe('labelPoint', () => {
  it('takes the centroid, or a deep point where that lies outside', () => {
    const corners = (...xy: [number, number][]) => xy.map(([x, y]) => ({ x, y }))
    expect(labelPoint(corners([0, 0], [4, 0], [4, 3], [0, 3]))).toEqual({ x: 2, y: 1.5 })

    const ell = corners([0, 0], [1600, 0], [1600, 200], [200, 200], [200, 1600], [0, 1600])
    const point = labelPoint(ell)
    expect([point.x, point.y]).toEqual([100, 100])
  })
})

describe('insetPolygon', () => {
  it('moves the edges either way', () => {
    const { corners } = solveRoom(square('room', undefined))
    const boxOf = (distanceMm: number) =>
      Object.values(bbox(insetPolygon(corners, distanceMm))).map(Math.round)
    expect([boxOf(100), boxOf(-100)]).toEqual([
      [100, 100, 2900, 2900],
      [-100, -100, 3100, 3100],
    ])
  })

  it.each([
    [[4000, 3000, 4000, undefined, undefined]],
    [[3400, 2900, 800, undefined, undefined, undefined]],
  ])('stays near walls that fold back: %j', (lengths) => {
    const { corners } = solveRoom(roomOf(lengths))
    const { minX, minY, maxX, maxY } = bbox(insetPolygon(corners, -150))
    expect(Math.max(maxX - minX, maxY - minY)).toBeLessThan(10_000)
  })
})

describe('findWallSnap', () => {
  const other = placeRoom(square('other', undefined), at(0))!
  const snap = (placement: Placement) =>
    findWallSnap(placeRoom(square('moving', undefined), placement)!, [other])

  it('pulls a room to its neighbour and turns it straight', () => {
    const found = snap(at(3120, 80, 2))
    expect(found).toMatchObject({ wallId: 'w3', otherRoomId: 'other', otherWallId: 'w1' })
    expect(found!.placement.x).toBeCloseTo(3000, 6)
    expect(found!.placement.y).toBeCloseTo(0, 6)
    expect(found!.placement.rotationDeg).toBeCloseTo(0, 6)
  })

  it('leaves a room that fits already, and one that is far off or askew', () => {
    const found = snap(at(3000))
    expect(found!.overlap).toBeCloseTo(3000, 6)
    for (const shift of [found!.across, found!.along, found!.turn]) expect(shift).toBeCloseTo(0, 6)

    expect(snap(at(3300))).toBeNull()
    expect(snap(at(3050, 0, 10))).toBeNull()
  })
})

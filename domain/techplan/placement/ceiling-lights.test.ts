import { describe, expect, it } from 'vitest'
import type { CeilingLight, Room, RoomKind } from '../../records/room.ts'
import { ceilingLightPoint } from '../../room/ceiling.ts'
import { distance, type Vec2 } from '../../room/geometry.ts'
import { solveRoom } from '../../room/solver.ts'
import { roomOf } from '../../room/test-rooms.ts'
import { autoPlaceCeiling, type CeilingPlacementInput } from './ceiling-lights.ts'
import { lightsByLux } from './lux.ts'

function place(room: Room, kind: RoomKind, fields: Partial<CeilingPlacementInput> = {}) {
  const solved = solveRoom(room)
  const input = { roomId: 'r', room, solved, kind, segment: 'standard', ...fields } as const
  const { proposals, warnings } = autoPlaceCeiling(input)
  const points = proposals.map(({ light }) => ceilingLightPoint(solved, light)!)
  return { proposals, points, warnings, lights: proposals.map(({ light }) => light) }
}

/** "chandelier, 8 spot" */
function summary(lights: readonly CeilingLight[]): string {
  const kinds = [...new Set(lights.map(({ kind }) => kind))]
  return kinds
    .map((kind) => {
      const count = lights.filter((light) => light.kind === kind).length
      return count === 1 ? kind : `${count} ${kind}`
    })
    .join(', ')
}

function hanging(kind: CeilingLight['kind'], at: Vec2 = { x: 2000, y: 1500 }): CeilingLight {
  return { id: 'own', kind, wallId: 'w0', offset: at.x, distance: at.y }
}

const small = roomOf([4000, 3000, 4000, 3000])
const large = roomOf([5000, 4000, 5000, 4000])
const counter = { wallId: 'w0', u0: 600, u1: 4000 }

describe('autoPlaceCeiling', () => {
  it.each([
    ['a bedroom', 'bedroom', small, {}, 'chandelier'],
    // (150 × 20 / 0.4 − 3000) / 600 = 7.5 spots beside the chandelier.
    ['a comfortable living room', 'living', large, { segment: 'comfort' }, 'chandelier, 8 spot'],
    ['a plain kitchen', 'kitchen', small, { segment: 'economy', counter }, 'panel'],
    ['a kitchen with a worktop', 'kitchen', small, { counter }, 'panel, 5 spot'],
    ['a comfortable kitchen', 'kitchen', small, { segment: 'comfort', counter }, '8 spot'],
    ['a bathroom', 'bathroom', roomOf([2000, 1700, 2000, 1700]), {}, '2 spot'],
    ['a toilet', 'toilet', roomOf([1200, 900, 1200, 900]), {}, 'spot'],
    ['a balcony', 'balcony', roomOf([3000, 1200, 3000, 1200]), {}, 'panel'],
    ['a corridor', 'corridor', roomOf([6000, 1200, 6000, 1200]), {}, '4 spot'],
  ] as const)('lights %s', (_, kind, room, fields, lights) => {
    expect(summary(place(room, kind, fields).lights)).toBe(lights)
  })

  it.each([
    ['a pendant instead of the chandelier', 'pendant', 'living', '8 spot'],
    ['spots instead of more spots', 'spot', 'living', 'chandelier'],
    ['a track instead of spots', 'track', 'corridor', ''],
  ] as const)('takes %s that hangs there', (_, own, kind, lights) => {
    const ceiling = [hanging(own, own === 'pendant' ? { x: 2500, y: 2000 } : { x: 400, y: 400 })]
    const room = { ...large, ceiling }
    expect(summary(place(room, kind, { segment: 'comfort' }).lights)).toBe(lights)
  })

  it('says so when the lights that hang there are enough', () => {
    const lit = { ...small, ceiling: [hanging('chandelier')] }
    expect(place(lit, 'bedroom').warnings).toEqual([
      'Зал: свет на потолке уже стоит — по нормам не добавляем',
    ])
    expect(place(small, 'bedroom').warnings).toEqual([])
  })

  it('keeps spots off walls, showers, the chandelier and each other', () => {
    const bath = [
      { x: 0, y: 0 },
      { x: 1700, y: 0 },
      { x: 1700, y: 750 },
      { x: 0, y: 750 },
    ]
    const wet = place(roomOf([1700, 2000, 1700, 2000]), 'bathroom', { wetZones: [bath] })
    expect(wet.points).toHaveLength(2)
    expect(Math.min(...wet.points.map(({ y }) => y))).toBeGreaterThan(750)

    const { points } = place(large, 'living', { segment: 'elite' })
    const [chandelier, ...spots] = points
    expect(chandelier).toEqual({ x: 2500, y: 2000 })
    expect(Math.min(...spots.map((spot) => distance(spot, chandelier!)))).toBeGreaterThan(700)
  })

  it('lights all of a corridor that was measured by hand', () => {
    // The outline misses closing by 3 mm, so none of its walls is quite straight.
    const lengths = [6000, 1200, 4800, 3000, 1203, 4200]
    const corridor = roomOf(lengths, { angles: [90, 90, 270, 90, 90, 90] })
    const { points, proposals } = place(corridor, 'corridor')
    expect(points).toHaveLength(6)
    expect(proposals[0]!.reason).toBe('Споты по оси коридора, шаг ~1,5 м — 50 лк по СП 52.13330')
    const inLongLeg = points.filter(({ y }) => Math.abs(y - 600) < 5)
    expect(inLongLeg).toHaveLength(4)
  })

  it('gives the same ids again, and a free one where the crew has moved a light', () => {
    const first = place(small, 'bedroom').lights[0]!
    expect(place(small, 'bedroom').lights[0]).toEqual(first)
    expect(first).toEqual({
      id: first.id,
      kind: 'chandelier',
      wallId: 'w0',
      offset: 2000,
      distance: 1500,
      confirmed: false,
      source: { kind: 'norm_auto' },
    })
    const spot = place(roomOf([6000, 1200, 6000, 1200]), 'corridor').lights[0]!
    expect(spot.id).not.toBe(first.id)
    const moved = { ...small, ceiling: [{ ...first, kind: 'spot' as const, offset: 400 }] }
    expect(place(moved, 'bedroom').lights[0]!.id).not.toBe(first.id)
  })

  it('lights nothing without an outline', () => {
    expect(place(roomOf([4000, 3000]), 'living')).toMatchObject({ lights: [], warnings: [] })
  })
})

describe('lightsByLux', () => {
  it.each([
    [150, 10, 600, 7],
    [150, 16, 600, 10], // a whole quotient takes no light more
    [150, 0, 600, 0],
    [150, 10, 0, 0],
  ])('lights %s lx on %s m² with %s lm each', (lux, areaM2, lumens, count) => {
    expect(lightsByLux(lux, areaM2, lumens)).toBe(count)
  })
})

/*
 * Turns small made-up rooms into an analysis and checks the quantities computed from it, in
 * metres, square metres and pieces. Single formulas go through one helper and the whole summary
 * through another, and both analyse the room afresh, so the cases share no state. The first group
 * checks exact sums for a room of known size. The second checks what happens when measurements are
 * thin: a reason instead of a value, an approximate mark, or a value held at zero.
 */
import { describe, expect, it } from 'vitest'
import type { QuantityFormula } from '../records/estimates.ts'
import { analyzeRoom } from './analysis.ts'
import { computeQuantity, type QuantityQuery, roomSummary } from './quantities.ts'
import { hall, roomOf } from './test-rooms.ts'

const ask = (
  room: ReturnType<typeof hall>,
  formula: QuantityFormula,
  query: Partial<QuantityQuery> = {},
) => computeQuantity(analyzeRoom(room), { formula, roomId: room.id, ...query })

/**
 * Rounding to three decimals keeps floating-point noise out of the exact comparison. A null stays
 * null, since Number would otherwise hide a value that is absent.
 */
function valuesOf(room: ReturnType<typeof hall>) {
  return Object.fromEntries(
    Object.entries(roomSummary(analyzeRoom(room))).map(([name, { value }]) => [
      name,
      value === null ? null : Number(value.toFixed(3)),
    ]),
  )
}

/**
 * The room without elements, 2.7 m high: 14 m of wall times 2.7 gives 37.8. Each case lists only
 * its departures, so a value it leaves out must stay as here.
 */
const bare = {
  floorArea: 12,
  ceilingArea: 12,
  wallAreaGross: 37.8,
  wallAreaNet: 37.8,
  perimeter: 14,
  plinthLength: 14,
}
const box = { type: 'box', width: 400, depth: 300 } as const

describe('quantities of a room of 4 by 3 metres', () => {
  // The free box covers 0.4 × 0.3 = 0.12 of floor and adds two sides of 0.3 m: the run grows by
  // 0.6 and the net wall by 0.6 × 2.7 = 1.62. In a corner one side is added and the neighbour
  // loses as much, so only the areas of floor and ceiling change.
  it.each<[string, Parameters<typeof hall>[0], Partial<typeof bare>]>([
    ['empty', [], {}],
    [
      'a door',
      [{ type: 'door', offset: 1000, width: 800, height: 2000 }],
      { wallAreaNet: 36.2, plinthLength: 13.2 },
    ],
    [
      'a box that stands free adds its sides',
      [{ ...box, offset: 1800 }],
      {
        floorArea: 11.88,
        ceilingArea: 11.88,
        perimeter: 14.6,
        plinthLength: 14.6,
        wallAreaNet: 39.42,
      },
    ],
    [
      'a box in a corner leaves the perimeter',
      [{ ...box, offset: 0 }],
      { floorArea: 11.88, ceilingArea: 11.88 },
    ],
    ['a low box leaves the ceiling', [{ ...box, offset: 0, height: 1000 }], { floorArea: 11.88 }],
    [
      'a window that only a photo shows changes nothing',
      [{ type: 'window', offset: 500, source: { kind: 'photo_ai' } }],
      {},
    ],
  ])('%s', (_, elements, changes) => {
    expect(valuesOf(hall(elements))).toEqual({ ...bare, ...changes })
  })

  it('takes the depth of a corner box from the neighbouring wall', () => {
    const room = hall([{ ...box, offset: 0 }])
    // The box stands at the start of w0, so w0 gains its one free side, 4000 + 300, while w3,
    // which ends in that corner, loses the hidden 300.
    expect(ask(room, 'perimeter', { wallId: 'w0' }).value).toBe(4.3)
    expect(ask(room, 'perimeter', { wallId: 'w3' }).value).toBe(2.7)
  })

  it('counts posts of sockets and single other elements', () => {
    const room = hall([
      { type: 'socket', gang: 2 },
      { type: 'socket', gang: 1 },
      { type: 'socket' },
      { type: 'switch', gang: 2 },
      { type: 'socket', source: { kind: 'photo_ai' } },
    ])
    // Frames give 2 + 1 + 1, a socket without a gang counting as one. The switch counts once
    // whatever its gang, which makes 5, and the photo's socket is left out of both.
    expect(ask(room, 'element_count', { elementType: 'socket' }).value).toBe(4)
    expect(ask(room, 'element_count').value).toBe(5)
  })

  it('measures the slopes of one opening', () => {
    const room = hall([
      { type: 'window', offset: 500, width: 1200, height: 1400 },
      { type: 'socket' },
    ])
    // Two sides of 1400 and a head of 1200 make 4000 mm; the sill isn't counted.
    expect(ask(room, 'opening_slopes_length', { elementId: 'e0' })).toEqual({
      value: 4,
      unit: 'm',
      approximate: false,
      missing: [],
    })
    expect(ask(room, 'opening_slopes_length', { elementId: 'e1' }).missing).toEqual([
      'Зал: укажите окно, дверь или проём.',
    ])
  })
})

describe('quantities that rest on little', () => {
  it.each<[string, ReturnType<typeof hall>, Partial<QuantityQuery>, string]>([
    [
      'no outline',
      roomOf([4000, undefined, 4000, undefined]),
      {},
      'Зал: контур не построен — не хватает замеров.',
    ],
    ['no such wall', hall(), { wallId: 'gone' }, 'Зал: нет такой стены.'],
    ['no height', hall([], { ceilingHeight: undefined }), {}, 'Зал: нет высоты потолка.'],
  ])('says why there is no wall area: %s', (_, room, query, reason) => {
    expect(ask(room, 'wall_area_net', query)).toEqual({
      value: null,
      unit: 'm2',
      approximate: false,
      missing: [reason],
    })
  })

  it('marks values from a doubtful outline, a derived wall or a typical size', () => {
    expect(ask(roomOf([4000, 3000, 4100, 3000]), 'floor_area').approximate).toBe(true)
    const derived = roomOf([4000, 3000, 4000, undefined])
    expect(ask(derived, 'perimeter').approximate).toBe(true)
    // Only w3 is derived, so a query limited to w0 rests on a measured length and stays exact.
    expect(ask(derived, 'perimeter', { wallId: 'w0' }).approximate).toBe(false)
    expect(ask(hall([{ type: 'door', offset: 0 }]), 'plinth_length').approximate).toBe(true)
    const ofTypicalWidth = { type: 'box', offset: 0, depth: 300, height: 2700 } as const
    for (const formula of ['floor_area', 'perimeter', 'wall_area_net'] as const) {
      expect(ask(hall([ofTypicalWidth]), formula).approximate).toBe(true)
    }
  })

  // The box takes 14 m² from a floor of 12. It also reaches the end of its wall, so its depth of
  // 3500 is taken from the 3000 of w1. The door and the opening overlap, and each is subtracted in
  // full.
  it('never goes below zero', () => {
    const room = hall([
      { type: 'box', offset: 0, width: 4000, depth: 3500 },
      { type: 'door', wallId: 'w1', offset: 0, width: 3000, height: 2700 },
      { type: 'opening', wallId: 'w1', offset: 0, width: 3000, height: 2700 },
    ])
    const held = { value: 0, approximate: true, missing: [] }
    expect(ask(room, 'floor_area')).toMatchObject(held)
    expect(ask(room, 'ceiling_area')).toMatchObject(held)
    for (const formula of ['perimeter', 'plinth_length', 'wall_area_net'] as const) {
      expect(ask(room, formula, { wallId: 'w1' })).toMatchObject(held)
    }
  })
})

import { describe, expect, it } from 'vitest'
import type { EstimateLine, LineLayers } from '../records/estimates.ts'
import { hall } from '../room/test-rooms.ts'
import { computeEstimate } from './estimate.ts'

// 4 × 3 m with a door of 0.8 × 2 m, 2.7 m high.
const room = hall(
  [{ id: 'door', type: 'door', offset: 1000, width: 800, height: 2000, elevation: 0 }],
  { id: 'kitchen', name: 'Кухня' },
)
const rooms = [{ id: 'r1', room }]

function line(change: Partial<EstimateLine>): EstimateLine {
  return {
    id: 'l1',
    sort: 1,
    kind: 'work',
    name: 'Работа',
    unit: 'м²',
    price: 1000,
    catalogItemId: null,
    roomId: 'r1',
    wallId: null,
    elementId: null,
    formula: null,
    elementType: null,
    quantity: null,
    approximate: true,
    missing: ['устарело'],
    sum: 777,
    note: null,
    origin: 'manual',
    basis: null,
    lineNorms: null,
    ...change,
  }
}

describe('computeEstimate', () => {
  it.each<[string, Partial<EstimateLine>, number, number]>([
    ['a floor', { formula: 'floor_area', quantity: 99 }, 12, 12_000],
    ['all walls without openings', { formula: 'wall_area_net' }, 36.2, 36_200],
    ['one wall', { formula: 'wall_area_net', wallId: 'w1' }, 8.1, 8100],
    ['slopes', { formula: 'opening_slopes_length', elementId: 'door' }, 4.8, 4800],
    ['a count of doors', { formula: 'element_count', elementType: 'door' }, 1, 1000],
    ['a count of sockets', { formula: 'element_count', elementType: 'socket' }, 0, 0],
    ['a fixed quantity, as it was typed', { quantity: 2.345 }, 2.345, 2345],
  ])('prices %s', (_, change, quantity, sum) => {
    const [computed] = computeEstimate([line(change)], rooms).lines
    expect(computed).toEqual(line({ ...change, quantity, sum, approximate: false, missing: [] }))
  })

  it('rounds a measured quantity first and the sum after', () => {
    const walls = [4000, 3001, 4000, 3001].map((length, index) => ({ id: `w${index}`, length }))
    const odd = [{ id: 'r1', room: { ...room, walls } }]
    const [computed] = computeEstimate([line({ formula: 'perimeter', price: 333 })], odd).lines
    expect(computed).toMatchObject({ quantity: 14, sum: 4662 })
  })

  it('says why a quantity is missing and goes on with the other lines', () => {
    const lines = [
      line({ sort: 1, formula: 'floor_area', roomId: 'gone', quantity: 5 }),
      line({ sort: 2, formula: 'floor_area', roomId: null, quantity: 5 }),
      line({ sort: 3, formula: 'wall_area_net', wallId: 'gone' }),
      line({ sort: 4, formula: 'floor_area' }),
    ]
    const result = computeEstimate(lines, rooms)
    expect(result.lines.map(({ quantity, sum, missing }) => [quantity, sum, missing])).toEqual([
      [null, 0, ['Комната удалена.']],
      [null, 0, ['Выберите комнату для расчёта объёма.']],
      [null, 0, ['Кухня: нет такой стены.']],
      [12, 12_000, []],
    ])
    expect(result.total).toBe(12_000)
  })

  it.each<[string, Partial<EstimateLine>, number | null]>([
    ['three of the walls and two of the ceiling', {}, 132.6],
    ['none where somebody typed a quantity', { quantity: 90 }, 90],
    ['none without a room', { roomId: null }, 100],
    ['none in a room that is gone', { roomId: 'gone' }, null],
    ['one where the line has a formula', { formula: 'floor_area' }, 12],
  ])('counts the layers of a line that has the price of one: %s', (_, change, quantity) => {
    const surfaces: LineLayers['surfaces'] = [
      { formula: 'wall_area_net', layers: 3 },
      { formula: 'ceiling_area', layers: 2 },
    ]
    const layers = { counted: 100, surfaces }
    const { lines } = computeEstimate([line({ quantity: 100, layers, ...change })], rooms)
    expect(lines).toMatchObject([{ quantity, sum: (quantity ?? 0) * 1000 }])
    expect(computeEstimate(lines, rooms).lines).toEqual(lines)
  })

  it('orders the lines and totals works and materials apart', () => {
    const lines = [
      line({ id: 'c', sort: 3, quantity: 1 }),
      line({ id: 'a', sort: 1, quantity: 2, kind: 'material' }),
      line({ id: 'b', sort: 1, quantity: 4 }),
    ]
    const result = computeEstimate(lines, rooms)
    expect(result.lines.map(({ id }) => id)).toEqual(['a', 'b', 'c'])
    expect(lines[0]?.id).toBe('c')
    expect(result).toMatchObject({ totalWorks: 5000, totalMaterials: 2000, total: 7000 })
  })
})

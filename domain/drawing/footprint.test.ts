import { describe, expect, it } from 'vitest'
import { solveRoom } from '../room/solver.ts'
import { hall } from '../room/test-rooms.ts'
import { LEGEND_LABELS, type LegendKey, legendSymbol, roomFootprint } from './footprint.ts'

describe('roomFootprint', () => {
  const room = hall(
    [
      { type: 'door' },
      { type: 'socket' },
      { type: 'riser', medium: 'water' },
      { type: 'radiator' },
    ],
    { ceiling: [{ id: 'lamp', kind: 'pendant', wallId: 'w0', offset: 2000, distance: 1500 }] },
  )
  const roles = (ceiling: boolean) => [
    ...new Set(roomFootprint(room, solveRoom(room), { ceiling }).map(({ role }) => role)),
  ]

  it('shows what is built, and lights only when asked', () => {
    const built = ['floor', 'wall', 'door-swing', 'door', 'riser']
    expect(roles(false)).toEqual(built)
    expect(roles(true)).toEqual([...built, 'ceiling-light', 'ceiling-dot'])
  })
})

describe('legendSymbol', () => {
  it('draws something for every caption, outlets to their size', () => {
    const keys = Object.keys(LEGEND_LABELS) as LegendKey[]
    expect(keys.filter((key) => legendSymbol(key).items.length === 0)).toEqual([])
    expect(legendSymbol('socket2')).toMatchObject({ viewBox: { width: 192 }, items: { length: 3 } })
    expect(legendSymbol('unconfirmed').items.every(({ approx }) => approx)).toBe(true)
    expect(legendSymbol('water-hot').items[0]).toMatchObject({ r: 48 / 1.3 })
    expect(legendSymbol('sewer').items).toEqual([
      { kind: 'circle', role: 'sewer', cx: 60, cy: 60, r: 48 },
    ])
  })
})

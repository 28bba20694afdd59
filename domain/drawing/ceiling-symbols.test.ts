import { describe, expect, it } from 'vitest'
import type { CeilingLight } from '../records/room.ts'
import { solveRoom } from '../room/solver.ts'
import { hall } from '../room/test-rooms.ts'
import { ceilingLightSymbol } from './ceiling-symbols.ts'

const solved = solveRoom(hall())

function symbol(light: Partial<CeilingLight>, scale?: number) {
  const spot = { id: 'l', kind: 'spot', wallId: 'w0', offset: 1000, distance: 500 } as const
  return ceilingLightSymbol({ ...spot, ...light }, solved, 100, scale)
}

describe('ceilingLightSymbol', () => {
  it('grows with the scale', () => {
    expect(symbol({}, 1.5)[0]).toMatchObject({ cx: 1000, cy: 500, r: 0.75 * 1.5 * 55 })
  })

  it.each([
    ['spot', 3],
    ['chandelier', 11],
    ['pendant', 4],
    ['panel', 2],
    ['track', 5],
  ] as const)('draws a %s with %i shapes', (kind, count) => {
    expect(symbol({ kind })).toHaveLength(count)
  })

  it('gives a track a handle of its own, and shows who is unchecked', () => {
    const shapes = symbol({ kind: 'track', length: 2000, angleDeg: 90, confirmed: false })
    expect(shapes.at(-1)).toMatchObject({
      refId: 'track-end:l',
      cx: expect.closeTo(1000),
      cy: 2500,
      approx: true,
    })
    expect(shapes.slice(0, -1).every(({ refId, approx }) => refId === 'l' && approx)).toBe(true)
  })

  it('draws nothing without its wall', () => {
    expect(symbol({ wallId: 'x' })).toEqual([])
  })
})

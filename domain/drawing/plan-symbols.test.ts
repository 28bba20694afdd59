/*
 * Checks the shapes that plan symbols put on the walls of a solved test hall. A helper draws a
 * single element with wall thickness and text size both 100. The first wall runs along x from the
 * origin and the room lies toward positive y, so u and v can be read off as x and y.
 */
import { describe, expect, it } from 'vitest'
import type { WallElement } from '../records/room.ts'
import { resolveElements } from '../room/elements.ts'
import { solveRoom } from '../room/solver.ts'
import { hall } from '../room/test-rooms.ts'
import { junctionBoxSymbol, planElement } from './plan-symbols.ts'

function symbol(element: Partial<WallElement> & Pick<WallElement, 'type'>) {
  const room = hall([element])
  return planElement(resolveElements(room, solveRoom(room))[0]!, 100, 100)
}

describe('planElement', () => {
  it.each([
    ['start', 500, 'M500 800 A800 800 0 0 0 1300 0', 500],
    ['end', 3000, 'M3800 800 A800 800 0 0 1 3000 0', 3800],
  ])('opens a door about its hinge at the %s', (_, offset, d, hinge) => {
    const [swing, leaf] = symbol({ type: 'door', offset, width: 800 })
    // With the hinge at 500 the leaf ends at (500, 800) and closes at (1300, 0): their cross
    // product about the hinge is negative, hence sweep 0. The mirrored door gives 1.
    expect(swing).toMatchObject({ role: 'door-swing', d })
    expect(leaf).toMatchObject({ role: 'door', x1: hinge, y1: 0, x2: hinge, y2: 800 })
  })

  it('writes the medium beside a riser that has one', () => {
    expect(symbol({ type: 'riser', offset: 0 }).map(({ kind }) => kind)).toEqual(['circle'])
    expect(symbol({ type: 'riser', offset: 0, medium: 'sewer' })[1]).toMatchObject({
      text: 'К',
      role: 'riser-sewer',
    })
  })

  it('draws a fixture of an unknown kind as a sink', () => {
    const plumbing = { type: 'plumbing', offset: 1000 } as const
    expect(symbol(plumbing)).toEqual(symbol({ ...plumbing, fixture: 'sink' }))
    expect(symbol(plumbing)).not.toEqual(symbol({ ...plumbing, fixture: 'bath' }))
  })
})

describe('junctionBoxSymbol', () => {
  it('stays on its wall', () => {
    const wall = solveRoom(hall()).walls[0]!
    // The offset 9000 is clamped to the wall's 4000, and the dot lies 1.4 × 45 = 63 into the room.
    const [, dot] = junctionBoxSymbol({ id: 'b', wallId: 'w0', offset: 9000 }, wall, 100)
    expect(dot).toMatchObject({ refId: 'b', cx: 4000, cy: expect.closeTo(63) })
  })
})

/*
 * Tests the marks that plan and elevation share: when an element counts as approximate, the role
 * of a riser, the hinge side of a door and the hatching of a rectangle. Cases that need a resolved
 * element pass through `resolved`, which puts it alone into a hall and solves the room. The
 * hatching cases work on bare numbers, including extreme ones that could make the loop run very
 * long.
 */
import { describe, expect, it } from 'vitest'
import type { WallElement } from '../records/room.ts'
import { resolveElements } from '../room/elements.ts'
import { solveRoom } from '../room/solver.ts'
import { hall } from '../room/test-rooms.ts'
import { doorHingeAtStart, elementApprox, hatchLines, riserRole } from './element-marks.ts'
import { MAX_REPEATS } from './shapes.ts'

function resolved(element: Partial<WallElement> & Pick<WallElement, 'type'>) {
  const room = hall([element])
  return resolveElements(room, solveRoom(room))[0]!
}

describe('elementApprox', () => {
  const radiator = { type: 'radiator', offset: 0, width: 800, elevation: 100, height: 500 } as const
  const window = { type: 'window', offset: 0, width: 800, elevation: 900 } as const
  // Each row gives a name, the element, then the expected mark on the plan and on the elevation. A
  // missing height matters only to the elevation, a missing depth only to the plan and there only
  // for types drawn with their real depth.
  it.each([
    ['a measured radiator without a depth', radiator, false, false],
    ['a window without a height', window, false, true],
    [
      'a socket placed by norms',
      { type: 'socket', offset: 500, source: { kind: 'norm_auto' } },
      true,
      true,
    ],
    [
      'the same once checked',
      { type: 'socket', offset: 500, source: { kind: 'norm_auto' }, confirmed: true },
      false,
      false,
    ],
    [
      'anything that the crew did not confirm',
      { type: 'socket', offset: 500, confirmed: false },
      true,
      true,
    ],
    ['a box without a depth', { type: 'box', offset: 0, width: 300 }, true, false],
  ] as const)('%s', (_, element, onPlan, onElevation) => {
    const item = resolved(element)
    expect([elementApprox(item, 'plan'), elementApprox(item, 'elevation')]).toEqual([
      onPlan,
      onElevation,
    ])
  })
})

describe('riserRole', () => {
  it('follows the medium', () => {
    const roles = [undefined, 'water', 'sewer', 'gas', 'shared'] as const
    expect(
      roles.map((medium) => riserRole({ id: 'r', type: 'riser', wallId: 'w0', medium })),
    ).toEqual(['riser', 'riser', 'riser-sewer', 'riser-gas', 'riser-shared'])
  })
})

describe('doorHingeAtStart', () => {
  it('hinges at the side with less wall, in the middle at the start', () => {
    // On the 4000 wall an offset of 1600 leaves 4000 − 2400 = 1600 after the door, a tie that goes
    // to the start. One millimetre further leaves 1599, and the hinge changes side.
    const hinges = [1600, 1601].map((offset) =>
      doorHingeAtStart(resolved({ type: 'door', offset, width: 800 })),
    )
    expect(hinges).toEqual([true, false])
  })
})

describe('hatchLines', () => {
  const at = (x: number, y: number) => ({ x, y })

  it('covers the rectangle with slanted lines', () => {
    // The offsets c run from −100 to 100 in strides of 50, beginning half a stride in: −75, −25,
    // 25, 75. For −75 the line enters at v = 75 and leaves at u = 25.
    const lines = hatchLines(0, 100, 0, 100, 50, at, { refId: 'box' })
    expect(lines).toHaveLength(4)
    expect(lines[0]).toEqual({
      kind: 'line',
      role: 'hatch',
      refId: 'box',
      x1: 0,
      y1: 75,
      x2: 25,
      y2: 100,
    })
    expect(lines[3]).toMatchObject({ x1: 75, y1: 0, x2: 100, y2: 25 })
  })

  it('draws nothing without a step or a rectangle', () => {
    expect([
      ...hatchLines(0, 100, 0, 100, 0, at),
      ...hatchLines(0, 0, 0, 100, 10, at),
      ...hatchLines(0, 100, 5, 5, 10, at),
    ]).toEqual([])
  })

  // At a step of 60 the first box would need over 16 million lines. Near 2 ** 60 adding 60 is lost
  // to rounding, so only the line counter can end the loop.
  it.each([
    ['a billion millimetres wide', 0, 1e9],
    ['beyond the precision of numbers', 2 ** 60, 2 ** 60 + 4096],
  ])('stays short for a box %s', (_, from, to) => {
    expect(hatchLines(from, to, 0, 2700, 60, at).length).toBeLessThanOrEqual(MAX_REPEATS)
  })
})

/*
 * Feeds wall lengths, angles and diagonals to the solver and checks the outline it draws and how
 * far it trusts it. An undefined length stands for a wall that wasn't measured, and corners
 * without a given angle are assumed to be right. A table covers the status for each kind of input;
 * the other cases look at residuals, derived lengths and the figures that report contradictions.
 * Lengths are in millimetres and angles in degrees.
 */
import { describe, expect, it } from 'vitest'
import { sampleLivingRoom } from './samples.ts'
import { type SolveStatus, solveRoom } from './solver.ts'
import { roomOf } from './test-rooms.ts'

/**
 * Corners are numbered from 0, and the id is built from both ends so that a test can tell which
 * diagonals were reported.
 */
const diagonal = (fromCorner: number, toCorner: number, length: number) => ({
  id: `${fromCorner}-${toCorner}`,
  fromCorner,
  toCorner,
  length,
})

describe('solveRoom', () => {
  it('draws a rectangle from its four walls', () => {
    const solved = solveRoom(roomOf([4000, 3000, 4000, 3000]))

    expect(solved).toMatchObject({ status: 'ok', closureTol: 28, shapeFromMeasurements: false })
    expect(solved.closureError).toBeCloseTo(0, 6)
    expect(solved.area).toBeCloseTo(12_000_000, 3)
    expect(solved.perimeter).toBeCloseTo(14_000, 6)
    expect(solved.corners[0]).toEqual({ x: 0, y: 0 })
    expect(solved.corners[2]!.x).toBeCloseTo(4000, 6)
    expect(solved.corners[2]!.y).toBeCloseTo(3000, 6)
    for (const wall of solved.walls) {
      expect(wall.angleToNext).toBeCloseTo(90, 6)
      expect(wall.angleAssumed).toBe(true)
    }
  })

  // The status depends on what is known, not on how many walls are measured: two neighbours settle
  // a rectangle through its right angles, while two opposite walls leave the depth open. Five
  // right angles give 450 where a pentagon needs 540, hence inconsistent. The deep niche goes 4000
  // into a room of 3000, so its outline would cross itself.
  it.each<[string, SolveStatus, Parameters<typeof roomOf>]>([
    ['a gap within tolerance', 'ok', [[4000, 3000, 4010, 3000]]],
    ['a gap beyond it', 'approximate', [[4000, 3000, 4100, 3000]]],
    [
      'an L with its inner corner',
      'ok',
      [[4000, 2000, 1500, 1000, 2500, 3000], { angles: [90, 90, 270] }],
    ],
    ['five walls without angles', 'inconsistent', [[2000, 2000, 2000, 2000, 2000]]],
    ['a triangle without angles', 'inconsistent', [[3000, 4000, 5000]]],
    ['two opposite walls', 'underdetermined', [[4000, undefined, 4000, undefined]]],
    [
      'two opposite walls that differ a little',
      'underdetermined',
      [[4598, undefined, 4594, undefined]],
    ],
    [
      'a niche in a room of unknown depth, measured roughly',
      'underdetermined',
      [
        [3634, undefined, 830, 2453, 274, 2451, 2523, undefined],
        { angles: [90, 90, 90, 270, 270] },
      ],
    ],
    [
      'a niche in a room of known depth',
      'ok',
      [[3634, 5081, 830, 2453, 274, 2451, 2523, undefined], { angles: [90, 90, 90, 270, 270] }],
    ],
    ['two neighbouring walls', 'ok', [[4000, 3000, undefined, undefined]]],
    ['no measurement at all', 'underdetermined', [[undefined, undefined, undefined, undefined]]],
    ['one long wall', 'underdetermined', [[32_000, undefined, undefined, undefined]]],
    ['two walls', 'invalid', [[4000, 3000]]],
    [
      'a niche deeper than the room',
      'invalid',
      [[5000, 3000, 2000, 4000, 1000, 4000, 2000, 3000], { angles: [90, 90, 90, 270, 270] }],
    ],
    [
      'a skewed room fixed by its diagonal',
      'ok',
      [[4000, 3000, 4200, 3000], { diagonals: [diagonal(0, 2, 5000)] }],
    ],
    [
      'two diagonals that contradict',
      'inconsistent',
      [[4000, 3000, 4000, 3000], { diagonals: [diagonal(0, 2, 5000), diagonal(1, 3, 5100)] }],
    ],
  ])('%s: %s', (_, status, room) => {
    expect(solveRoom(roomOf(...room)).status).toBe(status)
  })

  it('spreads a small misfit over walls and angles', () => {
    const { walls, closureError } = solveRoom(roomOf([4000, 3000, 4100, 3000]))

    // The closure error is the raw gap of 4100 − 4000 before fitting. Afterwards the walls differ
    // from their measurements by under a millimetre, because the corners turn by 0.9 degrees and
    // take up nearly all of it.
    expect(closureError).toBeCloseTo(100, 6)
    expect(walls[0]!.lengthResidual).toBeCloseTo(0.9, 1)
    expect(walls[2]!.lengthResidual).toBeCloseTo(-0.9, 1)
    // Sorted, since the test fixes the sizes of the angles and not which corners get them.
    expect(walls.map(({ angleToNext }) => angleToNext.toFixed(1)).sort()).toEqual([
      '89.1',
      '89.1',
      '90.9',
      '90.9',
    ])
  })

  it('derives a wall that the others settle, and only then', () => {
    const derived = solveRoom(roomOf([4000, 3000, 4000, undefined]))
    expect(derived.walls[3]).toMatchObject({ lengthDerived: true, length: 3000 })
    expect(derived.walls[3]).not.toHaveProperty('measuredLength')
    expect(derived).not.toHaveProperty('closureError')
    const slanted = solveRoom(roomOf([4000, 3000, undefined, 2800]))
    // The side walls differ by 200, so the last wall is slanted. Exact right angles at both ends
    // of the first wall would give about 4005; the fit settles on 4003.
    expect(slanted.walls[2]).toMatchObject({ lengthDerived: true, length: 4003 })

    const open = solveRoom(roomOf([4000, undefined, 4000, undefined]))
    // Unmeasured walls still get a length to draw with, here 4000, but aren't marked as derived,
    // so that length must not be read as a result.
    expect(open.walls.map(({ lengthDerived, length }) => [lengthDerived, length])).toEqual(
      Array(4).fill([false, 4000]),
    )
  })

  it('reports the contradiction in angles and the miss of diagonals', () => {
    // Three assumed right angles make 270, and a triangle has 180.
    expect(solveRoom(roomOf([3000, 4000, 5000])).angleSumMismatch).toBe(90)

    const { diagonalResiduals } = solveRoom(
      roomOf([4000, 3000, 4000, 3000], {
        diagonals: [
          diagonal(0, 2, 5000),
          diagonal(1, 3, 5100),
          diagonal(0, 4, 9),
          diagonal(2, 2, 9),
        ],
      }),
    )
    // Corner 4 doesn't exist in a room of four walls, and 2-2 joins a corner to itself; both are
    // dropped without an error.
    expect(diagonalResiduals.map(({ diagonalId }) => diagonalId)).toEqual(['0-2', '1-3'])
    for (const { residual } of diagonalResiduals) expect(Math.abs(residual)).toBeGreaterThan(25)
  })

  it('solves the L-shaped sample with its inner corner', () => {
    const solved = solveRoom(sampleLivingRoom)
    // The full 4000 × 3000 less the cut-out corner of 1500 × 1000.
    expect(solved.area).toBeCloseTo(10_500_000, 2)
    expect(solved.walls[2]!.angleToNext).toBeCloseTo(270, 6)
  })

  // Asks only for an answer with all four walls, not for a sensible shape.
  it('answers whatever absurd numbers a valid record holds', () => {
    const solved = solveRoom(roomOf([1, 1e15, 1, 1e15], { diagonals: [diagonal(0, 2, 1)] }))
    expect(solved.walls).toHaveLength(4)
  })
})

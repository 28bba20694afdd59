/*
 * Checks how a routed path becomes cable runs and how a finished part is counted for its group.
 * The paths are made by hand along the x axis, so each expected length is a stretch of path plus a
 * rise. Parts are tested alone first, then through `commit`, which takes a part whole or leaves
 * all totals as they were.
 */
import { describe, expect, it } from 'vitest'
import type { OrthoPath } from '../../routes/lane-paths.ts'
import { LaidCables, Part } from './run-builder.ts'
import { groupOf } from './test-flats.ts'

/** A path through these points of the x axis, which enters the target's room at `entryLength`. */
function along(xs: readonly number[], entryLength = 0): OrthoPath {
  const path = xs.map((x) => ({ x, y: 0 }))
  // `planLength` is the last x, so the points must start at 0 and ascend.
  return { nodes: [], path, planLength: xs.at(-1)!, entryLength, roomIds: [] }
}

const group = groupOf('line', 'line:r:oven', ['r:a'])
const newPart = () => new Part(group.key, 'power', 2.5)

function connected(path: OrthoPath, riseFrom = 1000, riseTo = 200) {
  const part = newPart()
  part.connect('panel', 'a', 'r', path, riseFrom, riseTo)
  return part.runs.map(({ role, path, lengthM }) => [role, path.map(({ x }) => x), lengthM])
}

describe('a cable', () => {
  // The default rises are 1000 and 200. An entry at exactly 1 mm is not above MIN_TRUNK_MM, so
  // nothing is cut. An entry at 1000 gives a trunk of 1000 + 1000 and a room run of 3000 + 200. An
  // entry at the very end leaves the room one point and its rise of 200.
  it.each([
    ['stays one run inside a room', along([0, 4000]), [['room', [0, 4000], 5.2]]],
    ['is not cut for a millimetre', along([0, 1, 4000], 1), [['room', [0, 1, 4000], 5.2]]],
    [
      'is cut where it enters its room, at a corner of the path',
      along([0, 1500, 2500, 4000], 2500),
      [
        ['trunk', [0, 1500, 2500], 3.5],
        ['room', [2500, 4000], 1.7],
      ],
    ],
    [
      'is cut between two corners',
      along([0, 4000], 1000),
      [
        ['trunk', [0, 1000], 2],
        ['room', [1000, 4000], 3.2],
      ],
    ],
    [
      'ends in its room where that begins',
      along([0, 4000], 4000),
      [
        ['trunk', [0, 4000], 5],
        ['room', [4000], 0.2],
      ],
    ],
  ])('%s', (_, path, runs) => {
    expect(connected(path)).toEqual(runs)
  })

  it('rounds half a centimetre up, whatever the sum makes of it', () => {
    expect(connected(along([0, 1005]), 0, 0)).toEqual([['room', [0, 1005], 1.01]])
    // The trunk is 1234.7 + 0.3 = 1235 mm, which must become 1.24 m and not 1.23.
    expect(connected(along([0, 1234.7, 2000.1], 1234.7), 0.3, 0)[0]![2]).toBe(1.24)
  })

  it('never counts a negative drop', () => {
    const part = newPart()
    part.drop('panel', 'a', 'r', { x: 0, y: 0 }, -6300)
    expect(part.runs[0]).toMatchObject({ role: 'drop', lengthM: 0, path: [{ x: 0, y: 0 }] })
  })
})

describe('LaidCables', () => {
  it('counts a metre of wire ends for every piece, and none for a drop', () => {
    const laid = new LaidCables()
    const part = newPart()
    part.connect('panel', 'a', 'r', along([0, 4000]), 1000, 0)
    part.drop('panel', 'a', 'r', { x: 4000, y: 0 }, 2300)
    expect(laid.commit(part, group, 'r')).toBe(true)
    // 5 m of path and rise, 2.3 m of drop, and 1 m for the two ends of the single piece.
    expect(laid.cableByGroupM()).toEqual({ [group.key]: 8.3 })
    expect(laid.wired).toEqual(new Map([[group.key, new Set(['r'])]]))
  })

  it.each([
    ['path', (part: Part) => part.connect('a', 'b', 'r', null, 0, 0)],
    ['point', (part: Part) => part.drop('a', 'b', 'r', null, 100)],
  ])('takes nothing of a part that lacks a %s', (_, breakIt) => {
    const laid = new LaidCables()
    const part = newPart()
    part.connect('panel', 'a', 'r', along([0, 4000]), 0, 0)
    // The good cable comes first, so the part already holds a run when it turns bad.
    breakIt(part)
    expect(laid.commit(part, group, 'r')).toBe(false)
    expect([laid.runs, laid.cableByGroupM(), laid.wired.size]).toEqual([[], {}, 0])
  })
})

/*
 * Checks how drawn runs merge into cables, feeding them through `sheetCables` with points short
 * enough to trace by hand. Each run is keyed by its two ends, and a piece continues another only
 * where its `from` and first point match the other's `to` and last point. The coordinates
 * therefore matter as much as the names.
 */
import { describe, expect, it } from 'vitest'
import type { SheetPoint } from '../../base/boxes.ts'
import { sheetCables } from './cables.ts'
import { planOf, run } from './test-wiring.ts'

/** Cables of runs that are on the sheet already. */
const cablesOf = (runs: Record<string, SheetPoint[]>) => {
  const drawn = Object.entries(runs).map(([ends, pts]) => ({
    run: run(ends, 'r', pts),
    pts,
    number: 1,
  }))
  return sheetCables(drawn, planOf([]))
}

describe('sheetCables', () => {
  it('joins what loops from socket to socket into one cable', () => {
    const [cable, ...others] = cablesOf({
      'panel → a': [
        [0, 0],
        [0, 10],
        [10, 10],
      ],
      'a → b': [
        [10, 10],
        [20, 10],
      ],
      'b → c': [
        [20, 10],
        [30, 10],
      ],
    })
    expect(others).toEqual([])
    expect(cable).toMatchObject({
      from: 'panel',
      to: 'c',
      stops: [
        [10, 10],
        [20, 10],
      ],
      count: 1,
    })
    // The end at c is listed here but not among the stops, since a stop is recorded only when
    // another piece is appended.
    expect(cable!.pieces.map(({ at }) => at)).toEqual([
      [10, 10],
      [20, 10],
      [30, 10],
    ])
  })

  // Out to a, and the same way back to the branch at (10, 10).
  const outAndBack = {
    'panel → a': [
      [0, 10],
      [10, 10],
      [10, 0],
    ],
    'a → b': [
      [10, 0],
      [10, 10],
      [20, 10],
    ],
  } satisfies Record<string, SheetPoint[]>

  it('draws the way out to a socket and back as one line for two cables', () => {
    const [cable, child] = cablesOf(outAndBack)
    // Both pieces share (10, 0) to (10, 10), so the main line keeps only what lies outside that
    // stretch, turning at the branch.
    expect(cable!.pts).toEqual([
      [0, 10],
      [10, 10],
      [20, 10],
    ])
    expect(child).toMatchObject({ id: `${cable!.id}~1`, parent: cable!.id, count: 2 })
    expect(child!.pts).toEqual([
      [10, 10],
      [10, 0],
    ])
  })

  //   a ●──● b ──┐     b lies on the way out to a, and the cable to c goes back all that way
  //   panel ─────┴──── c
  it('loses no socket where the way back passes others', () => {
    const cables = cablesOf({
      'panel → a': [
        [0, 0],
        [20, 0],
        [20, 30],
        [0, 30],
      ],
      'a → b': [
        [0, 30],
        [10, 30],
      ],
      'b → c': [
        [10, 30],
        [20, 30],
        [20, 0],
        [50, 0],
      ],
    })
    // The first child, `a~1`, begins at (10, 30), on the stretch that the second turns into `a~2`,
    // so it is handed over to that one and listed after it.
    expect(cables.map(({ pts, parent }) => [parent?.split('|').at(-1), ...pts])).toEqual([
      [undefined, [0, 0], [20, 0], [50, 0]],
      ['a', [20, 0], [20, 30], [10, 30]],
      ['a~2', [10, 30], [0, 30]],
    ])
  })

  it('ends the cable at a socket past which another group runs', () => {
    // The crossing run covers (10, 10) to (10, 0) and ends at neither, which makes the way back
    // shared.
    const cables = cablesOf({
      ...outAndBack,
      'h/panel → c': [
        [10, 20],
        [10, -20],
      ],
    })
    expect(cables.map(({ from, to }) => `${from} → ${to}`)).toEqual([
      'panel → a',
      'a → b',
      'panel → c',
    ])
  })

  it('begins new cables at junction boxes and where a cable parts', () => {
    const cables = cablesOf({
      'panel → jb:r:g': [
        [0, 0],
        [10, 0],
      ],
      'jb:r:g → a': [
        [10, 0],
        [20, 0],
      ],
      'a → b': [
        [20, 0],
        [30, 0],
      ],
      'a → c': [
        [20, 0],
        [20, 10],
      ],
    })
    // Nothing continues past a `jb:` end, and a has two successors, so no piece is joined.
    expect(cables).toHaveLength(4)
  })
})

/*
 * Checks how far a routed group reaches from the panel and how routed metres replace those of the
 * formulas. Both suites build their runs with one helper, in which only the ends, the length and
 * the group vary. Expected lengths carry the rounding to 0.1 m.
 */
import { describe, expect, it } from 'vitest'
import { circuitGroup } from '../groups/test-groups.ts'
import type { Wiring, WiringRun } from '../wiring/wiring.ts'
import { farthestFromPanel, withRoutedGroups } from './routed-groups.ts'

const run = (from: string, to: string, lengthM: number, groupKey = 'g'): WiringRun => ({
  groupKey,
  kind: 'power',
  sectionMm2: 2.5,
  role: 'room',
  roomId: 'a',
  from,
  to,
  path: [],
  lengthM,
})

describe('farthestFromPanel', () => {
  it('adds up the runs on the way to the farthest point', () => {
    const runs = [
      run('panel', 'box', 4),
      run('panel', 'box', 1.5),
      run('box', 'near', 1),
      run('box', 'far', 3),
      run('panel', 'other', 100, 'h'),
    ]
    // The two runs from panel to box make one connection of 4 + 1.5 = 5.5 m, and 3 m on to `far`
    // gives 8.5. The 100 m belong to group `h`.
    expect(farthestFromPanel(runs, 'g')).toBe(8.5)
    // No run of the group starts at the panel, so there is nothing to measure from.
    expect(farthestFromPanel([run('box', 'far', 3)], 'g')).toBeNull()
  })
})

describe('withRoutedGroups', () => {
  const wiring: Wiring = {
    boxes: [],
    runs: [run('panel', 's', 7.26)],
    panelAssumed: false,
    cableByGroupM: { g: 8.3 },
  }
  const item = (roomId: string, routeM: number) => ({ roomId, elementId: 's', points: 1, routeM })

  // Room `a` is routed, so its 50 m by formula drop out. Reach comes from the run, 7.26 rounded to
  // 7.3, not from the 8.3 m of cable. Group `h` has no wiring and keeps its 1.
  it('gives a group its routed metres, its reach once all its rooms are routed', () => {
    const routes = { points: new Map([['s', 5]]), groups: new Map([['h', 1]]) }
    const groups = [circuitGroup({ key: 'g', items: [item('a', 50)] }), circuitGroup({ key: 'h' })]
    expect(
      withRoutedGroups(routes, groups, { wiring, wired: new Map([['g', new Set('a')]]) }),
    ).toEqual({
      points: routes.points,
      groups: new Map([
        ['h', 1],
        ['g', 8.3],
      ]),
      reach: new Map([['g', 7.3]]),
    })
  })

  it('adds the formula metres of rooms that were not routed', () => {
    const groups = [circuitGroup({ key: 'g', items: [item('a', 50), item('b', 4.44)] })]
    // Room `b` is not routed: 8.3 + 4.44 = 12.74, rounded to 12.7, and no reach.
    const lengths = withRoutedGroups({}, groups, { wiring, wired: new Map([['g', new Set('a')]]) })
    expect(lengths).toEqual({ groups: new Map([['g', 12.7]]), reach: new Map() })
  })
})

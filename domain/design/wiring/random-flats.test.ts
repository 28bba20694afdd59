// What must hold for the wiring of any flat, tried on many random ones.

import { describe, expect, it } from 'vitest'
import type { Placement } from '../../records/room.ts'
import { distance, type Vec2 } from '../../room/geometry.ts'
import { groupBy, sum } from '../../room/lists.ts'
import { movePlacement, rotatePlacement } from '../../room/placement.ts'
import type { DesignRoom } from '../project-rooms.ts'
import { techPlanWiringCalc } from './routing.ts'
import { randomFlat, type TestFlat } from './test-flats.ts'
import type { Wiring, WiringRun } from './wiring.ts'

/**
 * Each failure message carries its seed, so the flat that broke a rule can be picked out and run
 * alone.
 */
const SEEDS = Array.from({ length: 12 }, (_, i) => i + 1)

/**
 * With no tech plan the panel hangs in its usual place, and 'standard' lays socket groups as
 * chains instead of a star. A flat that yields no wiring fails right here, where the result is
 * taken apart.
 */
function wire({ rooms, groups }: TestFlat) {
  return techPlanWiringCalc(rooms, groups, null, 'standard')!
}

/**
 * A path of a single point measures 0. The inner sum hides the imported one.
 */
function planMm(path: readonly Vec2[]): number {
  return path.reduce((sum, point, i) => sum + (i === 0 ? 0 : distance(path[i - 1]!, point)), 0)
}

/** From the end of a cable up to the ceiling: from the panel, from a box, or nothing. */
function riseOf({ boxes }: Wiring, id: string): number {
  // The panel is taken to hang at 1700 under a 2700 ceiling, so a cable leaving it adds 1000 mm.
  if (id === 'panel') return 2700 - 1700
  // An end that is no box is a point, and the way down to it is a drop run of its own, so it adds
  // nothing here.
  const box = boxes.find((other) => other.id === id)
  return box ? 2700 - box.elevation : 0
}

describe('the wiring of random flats', () => {
  it('reaches every point of every group', () => {
    for (const seed of SEEDS) {
      const flat = randomFlat(seed)
      const { wiring, wired } = wire(flat)
      for (const { key, kind, roomIds, elementIds } of flat.groups) {
        const reached = new Set(
          wiring.runs.filter(({ groupKey }) => groupKey === key).map(({ to }) => to),
        )
        // Element ids start with the room's id, so this finds whether the group has such an
        // element in the room. A light group may list rooms where it has none, and those are not
        // due.
        const hasLight = (roomId: string): boolean =>
          elementIds.some((id) => id.startsWith(`${roomId}-l`))
        const due = kind === 'light' ? roomIds.filter(hasLight) : roomIds
        // A group missing from the map counts as one with no wired rooms. Both lists are sorted
        // because the order of rooms carries no meaning.
        expect([...(wired.get(key) ?? [])].sort(), `${seed} ${key}`).toEqual([...due].sort())
        const missed = elementIds.filter(
          (id) => !reached.has(id) && due.includes(id.split('-')[0]!),
        )
        expect(missed, `${seed} ${key}`).toEqual([])
      }
    }
  })

  it('counts as many metres as the cables are long', () => {
    for (const seed of SEEDS) {
      const { wiring } = wire(randomFlat(seed))
      const trunks = new Set<string>()
      for (const run of wiring.runs) {
        const name = `${seed} ${run.groupKey} ${run.from} ${run.to}`
        expect(run.lengthM, name).toBeGreaterThanOrEqual(0)
        // A drop is vertical: its path is one point, so its length can't be compared with the
        // plan.
        if (run.role === 'drop') continue

        // A cable may be split into a trunk and a rest with the same ends. The trunk carries the
        // rise at the start and the rest the one at the far end, so the trunk has to come first in
        // the runs. This is read before the name is added, or a trunk would pass for its own rest.
        const isRest = trunks.has(name)
        if (run.role === 'trunk') trunks.add(name)
        const rises =
          (isRest ? 0 : riseOf(wiring, run.from)) +
          (run.role === 'trunk' ? 0 : riseOf(wiring, run.to))
        // Each end of the path is rounded to a millimetre, the length to a centimetre.
        expect(Math.abs(run.lengthM * 1000 - planMm(run.path) - rises), name).toBeLessThan(9)
      }
      expect(sumByGroup(wiring.runs)).toEqual(wiring.cableByGroupM)
    }
  })

  it('is the same wherever the flat lies and however it is turned', () => {
    // Neither the pivot nor the shift is in whole millimetres, so a length that depended on where
    // coordinates get rounded could show up.
    const pivot = { x: 1234.56, y: -789.1 }
    const moves: [string, (room: DesignRoom) => DesignRoom][] = [
      ['moved', (entry) => placed(entry, (at) => movePlacement(at, { x: 317.3, y: -12045.77 }))],
      ['turned', (entry) => placed(entry, (at) => rotatePlacement(at, pivot, 90))],
      ['turned back', (entry) => placed(entry, (at) => rotatePlacement(at, pivot, 270))],
    ]
    for (const seed of SEEDS) {
      const { rooms, groups } = randomFlat(seed)
      const before = withoutPlan(wire({ rooms, groups }).wiring)
      for (const [name, move] of moves) {
        const after = withoutPlan(wire({ rooms: rooms.map(move), groups }).wiring)
        expect(after, `${seed} ${name}`).toEqual(before)
      }
    }
  })
})

/** A cable is one piece however many runs it has, with half a metre for each of its ends. */
function sumByGroup(runs: readonly WiringRun[]): Record<string, number> {
  // Low-voltage runs have no group and stay out of the totals.
  const groups = groupBy(
    runs.filter(({ groupKey }) => groupKey !== null),
    ({ groupKey }) => groupKey!,
  )
  return Object.fromEntries(
    [...groups].map(([key, own]) => {
      // Trunk, rest and drop between the same two ends are one piece. Runs of 5 and 2.3 m from the
      // panel to one socket make 7.3 + 1 = 8.3 m. The 1e-6 keeps a sum that floating point left
      // just below a half from rounding down.
      const pieces = new Set(own.map(({ from, to }) => `${from} ${to}`)).size
      return [key, Math.round((sum(own.map(({ lengthM }) => lengthM)) + pieces) * 10 + 1e-6) / 10]
    }),
  )
}

/**
 * Makes a new room and leaves the given one as it was, since the same flat goes through each move
 * in turn. The room must have a placement.
 */
function placed({ id, room }: DesignRoom, move: (placement: Placement) => Placement): DesignRoom {
  const { placement } = room
  return { id, room: { ...room, placement: move(placement!) } }
}

/**
 * Drops the plan coordinates, which rightly change with a move; ids, elevations, lengths and
 * totals must not.
 */
function withoutPlan({ boxes, runs, cableByGroupM }: Wiring) {
  return {
    boxes: boxes.map(({ at: _, ...box }) => box),
    runs: runs.map(({ path: _, ...run }) => run),
    cableByGroupM,
  }
}

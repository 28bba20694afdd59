// Where the leader of a label may cross a bundle of cables: from points along its straight runs, at a few
// slants to both sides.
//
//        ╱ end
//   ────╱───── cable      `across(t)`: the point of the leader at offset t across the run
//   ───╱────── cable
//     ╱ start

import type { SheetPoint } from '../../base/boxes.ts'
import type { LaidCable, Stretch, StretchRun } from './stretches.ts'
import { moved } from './vectors.ts'

/** One slant through one point of a run. */
export interface Ray {
  /** The point on the run. */
  anchor: SheetPoint
  /** Unit direction across the run. */
  normal: SheetPoint
  across: (t: number) => SheetPoint
  /** 1 when the leader runs on along the normal, −1 against it. */
  side: 1 | -1
  /** The offset at which it begins, just outside the cables that it names. */
  start: number
  /** The offset at which it has passed all cables that it names. */
  past: number
  /** The cables that it names. */
  named: readonly LaidCable[]
}

/** A ray along which a leader may cross the cables, and where it does. */
export interface SoundRay extends Ray {
  crossings: readonly SheetPoint[]
}

/** The same at every anchor of a run. */
type Crossing = Omit<Ray, 'anchor' | 'across'>

/** Millimetres along the run for each across it. */
const SLANTS = [1.4, 1, 0.6]
/** Between the leader's start and the first cable, and where it has passed the last one. */
const CABLE_AIR = 0.8
/** With less on that side, the leader starts halfway to the next cable. */
const TIGHT = 1.25
const SHARES_OF_RUN = [0.5, 0.32, 0.68, 0.18, 0.82]

/** Only near the middle of a run and at one slant, or everywhere. */
export type Coverage = 'middle' | 'all'

/** The longest runs of the stretch come first. */
export function* raysOf(
  { runs }: Stretch,
  labelled: ReadonlySet<string>,
  coverage: Coverage,
): Generator<Ray> {
  const lengthOf = ({ a, b }: StretchRun): number => Math.hypot(b[0] - a[0], b[1] - a[1])
  for (const run of runs.toSorted((a, b) => lengthOf(b) - lengthOf(a))) {
    const crossings = crossingsOf(run, labelled)
    if (crossings.length === 0) continue

    const offsets = crossings[0]!.named.map(({ offset }) => offset)
    const spread = Math.max(...offsets) - Math.min(...offsets)
    for (const at of placesAlong(lengthOf(run), spread, coverage)) {
      const anchor = moved(run.a, run.dir, at)
      for (const slant of coverage === 'middle' ? SLANTS.slice(0, 1) : SLANTS) {
        for (const crossing of crossings) {
          for (const lean of [slant, -slant]) {
            const way = moved(crossing.normal, run.dir, lean * crossing.side)
            yield { ...crossing, anchor, across: (t) => moved(anchor, way, t) }
          }
        }
      }
    }
  }
}

/** To both sides; away from cables that run through lights, where there are any. */
function crossingsOf({ normal, cables }: StretchRun, labelled: ReadonlySet<string>): Crossing[] {
  const named = cables.filter(({ id }) => labelled.has(id))
  if (named.length < 2) return []

  const offsetsOf = (lanes: readonly LaidCable[]): number[] => lanes.map(({ offset }) => offset)
  const others = offsetsOf(cables.filter(({ id }) => !labelled.has(id)))
  const lowest = Math.min(...offsetsOf(named))
  const highest = Math.max(...offsetsOf(named))
  const pinned = offsetsOf(cables.filter((lane) => lane.pinned))
  const isPinnedBelow = Math.min(...pinned) < lowest
  const sides: readonly (1 | -1)[] = pinned.length === 0 ? [1, -1] : [isPinnedBelow ? 1 : -1]
  return sides.map((side) => {
    const [near, far] = side === 1 ? [lowest, highest] : [highest, lowest]
    const before = others.map((offset) => (near - offset) * side).filter((gap) => gap > 0)
    const gap = Math.min(...before)
    const air = gap < TIGHT ? gap / 2 : CABLE_AIR
    return { normal, side, named, start: near - side * air, past: far + side * CABLE_AIR }
  })
}

/** Distances from the run's start. In tight places the anchor may lie a little beyond the run's ends. */
function placesAlong(length: number, spread: number, coverage: Coverage): number[] {
  const margin = coverage === 'middle' ? Math.max(1.6, spread / 2 + 0.8) : -1
  const free = length - 2 * margin
  if (free < 0.5) return []
  if (coverage === 'middle') return SHARES_OF_RUN.map((share) => margin + free * share)
  return Array.from({ length: Math.floor(free) + 1 }, (_, i) => margin + i)
}

// Which stretches of cables are one bundle, so that one label serves them.

import type { SheetPoint } from '../../base/boxes.ts'
import { SAME_DIRECTION } from './drawn-network.ts'
import type { Stretch, StretchRun } from './stretches.ts'
import { cross, meets } from './vectors.ts'

export interface Bundles {
  /** For each stretch a number that it shares with its bundle. */
  of: readonly number[]
}

interface Stretched {
  stretches: readonly Stretch[]
}

/** Stretches that touch each other. */
export function bundleComponents(layout: Stretched): Bundles {
  return bundleRuns(layout, () => '')
}

/** Stretches that touch others with the same key. */
export function bundleRuns({ stretches }: Stretched, keyOf: (stretch: Stretch) => string): Bundles {
  const parents = stretches.map((_, i) => i)
  const rootOf = (i: number): number => (parents[i] === i ? i : rootOf(parents[i]!))

  const ending = new Map<string, number>()
  stretches.forEach((stretch, i) => {
    const key = keyOf(stretch)
    for (const point of stretch.runs.flatMap(({ a, b }) => [a, b])) {
      const end = `${placeOf(point)} ${key}`
      const other = ending.get(end)
      if (other === undefined) ending.set(end, i)
      else parents[rootOf(i)] = rootOf(other)
    }
  })
  return { of: stretches.map((_, i) => rootOf(i)) }
}

/**
 * Whether the stretch goes straight on from one with more cables, some of which leave between them: on a harness
 * one label where it begins is enough.
 */
export function goesOnFrom(stretch: Stretch, others: readonly Stretch[]): boolean {
  return others.some(
    (other) =>
      other.isHarness &&
      other.ids.length > stretch.ids.length &&
      other.runs.some((before) => stretch.runs.some((run) => isStraightOn(before, run))),
  )
}

function isStraightOn(before: StretchRun, run: StretchRun): boolean {
  const isTouching = [before.a, before.b].some((end) => meets(end, run.a) || meets(end, run.b))
  return isTouching && Math.abs(cross(before.dir, run.dir)) < SAME_DIRECTION
}

function placeOf([x, y]: SheetPoint): string {
  return `${x.toFixed(2)},${y.toFixed(2)}`
}

// Which stretches of cables are one bundle, so that one label serves them.

import type { SheetPoint } from '../../base/boxes.ts'
import type { Stretch } from './stretches.ts'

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

function placeOf([x, y]: SheetPoint): string {
  return `${x.toFixed(2)},${y.toFixed(2)}`
}

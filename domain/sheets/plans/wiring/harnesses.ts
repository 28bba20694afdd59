// Where so many cables run together that they are drawn as one thick line, a harness.
//
//   ════════════╗ 9 cables          a harness
//       ║ 2     ╚═══ 7
//
// A few cables more than usual may still run side by side over a short way: a harness there would only hide
// them. Ways are sequences of nodes; a step between two nodes has the same key in both directions.

import type { SheetPoint } from '../../base/boxes.ts'
import { distance, meets } from './vectors.ts'

/** Shorter harnesses must bundle many cables. */
const LEAST_LENGTH = 12
const MANY = 10

interface Step {
  key: string
  ends: readonly [number, number]
  /** How many cables take it. */
  cables: number
}

export function stepKey(a: number, b: number): string {
  return a < b ? `${a},${b}` : `${b},${a}`
}

/** The keys of the steps in harnesses. Where one leaves the panel, all cables leave it so. */
export function harnessSteps(
  sequences: readonly (readonly number[])[],
  nodes: readonly SheetPoint[],
  mostLanes: number,
  panel?: SheetPoint,
): ReadonlySet<string> {
  const steps = stepsOf(sequences)
  const crowded = steps.filter(({ cables }) => cables > mostLanes)
  const isWorthIt = (steps: readonly Step[]): boolean => {
    const lengths = steps.map(({ ends: [a, b] }) => distance(nodes[a]!, nodes[b]!))
    const length = lengths.reduce((sum, step) => sum + step, 0)
    return length >= LEAST_LENGTH || steps.some(({ cables }) => cables > MANY)
  }
  const harnesses = connected(crowded).filter(isWorthIt).flat()
  const leavesPanel = ({ ends }: Step): boolean =>
    panel !== undefined && ends.some((end) => meets(nodes[end]!, panel))
  const fromPanel = harnesses.some(leavesPanel) ? steps.filter(leavesPanel) : []
  return new Set([...harnesses, ...fromPanel].map(({ key }) => key))
}

function stepsOf(sequences: readonly (readonly number[])[]): Step[] {
  const steps = new Map<string, Step>()
  for (const sequence of sequences) {
    for (let i = 1; i < sequence.length; i++) {
      const ends = [sequence[i - 1]!, sequence[i]!] as const
      const key = stepKey(...ends)
      steps.set(key, { key, ends, cables: (steps.get(key)?.cables ?? 0) + 1 })
    }
  }
  return [...steps.values()]
}

/** Steps that hang together, in one list each. */
function connected(steps: readonly Step[]): Step[][] {
  const found: Step[][] = []
  for (const step of steps) {
    const isTouching = (others: readonly Step[]): boolean =>
      others.some(({ ends }) => ends.some((end) => step.ends.includes(end)))
    const touching = found.filter(isTouching)
    const apart = found.filter((others) => !touching.includes(others))
    found.splice(0, found.length, ...apart, [...touching.flat(), step])
  }
  return found
}

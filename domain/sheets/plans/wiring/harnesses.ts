// Where so many cables run together that they are drawn as one thick line, a harness.
//
//   ════════════╗ 14 cables         a harness
//       ║ 2     ╚═══ 12
//
// Where it ends, the cables that go straight on spread into lanes. It leads them past those that turn off there,
// so that they don't cross. Ways are sequences of nodes; a step between two nodes has the same key in both
// directions.

import type { SheetPoint } from '../../base/boxes.ts'
import { cross, meets, towards } from './vectors.ts'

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
  const leavesPanel = ({ ends }: Step): boolean =>
    panel !== undefined && ends.some((end) => meets(nodes[end]!, panel))
  const crowded = steps.filter(({ cables }) => cables > mostLanes)
  const fromPanel = crowded.some(leavesPanel) ? steps.filter(leavesPanel) : []
  const harness = new Set([...crowded, ...fromPanel])
  for (const step of harness) {
    for (const end of step.ends) {
      const onward = pastTurnoffs(step, end, steps, harness, nodes)
      // The set grows while it is gone through.
      if (onward) harness.add(onward)
    }
  }
  return new Set([...harness].map(({ key }) => key))
}

/** Fewer cables cross each other without confusing anybody. */
const FEW = 2

/** The step that goes straight on from the harness' end, when many turn off there. */
function pastTurnoffs(
  step: Step,
  end: number,
  steps: readonly Step[],
  harness: ReadonlySet<Step>,
  nodes: readonly SheetPoint[],
): Step | undefined {
  const leaving = steps.filter((other) => other.ends.includes(end) && !harness.has(other))
  const onward = leaving.find(({ ends }) => {
    const ways = [step.ends, ends].map(([a, b]) => towards(nodes[a]!, nodes[b]!))
    return Math.abs(cross(ways[0]!, ways[1]!)) < STRAIGHT
  })
  const turnoffs = leaving.filter((other) => other !== onward)
  const isMany = onward && onward.cables > FEW && turnoffs.some(({ cables }) => cables > FEW)
  return isMany ? onward : undefined
}

const STRAIGHT = 0.03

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

// In which order lanes lie side by side: so that cables don't cross where they part.
//
//        ╱──── a      a turns towards the normal, so it lies on that side all along
//   ════╡
//        ╲──── b
//
// In a harness there are no sides: how they part beyond it does not matter.

import type { SheetPoint } from '../../base/boxes.ts'
import type { DrawnNetwork, Edge, LaneCable, LineRun } from './drawn-network.ts'
import { between, cross, distance, dot } from './vectors.ts'

const SAME_ANGLE = 1e-6

interface Step {
  edge: Edge
  /** To which it leads. */
  node: number
}

export class LaneOrder {
  readonly #network: DrawnNetwork
  /** Where the panel's cables begin. */
  readonly #root: SheetPoint | undefined
  /** Per cable, the nodes to which its children lead first, by the node where they leave it. */
  readonly #branches: readonly ReadonlyMap<number, readonly number[]>[]

  constructor(network: DrawnNetwork, cables: readonly LaneCable[], root: SheetPoint | undefined) {
    this.#network = network
    this.#root = root
    const indexes = new Map(cables.map(({ id }, i) => [id, i]))
    const branches = cables.map(() => new Map<number, number[]>())
    cables.forEach(({ parent }, i) => {
      const ofParent = parent === undefined ? undefined : branches[indexes.get(parent) ?? -1]
      const [from, to] = network.sequences[i]!
      if (!ofParent || from === undefined || to === undefined) return
      ofParent.set(from, [...(ofParent.get(from) ?? []), to])
    })
    this.#branches = branches
  }

  /** Whether lanes of the first runs lie further along the normal than those of the others. */
  isAbove(runs: readonly LineRun[], others: readonly LineRun[]): boolean {
    let score = 0
    for (const run of runs) {
      for (const other of others) {
        const edge = run.edges.find((passed) => other.edges.includes(passed))
        if (edge) score += this.#compare(run, other, edge)
      }
    }
    return score >= 0
  }

  /** 1 when the first cable belongs further along the normal, −1 when the other does. */
  #compare(run: LineRun, other: LineRun, edge: Edge): number {
    const ahead = this.#walk(run, other, edge.u, edge.v)
    const behind = this.#walk(run, other, edge.v, edge.u)
    // Against the edge's direction, its normal lies on the other hand.
    const turns = { ahead: ahead.turn, behind: 0 - behind.turn }
    if (turns.ahead !== 0 && turns.behind !== 0) {
      return this.#isNearer(behind.end, ahead.end) ? turns.behind : turns.ahead
    }
    if (turns.ahead !== 0 || turns.behind !== 0) return turns.ahead || turns.behind

    // They never part: the order of the cables decides, the same for the whole way that they share.
    const isFirst = run.cable < other.cable
    return isFirst === ahead.end >= behind.end ? 1 : -1
  }

  /** To the panel; without one, in the order of the nodes. */
  #isNearer(node: number, other: number): boolean {
    const { nodes } = this.#network
    if (!this.#root) return node < other
    return distance(nodes[node]!, this.#root) < distance(nodes[other]!, this.#root)
  }

  /** Follows two cables from a shared edge to where they part: who turns more towards the normal there. */
  #walk(run: LineRun, other: LineRun, from: number, to: number): { turn: number; end: number } {
    const { nodes } = this.#network
    const next = [this.#follow(run, from, to), this.#follow(other, from, to)] as const
    let back = from
    let front = to
    for (;;) {
      const way = between(nodes[back]!, nodes[front]!)
      const turnTo = (node: number): number => turnOf(between(nodes[front]!, nodes[node]!), way)
      const aside = [run, other].map(({ cable }) => {
        const branches = this.#branches[cable]!.get(front) ?? []
        return branches.reduce((sum, node) => sum + turnTo(node), 0) / Math.max(1, branches.length)
      })
      const byBranches = compareAngles(aside[0]!, aside[1]!)
      if (byBranches !== 0) return { turn: byBranches, end: front }

      const [a, b] = [next[0](), next[1]()]
      if (a === undefined || a.node !== b?.node) {
        const turns = [a, b].map((step) => (step === undefined ? 0 : turnTo(step.node)))
        return { turn: compareAngles(turns[0]!, turns[1]!), end: front }
      }
      if (a.edge.line.isHarness) return { turn: 0, end: front }
      back = front
      front = a.node
    }
  }

  /** The steps that the run's cable takes after this one of its run, one with each call. */
  #follow({ cable, first, edges }: LineRun, from: number, to: number): () => Step | undefined {
    const sequence = this.#network.sequences[cable]!
    const steps = this.#network.steps[cable]!
    const step = edges.findIndex(({ u, v }) => (u === from && v === to) || (u === to && v === from))
    const isForward = sequence[first + step] === from
    let at = isForward ? first + step + 1 : first + step
    return () => {
      const edge = steps[isForward ? at : at - 1]
      at += isForward ? 1 : -1
      return edge && { node: sequence[at]!, edge }
    }
  }
}

/** How far a way turns from another one, positive to the side of its normal. */
function turnOf(way: SheetPoint, from: SheetPoint): number {
  return Math.atan2(-cross(from, way), dot(way, from))
}

function compareAngles(a: number, b: number): number {
  return Math.abs(a - b) < SAME_ANGLE ? 0 : Math.sign(a - b)
}

/**
 * The groups from 0 to `count`, each after those that precede it; where they go round in a circle, the
 * one that waits for the fewest goes first.
 */
export function topoOrder(count: number, precedes: readonly (readonly boolean[])[]): number[] {
  const order: number[] = []
  const pending = new Set(Array.from({ length: count }, (_, i) => i))
  while (pending.size > 0) {
    let first = -1
    let fewest = Infinity
    for (const group of pending) {
      let waitsFor = 0
      for (const other of pending) if (precedes[other]![group]) waitsFor++
      if (waitsFor < fewest) {
        first = group
        fewest = waitsFor
      }
    }
    order.push(first)
    pending.delete(first)
  }
  return order
}

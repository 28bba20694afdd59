// The cheapest paths from one node of a lane network, found as far as they are asked for.
// A state is an arrival: a node together with the direction in which the path came, since every
// turn costs. Arrivals are numbered by the network, so memory grows with its edges alone.

import { costClass, LANE_KINDS, type LaneKind, type LaneTable } from './lane-table.ts'

/** Cost of each kind of edge per millimetre, and of turning. */
export interface CostProfile extends Record<LaneKind, number> {
  /** Factor for edges beside a centre line that they could follow. */
  offAxis: number
  /** Added each time the path changes direction. */
  bend: number
}

export class LaneSearch {
  readonly #table: LaneTable
  readonly #startNode: number
  /** Number of the start's own arrival, which has no direction. */
  readonly #start: number
  readonly #weights: Float64Array
  readonly #bend: number
  /** Of each arrival, as far as it is known; −∞ once it is settled, so that nothing is cheaper. */
  readonly #cost: Float64Array
  /** Plan length up to each arrival, mm. */
  readonly #planLength: Float64Array
  /** The arrival before each arrival. */
  readonly #previous: Int32Array
  /** The cheapest arrival at each node; −1 while none is known. */
  readonly #best: Int32Array
  readonly #heap = new Heap()

  constructor(table: LaneTable, startNode: number, profile: CostProfile) {
    const arrivals = table.node.length
    this.#table = table
    this.#startNode = startNode
    this.#start = arrivals
    this.#weights = weightsOf(profile)
    this.#bend = profile.bend
    this.#cost = new Float64Array(arrivals + 1).fill(Number.POSITIVE_INFINITY)
    this.#planLength = new Float64Array(arrivals + 1)
    this.#previous = new Int32Array(arrivals + 1)
    this.#best = new Int32Array(table.firstEdge.length - 1).fill(-1)
    this.#heap.push(0, arrivals)
  }

  /** The cheapest arrival at the node, or −1 where no path leads. */
  reach(node: number): number {
    const best = this.#best
    if (best[node]! >= 0) return best[node]!

    const { firstEdge, arrival, length, counted, costClass, node: nodeOf, direction } = this.#table
    const start = this.#start
    const weights = this.#weights
    const costs = this.#cost
    const planLengths = this.#planLength
    const previous = this.#previous
    const heap = this.#heap
    while (heap.size > 0 && best[node]! < 0) {
      const cost = heap.leastCost
      const state = heap.pop()
      if (costs[state] === Number.NEGATIVE_INFINITY) continue
      costs[state] = Number.NEGATIVE_INFINITY

      const at = state === start ? this.#startNode : nodeOf[state]!
      if (best[at]! < 0) best[at] = state

      const planLength = planLengths[state]!
      const cameBy = state === start ? -1 : direction[state]!
      const turnCost = state === start ? 0 : this.#bend
      const end = firstEdge[at + 1]!
      for (let edge = firstEdge[at]!; edge < end; edge++) {
        const next = arrival[edge]!
        const bend = cameBy === direction[next]! ? 0 : turnCost
        const nextCost = cost + counted[edge]! * weights[costClass[edge]!]! + bend
        if (nextCost < costs[next]! - 1e-9) {
          costs[next] = nextCost
          previous[next] = state
          planLengths[next] = planLength + length[edge]!
          heap.push(nextCost, next)
        }
      }
    }
    return best[node]!
  }

  planLengthTo(arrival: number): number {
    return this.#planLength[arrival]!
  }

  /** The arrivals on the way to one, without the start's. */
  wayTo(arrival: number): number[] {
    const way: number[] = []
    for (let at = arrival; at !== this.#start; at = this.#previous[at]!) way.push(at)
    return way.reverse()
  }

  /** How much of the way to an arrival runs on centre lines of corridors, mm. */
  axisLengthTo(arrival: number): number {
    const { firstEdge, arrival: arrivals, length, costClass, node } = this.#table
    let total = 0
    for (let at = arrival; at !== this.#start; ) {
      const before = this.#previous[at]!
      const from = before === this.#start ? this.#startNode : node[before]!
      let edge = firstEdge[from]!
      while (arrivals[edge] !== at) edge++
      if (costClass[edge] === AXIS) total += length[edge]!
      at = before
    }
    return total
  }
}

const AXIS = costClass('axis', false)

function weightsOf(profile: CostProfile): Float64Array {
  return Float64Array.from(
    LANE_KINDS.flatMap((kind) => [profile[kind], profile[kind] * profile.offAxis]),
  )
}

/**
 * A binary heap, least cost first. How it resolves equal costs decides among equally cheap
 * paths, so its moves are part of the result.
 */
class Heap {
  readonly #cost: number[] = []
  readonly #item: number[] = []

  get size(): number {
    return this.#item.length
  }

  push(cost: number, item: number): void {
    const costs = this.#cost
    const items = this.#item
    let at = items.length
    while (at > 0) {
      const parent = (at - 1) >> 1
      const parentCost = costs[parent]!
      if (parentCost <= cost) break
      costs[at] = parentCost
      items[at] = items[parent]!
      at = parent
    }
    costs[at] = cost
    items[at] = item
  }

  get leastCost(): number {
    return this.#cost[0]!
  }

  /** Removes and returns the item of the least cost. */
  pop(): number {
    const costs = this.#cost
    const items = this.#item
    const top = items[0]!
    const cost = costs.pop()!
    const item = items.pop()!
    const size = items.length
    if (size === 0) return top

    let at = 0
    while (true) {
      const left = 2 * at + 1
      const right = left + 1
      let least = at
      let leastCost = cost
      if (left < size && costs[left]! < leastCost) {
        least = left
        leastCost = costs[left]!
      }
      if (right < size && costs[right]! < leastCost) {
        least = right
        leastCost = costs[right]!
      }
      if (least === at) break
      costs[at] = leastCost
      items[at] = items[least]!
      at = least
    }
    costs[at] = cost
    items[at] = item
    return top
  }
}

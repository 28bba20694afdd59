// The cheapest paths from one node of a lane network, found as far as they are asked for.
// A state is an arrival: a node together with the direction in which the path came, since every
// turn costs. Arrivals are numbered by the network, so memory grows with its edges alone.

import type { LaneKind } from './lane-graph.ts'
import { costClass, LANE_KINDS, type LaneTable } from './lane-table.ts'

/** Cost of each kind of edge per millimetre, and of turning. */
export interface CostProfile extends Record<LaneKind, number> {
  /** Factor for edges beside a centre line that they could follow. */
  offAxis: number
  /** Added each time the path changes direction. */
  bend: number
}

/**
 * Costs are counted in these parts of a millimetre. Otherwise two ways round a room that are equally
 * long would differ by the noise of their coordinates, and a moved flat would get the other one.
 */
const PARTS_PER_MM = 1024

export class LaneSearch {
  /** Plan length up to each arrival, mm. */
  readonly planLength: Float64Array
  /** How much of it runs on centre lines of corridors. */
  readonly axisLength: Float64Array
  /** Whether the search has come to an edge beside a centre line. */
  metOffAxis = false

  readonly #table: LaneTable
  readonly #startNode: number
  /** Number of the start's own arrival, which has no direction. */
  readonly #start: number
  readonly #weights: Float64Array
  readonly #bend: number
  readonly #cost: Float64Array
  /** The arrival before each arrival; −1 before the start. */
  readonly #previous: Int32Array
  readonly #settled: Uint8Array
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
    this.planLength = new Float64Array(arrivals + 1)
    this.axisLength = new Float64Array(arrivals + 1)
    this.#cost = new Float64Array(arrivals + 1).fill(Number.POSITIVE_INFINITY)
    this.#previous = new Int32Array(arrivals + 1).fill(-1)
    this.#settled = new Uint8Array(arrivals + 1)
    this.#best = new Int32Array(table.firstEdge.length - 1).fill(-1)
    this.#cost[arrivals] = 0
    this.#heap.push(0, arrivals)
  }

  /** The cheapest arrival at the node, or −1 where no path leads. */
  reach(node: number): number {
    while (this.#best[node]! < 0 && this.#heap.size > 0) this.#settle(this.#heap.pop())
    return this.#best[node]!
  }

  /** The arrivals on the way to one, without the start's. */
  wayTo(arrival: number): number[] {
    const way: number[] = []
    for (let at = arrival; at !== this.#start; at = this.#previous[at]!) way.push(at)
    return way.reverse()
  }

  #settle(state: number): void {
    if (this.#settled[state]) return
    this.#settled[state] = 1

    const { firstEdge, arrival, length, costClass, node: nodeOf, direction } = this.#table
    const isStart = state === this.#start
    const node = isStart ? this.#startNode : nodeOf[state]!
    const cameBy = isStart ? -1 : direction[state]!
    if (this.#best[node]! < 0) this.#best[node] = state

    const cost = this.#cost[state]!
    for (let edge = firstEdge[node]!; edge < firstEdge[node + 1]!; edge++) {
      const next = arrival[edge]!
      const edgeClass = costClass[edge]!
      if (edgeClass & 1) this.metOffAxis = true
      if (this.#settled[next]) continue

      const bend = cameBy < 0 || cameBy === direction[next]! ? 0 : this.#bend
      const len = length[edge]!
      const counted = Math.round(len * PARTS_PER_MM) / PARTS_PER_MM
      const nextCost = cost + counted * this.#weights[edgeClass]! + bend
      if (nextCost < this.#cost[next]! - 1e-9) {
        this.#cost[next] = nextCost
        this.#previous[next] = state
        this.planLength[next] = this.planLength[state]! + len
        this.axisLength[next] = this.axisLength[state]! + (edgeClass === AXIS ? len : 0)
        this.#heap.push(nextCost, next)
      }
    }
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

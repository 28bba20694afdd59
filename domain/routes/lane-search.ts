// The cheapest paths from one node of a lane network to others.
// A state is an arrival: a node together with the direction in which the path came, since every
// turn costs. Arrivals are numbered by the network, so memory grows with its edges alone.

import type { LaneKind } from './lane-graph.ts'
import type { OrthoNetwork } from './lane-network.ts'

/** Cost of each kind of edge per millimetre, and of turning. */
export interface CostProfile extends Record<LaneKind, number> {
  /** Factor for edges beside a centre line that they could follow. */
  offAxis: number
  /** Added each time the path changes direction. */
  bend: number
}

export interface LaneSearch {
  /** The cheapest arrival at each node; −1 where no path leads. */
  best: Int32Array
  /** The arrival before each arrival; −1 before the start. */
  previous: Int32Array
  /** Plan length up to each arrival, mm. */
  planLength: Float64Array
  /** Number of the start's own arrival, which has no direction. */
  start: number
}

/** Stops as soon as all targets are reached; without targets it reaches all it can. */
export function searchLanes(
  network: OrthoNetwork,
  startNode: number,
  profile: CostProfile,
  targets: ReadonlySet<number> | null,
): LaneSearch {
  const { nodes, edges, arrivals } = network
  const start = arrivals.length
  const cost = new Float64Array(start + 1).fill(Number.POSITIVE_INFINITY)
  const planLength = new Float64Array(start + 1)
  const previous = new Int32Array(start + 1).fill(-1)
  const settled = new Uint8Array(start + 1)
  const best = new Int32Array(nodes.length).fill(-1)
  let remaining = targets ? targets.size : nodes.length

  const heap = new Heap()
  cost[start] = 0
  heap.push(0, start)
  while (heap.size > 0 && remaining > 0) {
    const state = heap.pop()
    if (settled[state]) continue
    settled[state] = 1

    const node = state === start ? startNode : arrivals[state]!.node
    const direction = state === start ? -1 : arrivals[state]!.dir
    if (best[node]! < 0) {
      best[node] = state
      if (!targets || targets.has(node)) remaining--
    }

    for (const edge of edges[node]!) {
      const next = edge.arrival
      if (settled[next]) continue

      const bend = direction < 0 || direction === edge.dir ? 0 : profile.bend
      const weight = profile[edge.kind] * (edge.offAxis ? profile.offAxis : 1)
      const nextCost = cost[state]! + edge.len * weight + bend
      if (nextCost < cost[next]! - 1e-9) {
        cost[next] = nextCost
        previous[next] = state
        planLength[next] = planLength[state]! + edge.len
        heap.push(nextCost, next)
      }
    }
  }
  return { best, previous, planLength, start }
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
    let at = this.#item.length
    this.#cost.push(cost)
    this.#item.push(item)
    while (at > 0) {
      const parent = (at - 1) >> 1
      if (this.#cost[parent]! <= cost) break
      this.#swap(at, parent)
      at = parent
    }
  }

  /** Removes and returns the item of the least cost. */
  pop(): number {
    const top = this.#item[0]!
    const lastCost = this.#cost.pop()!
    const lastItem = this.#item.pop()!
    if (this.size === 0) return top

    this.#cost[0] = lastCost
    this.#item[0] = lastItem
    let at = 0
    while (true) {
      const left = 2 * at + 1
      const right = left + 1
      let least = at
      if (left < this.size && this.#cost[left]! < this.#cost[least]!) least = left
      if (right < this.size && this.#cost[right]! < this.#cost[least]!) least = right
      if (least === at) return top
      this.#swap(at, least)
      at = least
    }
  }

  #swap(a: number, b: number): void {
    const cost = this.#cost[a]!
    const item = this.#item[a]!
    this.#cost[a] = this.#cost[b]!
    this.#item[a] = this.#item[b]!
    this.#cost[b] = cost
    this.#item[b] = item
  }
}

// A lane network as flat arrays, the form in which searches read it: a phone goes through tens of
// thousands of edges for one flat.

import type { Arrival, LaneEdge, LaneKind } from './lane-graph.ts'

export interface LaneTable {
  /** The edges that leave node n are those from firstEdge[n] up to firstEdge[n + 1]. */
  firstEdge: Int32Array
  /** Of each edge: number of arriving by it, millimetres, and the class that it costs by. */
  arrival: Int32Array
  length: Float64Array
  costClass: Uint8Array
  /** Of each arrival: its node and direction. */
  node: Int32Array
  direction: Int32Array
}

/** The kinds in the order of their cost classes: two for each, the second beside a centre line. */
export const LANE_KINDS: readonly LaneKind[] = [
  'lane',
  'axis',
  'inner',
  'across',
  'stub',
  'door',
  'free',
]

export function laneTable(
  edges: readonly (readonly LaneEdge[])[],
  arrivals: readonly Arrival[],
): LaneTable {
  const flat = edges.flat()
  const firstEdge = new Int32Array(edges.length + 1)
  edges.forEach((leaving, node) => {
    firstEdge[node + 1] = firstEdge[node]! + leaving.length
  })
  return {
    firstEdge,
    arrival: Int32Array.from(flat, (edge) => edge.arrival),
    length: Float64Array.from(flat, (edge) => edge.len),
    costClass: Uint8Array.from(flat, (edge) => costClass(edge.kind, edge.offAxis)),
    node: Int32Array.from(arrivals, (arrival) => arrival.node),
    direction: Int32Array.from(arrivals, (arrival) => arrival.dir),
  }
}

export function costClass(kind: LaneKind, offAxis: boolean): number {
  return 2 * LANE_KINDS.indexOf(kind) + (offAxis ? 1 : 0)
}

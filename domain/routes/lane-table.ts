// A lane network as flat arrays, the form in which searches read it: a phone goes through tens of
// thousands of edges for one flat.

import type { Arrival, LaneEdge, LaneKind } from './lane-graph.ts'

export interface LaneTable {
  /** The edges that leave node n are those from firstEdge[n] up to firstEdge[n + 1]. */
  firstEdge: Int32Array
  /** Of each edge: the number of arriving by it, its millimetres, and the class that it costs by. */
  arrival: Int32Array
  length: Float64Array
  /** The length for which it costs, without noise. */
  counted: Float64Array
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

/**
 * Costs are counted in these parts of a millimetre. Otherwise two ways round a room that are equally
 * long would differ by the noise of their coordinates, and a moved flat would get the other one.
 */
const PARTS_PER_MM = 1024

export function laneTable(
  edges: readonly (readonly LaneEdge[])[],
  arrivals: readonly Arrival[],
): LaneTable {
  const count = edges.reduce((sum, leaving) => sum + leaving.length, 0)
  const table: LaneTable = {
    firstEdge: new Int32Array(edges.length + 1),
    arrival: new Int32Array(count),
    length: new Float64Array(count),
    counted: new Float64Array(count),
    costClass: new Uint8Array(count),
    node: new Int32Array(arrivals.length),
    direction: new Int32Array(arrivals.length),
  }
  let i = 0
  for (const [node, leaving] of edges.entries()) {
    for (const { arrival, len, kind, offAxis } of leaving) {
      table.arrival[i] = arrival
      table.length[i] = len
      table.counted[i] = Math.round(len * PARTS_PER_MM) / PARTS_PER_MM
      table.costClass[i] = costClass(kind, offAxis)
      i++
    }
    table.firstEdge[node + 1] = i
  }
  for (const [number, { node, dir }] of arrivals.entries()) {
    table.node[number] = node
    table.direction[number] = dir
  }
  return table
}

export function costClass(kind: LaneKind, offAxis: boolean): number {
  return 2 * LANE_KINDS.indexOf(kind) + (offAxis ? 1 : 0)
}

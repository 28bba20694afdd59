// A lane network as flat arrays, the form in which searches read it: for one flat they go through
// tens of thousands of edges.

export const LANE_KINDS = ['lane', 'axis', 'inner', 'across', 'stub', 'door', 'free'] as const

/**
 * lane: along a wall. axis: on the centre line of a corridor. inner: elsewhere in a corridor.
 * across: over the floor of another room. stub: from a wall point to its lane. door: through a
 * doorway. free: straight between two points of a slanted room.
 */
export type LaneKind = (typeof LANE_KINDS)[number]

export interface LaneTable {
  /** The edges that leave node n are those from firstEdge[n] up to firstEdge[n + 1]. */
  firstEdge: Int32Array
  /** Of each edge: the number of arriving by it. */
  arrival: Int32Array
  /** Of each edge: millimetres on the plan. */
  length: Float64Array
  /** Of each edge: the length for which it costs. */
  counted: Float64Array
  /** Of each edge: twice the index of its kind, and one more beside a centre line. */
  costClass: Uint8Array
  /** Of each arrival: the node, and the index of the direction in which one comes. */
  node: Int32Array
  direction: Int32Array
}

export function costClass(kind: LaneKind, offAxis: boolean): number {
  return 2 * LANE_KINDS.indexOf(kind) + (offAxis ? 1 : 0)
}

export interface LaneEdge {
  to: number
  /** Millimetres on the plan. */
  len: number
  kind: LaneKind
  /** Beside the centre line that it could follow. */
  offAxis: boolean
  /** Index of its direction. */
  dir: number
}

/** The edges that leave each node. */
export function laneEdges(table: LaneTable): LaneEdge[][] {
  const nodes = Array.from({ length: table.firstEdge.length - 1 }, (_, node) => node)
  return nodes.map((node) => {
    const edges: LaneEdge[] = []
    for (let edge = table.firstEdge[node]!; edge < table.firstEdge[node + 1]!; edge++) {
      const arrival = table.arrival[edge]!
      const edgeClass = table.costClass[edge]!
      edges.push({
        to: table.node[arrival]!,
        len: table.length[edge]!,
        kind: LANE_KINDS[edgeClass >> 1]!,
        offAxis: edgeClass % 2 === 1,
        dir: table.direction[arrival]!,
      })
    }
    return edges
  })
}

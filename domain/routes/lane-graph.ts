// The graph of a flat's cable lanes: nodes on the plan, edges both ways, shared directions.
// A path pays for every turn, so a search tells apart from where it arrived at a node. Such
// arrivals are numbered here, only those that an edge can make: a flat with slanted rooms has
// thousands of directions, and nodes × directions would fill a phone's memory.

import { distance, type Vec2 } from '../room/geometry.ts'

/**
 * lane: along a wall. axis: on the centre line of a corridor. inner: elsewhere in a corridor.
 * across: over the floor of another room. stub: from a wall point to its lane. door: through a
 * doorway. free: straight between two points of a slanted room.
 */
export type LaneKind = 'lane' | 'axis' | 'inner' | 'across' | 'stub' | 'door' | 'free'

export interface LaneNode {
  p: Vec2
  roomId: string
}

export interface LaneEdge {
  to: number
  /** Millimetres on the plan. */
  len: number
  kind: LaneKind
  /** Beside the centre line that it could follow. */
  offAxis: boolean
  /** Index of its direction in `dirs`. */
  dir: number
  /** Number of arriving at `to` in this direction. */
  arrival: number
}

export interface Arrival {
  node: number
  dir: number
}

/** Directions that differ by less are one. */
const SAME_DIRECTION = 1e-6

/** Width of the buckets in which directions are looked up by their x. */
const BUCKET = 1e-5

export class LaneGraph {
  readonly nodes: LaneNode[] = []
  /** Edges that leave the node of the same index, in the order they were added. */
  readonly edges: LaneEdge[][] = []
  readonly dirs: Vec2[] = []
  readonly arrivals: Arrival[] = []
  /** Arrival numbers of each node. */
  readonly #arrivalsAt: number[][] = []
  readonly #dirBuckets = new Map<number, number[]>()

  addNode(p: Vec2, roomId: string): number {
    this.nodes.push({ p, roomId })
    this.edges.push([])
    this.#arrivalsAt.push([])
    return this.nodes.length - 1
  }

  /** Joins two nodes both ways. Nodes on one spot are joined only when `fallback` gives a way. */
  link(a: number, b: number, kind: LaneKind, offAxis = false, fallback?: Vec2): void {
    const from = this.nodes[a]!.p
    const to = this.nodes[b]!.p
    const len = distance(from, to)
    const onOneSpot = len < 1e-6
    if (onOneSpot && !fallback) return

    const along =
      onOneSpot && fallback ? fallback : { x: (to.x - from.x) / len, y: (to.y - from.y) / len }
    const x = clean(along.x)
    const y = clean(along.y)
    this.#addEdge(a, b, len, kind, offAxis, this.#dirIndex(x, y))
    this.#addEdge(b, a, len, kind, offAxis, this.#dirIndex(0 - x, 0 - y))
  }

  #addEdge(
    from: number,
    to: number,
    len: number,
    kind: LaneKind,
    offAxis: boolean,
    dir: number,
  ): void {
    const arrival = this.#arrivalIndex(to, dir)
    this.edges[from]!.push({ to, len, kind, offAxis, dir, arrival })
  }

  #arrivalIndex(node: number, dir: number): number {
    const known = this.#arrivalsAt[node]!
    const found = known.find((index) => this.arrivals[index]!.dir === dir)
    if (found !== undefined) return found

    this.arrivals.push({ node, dir })
    known.push(this.arrivals.length - 1)
    return this.arrivals.length - 1
  }

  /** The first known direction that is the same, else a new one. */
  #dirIndex(x: number, y: number): number {
    const low = Math.floor((x - SAME_DIRECTION) / BUCKET)
    const high = Math.floor((x + SAME_DIRECTION) / BUCKET)
    const found = Math.min(
      this.#findDir(low, x, y),
      high === low ? Number.POSITIVE_INFINITY : this.#findDir(high, x, y),
    )
    if (found < this.dirs.length) return found

    const index = this.dirs.push({ x, y }) - 1
    const bucket = Math.floor(x / BUCKET)
    const known = this.#dirBuckets.get(bucket)
    if (known) known.push(index)
    else this.#dirBuckets.set(bucket, [index])
    return index
  }

  #findDir(bucket: number, x: number, y: number): number {
    const found = this.#dirBuckets.get(bucket)?.find((index) => {
      const dir = this.dirs[index]!
      return Math.abs(dir.x - x) <= SAME_DIRECTION && Math.abs(dir.y - y) <= SAME_DIRECTION
    })
    return found ?? Number.POSITIVE_INFINITY
  }
}

/** Noise beside an axis is no direction of its own. */
function clean(component: number): number {
  return Math.abs(component) < 1e-9 ? 0 : component
}

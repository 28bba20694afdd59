// Collects the nodes and edges of a flat's cable lanes. Every link leads both ways.
// A path pays for every turn, so a search tells apart from where it arrived at a node. Such
// arrivals are numbered here, only those that an edge can make: a flat with slanted rooms has
// thousands of directions, and nodes × directions would fill a phone's memory.

import { distance, type Vec2 } from '../room/geometry.ts'
import { costClass, type LaneKind, type LaneTable } from './lane-table.ts'

export interface LaneNode {
  p: Vec2
  roomId: string
}

/** Directions that differ by less are one. */
const SAME_DIRECTION = 1e-6

/** Width of the buckets in which directions are looked up by their x. */
const BUCKET = 1e-5

/**
 * Costs are counted in these parts of a millimetre. Otherwise two ways round a room that are equally
 * long would differ by the noise of their coordinates, and a moved flat would get the other one.
 */
const PARTS_PER_MM = 1024

export class LaneGraph {
  readonly nodes: LaneNode[] = []
  /** Unit vectors, each once. */
  readonly dirs: Vec2[] = []
  readonly #dirBuckets = new Map<number, number[]>()

  /** Of each edge; the two edges of a link follow one another. */
  readonly #from: number[] = []
  readonly #arrival: number[] = []
  /** Of each link. */
  readonly #length: number[] = []
  readonly #costClass: number[] = []

  /** Of each arrival. */
  readonly #arrivalNode: number[] = []
  readonly #arrivalDir: number[] = []
  /** Arrival numbers of each node. */
  readonly #arrivalsAt: number[][] = []

  addNode(p: Vec2, roomId: string): number {
    this.#arrivalsAt.push([])
    return this.nodes.push({ p, roomId }) - 1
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
    this.#from.push(a, b)
    this.#arrival.push(this.#arrivalAt(b, this.#dirIndex(x, y)))
    this.#arrival.push(this.#arrivalAt(a, this.#dirIndex(0 - x, 0 - y)))
    this.#length.push(len)
    this.#costClass.push(costClass(kind, offAxis))
  }

  /** All edges, those that leave one node together and in the order in which they were added. */
  table(): LaneTable {
    const count = this.#from.length
    const firstEdge = new Int32Array(this.nodes.length + 1)
    for (const node of this.#from) firstEdge[node + 1]!++
    for (let node = 0; node < this.nodes.length; node++) firstEdge[node + 1]! += firstEdge[node]!

    const table: LaneTable = {
      firstEdge,
      arrival: new Int32Array(count),
      length: new Float64Array(count),
      counted: new Float64Array(count),
      costClass: new Uint8Array(count),
      node: Int32Array.from(this.#arrivalNode),
      direction: Int32Array.from(this.#arrivalDir),
    }
    const next = firstEdge.slice()
    for (let i = 0; i < count; i++) {
      const edge = next[this.#from[i]!]!++
      const length = this.#length[i >> 1]!
      table.arrival[edge] = this.#arrival[i]!
      table.length[edge] = length
      table.counted[edge] = Math.round(length * PARTS_PER_MM) / PARTS_PER_MM
      table.costClass[edge] = this.#costClass[i >> 1]!
    }
    return table
  }

  /** Number of arriving at the node in this direction. */
  #arrivalAt(node: number, dir: number): number {
    const known = this.#arrivalsAt[node]!
    for (const arrival of known) if (this.#arrivalDir[arrival] === dir) return arrival

    this.#arrivalNode.push(node)
    const arrival = this.#arrivalDir.push(dir) - 1
    known.push(arrival)
    return arrival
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
    for (const index of this.#dirBuckets.get(bucket) ?? []) {
      const dir = this.dirs[index]!
      const isSame = Math.abs(dir.x - x) <= SAME_DIRECTION && Math.abs(dir.y - y) <= SAME_DIRECTION
      if (isSame) return index
    }
    return Number.POSITIVE_INFINITY
  }
}

/** Noise beside an axis is no direction of its own. */
function clean(component: number): number {
  return Math.abs(component) < 1e-9 ? 0 : component
}

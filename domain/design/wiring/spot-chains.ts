// In which chains the spots of one switch key hang on their junction box, with the least cable.
//
//   □───●───●───●      0 is the box, the spots are 1 to n. Every further chain costs as much as
//   └───●───●          EXTRA_CHAIN_MM of cable, for one more cable end in the box.
//
// Up to EXACT_MAX spots the answer is the best there is. Beyond, spots are hung greedily and then
// moved one by one while that saves cable.

/** Spots in the order in which the cable reaches them from the box. */
export type Chain = readonly number[]

/** Millimetres from one node to another, infinite where no way leads. Directions may differ. */
export type Distances = readonly (readonly number[])[]

export const EXTRA_CHAIN_MM = 300
export const EXACT_MAX = 12

const MAX_MOVES = 50
/** By how much a move must shorten the cable. */
const MOVE_MARGIN = 1e-6
/** Lengths that differ by less count as equal, and the one found first stays. */
const SAME_LENGTH = 1e-9

/** Null when some spot cannot be reached. */
export function spotChains(
  n: number,
  distance: (from: number, to: number) => number | null | undefined,
): Chain[] | null {
  if (n <= 0) return []

  const nodes = Array.from({ length: n + 1 }, (_, i) => i)
  const distances = nodes.map((from) =>
    nodes.map((to) => (from === to ? 0 : finite(distance(from, to)))),
  )
  const isReached = (spot: number): boolean =>
    nodes.some((from) => from !== spot && Number.isFinite(distances[from]![spot]))
  if (!nodes.slice(1).every(isReached)) return null

  if (n <= EXACT_MAX) return bestChains(n, distances)
  const chains = greedyChains(n, distances)
  return chains && moveSpots(chains, distances)
}

function finite(value: number | null | undefined): number {
  return Number.isFinite(value) ? value! : Number.POSITIVE_INFINITY
}

/** Millimetres of cable, with what the further chains cost. */
export function cost(chains: readonly Chain[], distances: Distances): number {
  let total = EXTRA_CHAIN_MM * Math.max(0, chains.length - 1)
  for (const chain of chains) {
    let before = 0
    for (const spot of chain) {
      total += distances[before]![spot]!
      before = spot
    }
  }
  return total
}

/** Shortest ways from the box through sets of spots; spot k is bit k − 1 of a set. */
class ChainTable {
  readonly #n: number
  /** By set and last spot: the shortest way through the whole set that ends there. */
  readonly #length: Float64Array
  /** The spot before the last one on that way; 0 for the box. */
  readonly #before: Uint16Array
  /** By set: the shortest way through it, wherever it ends. */
  readonly shortest: Float64Array
  readonly #end: Uint16Array

  constructor(n: number, distances: Distances) {
    const sets = 1 << n
    this.#n = n
    this.#length = new Float64Array(sets * n).fill(Number.POSITIVE_INFINITY)
    this.#before = new Uint16Array(sets * n)
    this.shortest = new Float64Array(sets).fill(Number.POSITIVE_INFINITY)
    this.#end = new Uint16Array(sets)

    for (let spot = 1; spot <= n; spot++) {
      this.#length[bit(spot) * n + spot - 1] = distances[0]![spot]!
    }
    for (let set = 1; set < sets; set++) {
      for (let last = 1; last <= n; last++) {
        const length = this.#length[set * n + last - 1]!
        if (length === Number.POSITIVE_INFINITY) continue

        if (length < this.shortest[set]! - SAME_LENGTH) {
          this.shortest[set] = length
          this.#end[set] = last
        }
        this.#extend(set, last, length, distances[last]!)
      }
    }
  }

  #extend(set: number, last: number, length: number, fromLast: readonly number[]): void {
    for (let next = 1; next <= this.#n; next++) {
      if (set & bit(next)) continue

      const way = (set | bit(next)) * this.#n + next - 1
      const extended = length + fromLast[next]!
      if (extended < this.#length[way]! - SAME_LENGTH) {
        this.#length[way] = extended
        this.#before[way] = last
      }
    }
  }

  /** The shortest way through the set, from the box on. */
  chain(set: number): Chain {
    const chain: number[] = []
    let rest = set
    for (let spot = this.#end[set]!; spot > 0; ) {
      chain.push(spot)
      const before = this.#before[rest * this.#n + spot - 1]!
      rest ^= bit(spot)
      spot = before
    }
    return chain.reverse()
  }
}

function bit(spot: number): number {
  return 1 << (spot - 1)
}

function bestChains(n: number, distances: Distances): Chain[] | null {
  const table = new ChainTable(n, distances)
  const all = (1 << n) - 1
  const total = new Float64Array(all + 1).fill(Number.POSITIVE_INFINITY)
  const firstChain = new Uint32Array(all + 1)
  total[0] = -EXTRA_CHAIN_MM

  for (let set = 1; set <= all; set++) {
    // The chain through spot 1 is taken off first, so that it is in no other set that remains.
    if (set & 1 && set !== all) continue

    const lowest = set & -set
    const others = set ^ lowest
    for (let part = others; ; part = (part - 1) & others) {
      const chain = part | lowest
      const sum = table.shortest[chain]! + EXTRA_CHAIN_MM + total[set ^ chain]!
      if (sum < total[set]! - SAME_LENGTH) {
        total[set] = sum
        firstChain[set] = chain
      }
      if (part === 0) break
    }
  }
  if (total[all] === Number.POSITIVE_INFINITY) return null

  const chains: Chain[] = []
  for (let rest = all; rest > 0; rest ^= firstChain[rest]!) {
    chains.push(table.chain(firstChain[rest]!))
  }
  return chains.sort((a, b) => a[0]! - b[0]!)
}

/** Hangs the nearest spot each time: on a chain's end, or on the box as a chain of its own. */
function greedyChains(n: number, distances: Distances): Chain[] | null {
  const chains: number[][] = []
  const pending = new Set(Array.from({ length: n }, (_, i) => i + 1))
  while (pending.size > 0) {
    let least = Number.POSITIVE_INFINITY
    let nearest = 0
    let onto: number[] | null = null
    for (const spot of pending) {
      const alone = distances[0]![spot]! + (chains.length > 0 ? EXTRA_CHAIN_MM : 0)
      if (alone < least) {
        least = alone
        nearest = spot
        onto = null
      }
      for (const chain of chains) {
        const appended = distances[chain.at(-1)!]![spot]!
        if (appended < least) {
          least = appended
          nearest = spot
          onto = chain
        }
      }
    }
    if (least === Number.POSITIVE_INFINITY) return null

    if (onto) onto.push(nearest)
    else chains.push([nearest])
    pending.delete(nearest)
  }
  return chains
}

function moveSpots(start: readonly Chain[], distances: Distances): Chain[] {
  let chains = [...start]
  for (let move = 0; move < MAX_MOVES; move++) {
    const better = firstBetterMove(chains, distances)
    if (!better) break
    chains = better
  }
  return chains
}

/** The chains with the first spot that can save cable in its best place; null when none can. */
function firstBetterMove(chains: readonly Chain[], distances: Distances): Chain[] | null {
  const current = cost(chains, distances)
  for (const spot of chains.flat()) {
    const without = chains
      .map((chain) => chain.filter((other) => other !== spot))
      .filter((chain) => chain.length > 0)
    let best: Chain[] | null = null
    let least = current - MOVE_MARGIN
    for (const moved of placesFor(spot, without)) {
      const total = cost(moved, distances)
      if (total < least) {
        least = total
        best = moved
      }
    }
    if (best) return best
  }
  return null
}

/** The chains with the spot in every place of every chain, and last in a chain of its own. */
function* placesFor(spot: number, chains: readonly Chain[]): Generator<Chain[]> {
  for (const chain of chains) {
    for (let place = 0; place <= chain.length; place++) {
      const longer = [...chain.slice(0, place), spot, ...chain.slice(place)]
      yield chains.map((other) => (other === chain ? longer : other))
    }
  }
  yield [...chains, [spot]]
}

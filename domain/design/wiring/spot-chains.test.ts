/*
 * Checks that `spotChains` hangs each spot once and with little cable, on both of its ways: the
 * exact search up to EXACT_MAX spots and the greedy one with later moves beyond. Small cases name
 * the expected chains. For random distances only the cost is compared with that of all possible
 * ways, since different chains may cost the same.
 */
import { describe, expect, it } from 'vitest'
import { type Chain, cost, EXACT_MAX, spotChains } from './spot-chains.ts'

/** The box at 0 and spots 1, 2, … at these places of a line. */
function onLine(...places: number[]) {
  const nodes = [0, ...places]
  return (from: number, to: number): number => Math.abs(nodes[from]! - nodes[to]!)
}

/** Two spots a metre from the box and this far from each other. */
function pair(apart: number) {
  // One chain costs 1000 + `apart`, two cost 2000 + EXTRA_CHAIN_MM = 2300. So 1300 apart is the
  // tie, and the single chain stays because the search tries it first.
  return (from: number, to: number): number => (from === 0 || to === 0 ? 1000 : apart)
}

/** Distances that look random, the same on each run. */
function scattered(n: number, seed: number) {
  const at = Array.from({ length: n + 1 }, (_, i) => [
    (Math.imul(i + 1, 7919 * seed) >>> 0) % 5003,
    (Math.imul(i + 3, 104729 * seed) >>> 0) % 4001,
  ])
  // Distances are whole numbers, so costs can be compared exactly.
  return (from: number, to: number): number =>
    Math.abs(at[from]![0]! - at[to]![0]!) + Math.abs(at[from]![1]! - at[to]![1]!)
}

function costOf(chains: readonly Chain[] | null, n: number, distance = onLine()): number {
  const nodes = Array.from({ length: n + 1 }, (_, i) => i)
  return cost(
    chains!,
    nodes.map((from) => nodes.map((to) => distance(from, to))),
  )
}

describe('spotChains', () => {
  it.each([
    ['hangs nothing without spots', 0, pair(1), []],
    ['reaches a single spot', 1, pair(1), [[1]]],
    ['goes on to a spot nearby', 2, pair(500), [[2, 1]]],
    ['starts again at the box for a spot on its other side', 2, pair(2000), [[1], [2]]],
    ['keeps one chain where two cost the same', 2, pair(1300), [[2, 1]]],
    ['reaches spots on a line one after another', 4, onLine(900, 300, 1200, 600), [[2, 4, 1, 3]]],
    [
      'takes each way in its own direction',
      2,
      (i: number, j: number) => [0, 9, 1][i]! + j,
      [[2, 1]],
    ],
  ])('%s', (_, n, distance, chains) => {
    expect(spotChains(n, distance)).toEqual(chains)
  })

  // Null, undefined and NaN all count as infinite. In the first case the spots still reach each
  // other, so the check of single spots passes and only the search finds no total. The case of 14
  // is beyond EXACT_MAX but fails that check before any greedy step.
  it.each([
    ['the box reaches none', 2, (from: number) => (from === 0 ? null : 10)],
    ['a spot is out of reach', 3, (_: number, to: number) => (to === 3 ? undefined : 10)],
    ['distances are no numbers', 1, () => Number.NaN],
    ['one of many is out of reach', 14, (_: number, to: number) => (to === 3 ? null : 10)],
  ])('finds no chains when %s', (_, n, distance) => {
    expect(spotChains(n, distance)).toBeNull()
  })

  it('finds the least cable of all ways to hang five spots', () => {
    for (let seed = 1; seed <= 20; seed++) {
      const distance = scattered(5, seed)
      const least = Math.min(...allWays(5).map((way) => costOf(way, 5, distance)))
      expect(costOf(spotChains(5, distance), 5, distance)).toBe(least)
    }
  })

  it('hangs every one of many spots once, close to the least cable', () => {
    // 5 and 16 share no factor, so the 16 spots take each place from 400 to 6400 once, out of
    // order. One chain outward costs 6400.
    const places = Array.from({ length: EXACT_MAX + 4 }, (_, i) => 400 * (1 + ((i * 5) % 16)))
    const chains = spotChains(places.length, onLine(...places))!
    expect(chains.flat().sort((a, b) => a - b)).toEqual(places.map((_, i) => i + 1))
    expect(costOf(chains, places.length, onLine(...places))).toBe(6400)
  })

  it('goes back for a spot that the nearest way passed by', () => {
    // A row of spots 100 apart, and one 150 beside the second of them.
    const row = Array.from({ length: EXACT_MAX + 1 }, (_, i) => [100 * (i + 1), 0])
    const at = [[0, 0], ...row, [220, 150]]
    const distance = (from: number, to: number): number =>
      Math.abs(at[from]![0]! - at[to]![0]!) + Math.abs(at[from]![1]! - at[to]![1]!)
    const chains = spotChains(EXACT_MAX + 2, distance)!
    // The greedy pass hangs the row first and then spot 14 on the box, for 370 + 300. Moving it
    // between 2 and 3 costs 170 + 230 − 100 = 300 instead.
    expect(chains).toEqual([[1, 2, 14, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13]])
    expect(costOf(chains, EXACT_MAX + 2, distance)).toBe(1300 + 300)
  })
})

/** All orders of the spots, cut into chains in all ways. */
function allWays(n: number): Chain[][] {
  // One empty way, not none, or there would be nothing to extend.
  if (n === 0) return [[]]
  // Spot n goes into each gap of each chain or into a chain of its own, so no way comes up twice.
  // Two spots give 3 ways, five give 501.
  return allWays(n - 1).flatMap((way) => [
    ...way.flatMap((chain, i) =>
      Array.from({ length: chain.length + 1 }, (_, place) =>
        way.map((other, j) =>
          j === i ? [...chain.slice(0, place), n, ...chain.slice(place)] : other,
        ),
      ),
    ),
    [...way, [n]],
  ])
}

// Moves the corners of a room until they agree best with what was measured: a weighted
// least-squares fit by the Levenberg-Marquardt method. Millimetres and radians.
// Corner 0 stays at the origin and corner 1 on the x axis, so that the outline can neither slide
// nor turn; the unknowns are the other coordinates: x1, x2, y2, x3, y3, …
// The constants and the order of the terms decide a room's status: change none of them lightly.

import { type Polygon, type Vec2, wrapPi } from './geometry.ts'
import { type Matrix, rank, solveLinear, zeroRow, zeros } from './linear-algebra.ts'

/** One item to agree with: the distance of two corners, or the angle at the middle one of three. */
export interface Term {
  corners: readonly [number, number] | readonly [before: number, at: number, after: number]
  target: number
  /** The miss that counts as 1. */
  unit: number
  /** Measured, not assumed. */
  hard: boolean
}

/** The coordinates of all corners: x0, y0, x1, y1, … */
type Places = readonly number[]

const MAX_ROUNDS = 200
const MAX_TRIES = 20
/** From this sum of squared misses down, the outline agrees with every item. */
const PERFECT = 1e-12

/**
 * Whether the terms settle every corner of an outline that lies near this one. A slope below `hold`
 * times the steepest one counts as none.
 */
export function settlesOutline(terms: readonly Term[], corners: Polygon, hold?: number): boolean {
  return rank(jacobian(terms, pack(corners)), hold) >= unknowns(corners.length)
}

/** The corners that miss the terms least, starting from the given ones. */
export function fitOutline(terms: readonly Term[], corners: Polygon): Vec2[] {
  let places = pack(corners)
  let misses = missesAt(places, terms)
  let cost = sumOfSquares(misses)
  let damping = 1e-3

  for (let round = 0; round < MAX_ROUNDS && cost > PERFECT; round++) {
    const { A, b } = normalEquations(jacobian(terms, places), misses)

    let improved = false
    for (let attempt = 0; attempt < MAX_TRIES && !improved; attempt++) {
      const step = solveLinear(damped(A, damping), b)
      if (!step) {
        damping *= 10
        continue
      }
      const nextPlaces = moved(places, step)
      const nextMisses = missesAt(nextPlaces, terms)
      const nextCost = sumOfSquares(nextMisses)
      // Written so that a cost that is no number counts as worse.
      if (!(nextCost < cost)) {
        damping *= 5
        continue
      }
      const converged = Math.sqrt(sumOfSquares(step)) < 1e-6 || cost - nextCost < 1e-14
      damping = Math.max(damping / 3, 1e-12)
      places = nextPlaces
      misses = nextMisses
      cost = nextCost
      if (converged) return unpack(places)
      improved = true
    }
    if (!improved) break
  }
  return unpack(places)
}

function pack(corners: Polygon): Places {
  return corners.flatMap(({ x, y }) => [x, y])
}

function unpack(places: Places): Vec2[] {
  const corners: Vec2[] = []
  for (let k = 0; k < places.length; k += 2) corners.push({ x: places[k]!, y: places[k + 1]! })
  return corners
}

function unknowns(corners: number): number {
  return 2 * corners - 3
}

/** The column of a coordinate among the unknowns, or −1 for the three that stay in place. */
function columnOf(coordinate: number): number {
  if (coordinate === 2) return 0
  return coordinate > 3 ? coordinate - 3 : -1
}

function moved(places: Places, step: readonly number[]): Places {
  return places.map((place, k) => {
    const column = columnOf(k)
    return column < 0 ? place : place + step[column]!
  })
}

function missesAt(places: Places, terms: readonly Term[]): number[] {
  return terms.map(({ corners: [a, b, c], target, unit }) => {
    const x = places[2 * b]! - places[2 * a]!
    const y = places[2 * b + 1]! - places[2 * a + 1]!
    if (c === undefined) return (Math.hypot(x, y) - target) / unit

    const nextX = places[2 * c]! - places[2 * b]!
    const nextY = places[2 * c + 1]! - places[2 * b + 1]!
    const interior = Math.PI - wrapPi(Math.atan2(nextY, nextX) - Math.atan2(y, x))
    return wrapPi(interior - target) / unit
  })
}

/** How fast each term's miss grows with each unknown: a row a term, a column an unknown. */
function jacobian(terms: readonly Term[], places: Places): Matrix {
  return terms.map(({ corners: [a, b, c], unit }) => {
    const row = zeroRow(unknowns(places.length / 2))
    if (c === undefined) {
      addStretch(row, places, a, b, 1 / unit)
    } else {
      addTurn(row, places, a, b, 1 / unit)
      addTurn(row, places, b, c, -1 / unit)
    }
    return row
  })
}

/** Adds how the distance from a to b grows. */
function addStretch(row: number[], places: Places, a: number, b: number, weight: number): void {
  const x = places[2 * b]! - places[2 * a]!
  const y = places[2 * b + 1]! - places[2 * a + 1]!
  const size = Math.hypot(x, y)
  if (size > 0) addSlope(row, a, b, (x / size) * weight, (y / size) * weight)
}

/** Adds how the direction from a to b turns. */
function addTurn(row: number[], places: Places, a: number, b: number, weight: number): void {
  const x = places[2 * b]! - places[2 * a]!
  const y = places[2 * b + 1]! - places[2 * a + 1]!
  const squared = x * x + y * y
  if (squared > 0) addSlope(row, a, b, (-y / squared) * weight, (x / squared) * weight)
}

/** What grows by (x, y) as b moves shrinks by as much as a does. */
function addSlope(row: number[], a: number, b: number, x: number, y: number): void {
  add(row, columnOf(2 * a), -x)
  add(row, columnOf(2 * a + 1), -y)
  add(row, columnOf(2 * b), x)
  add(row, columnOf(2 * b + 1), y)
}

function add(row: number[], column: number, value: number): void {
  if (column >= 0) row[column]! += value
}

/** The system A x = b whose solution undoes the misses as far as straight lines tell. */
function normalEquations(J: Matrix, misses: readonly number[]): { A: Matrix; b: number[] } {
  const size = J[0]!.length
  const A = zeros(size, size)
  const b = zeroRow(size)
  J.forEach((row, t) => {
    for (let i = 0; i < size; i++) {
      const slope = row[i]!
      if (slope === 0) continue
      b[i]! -= slope * misses[t]!
      const target = A[i]!
      for (let j = 0; j < size; j++) target[j]! += slope * row[j]!
    }
  })
  return { A, b }
}

/** Holds the step back, the more so the larger the damping. */
function damped(A: Matrix, damping: number): Matrix {
  return A.map((row, i) => {
    const copy = row.slice()
    copy[i] = row[i]! + damping * Math.max(row[i]!, 1e-9)
    return copy
  })
}

function sumOfSquares(values: readonly number[]): number {
  let sum = 0
  for (const value of values) sum += value * value
  return sum
}

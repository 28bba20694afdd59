// Small dense matrices for fitting a room's outline: solving a system and counting its rank.
// A matrix is a list of rows. Both functions work on copies.

export type Matrix = number[][]

const SMALLEST_DOUBLE = Number.MIN_VALUE

export function zeros(rows: number, cols: number): Matrix {
  return Array.from({ length: rows }, () => zeroRow(cols))
}

export function zeroRow(cols: number): number[] {
  return new Array<number>(cols).fill(0)
}

/** The x for which A x = b, or null when A is singular within `tol` of its largest entry. */
export function solveLinear(A: Matrix, b: readonly number[], tol = 1e-10): number[] | null {
  const size = b.length
  const threshold = pivotThreshold(A, tol)
  const rows = A.map((row, i) => [...row, b[i]!])

  for (let k = 0; k < size; k++) {
    const pivot = largestRow(rows, k, k)
    if (Math.abs(rows[pivot]![k]!) <= threshold) return null
    swap(rows, pivot, k)
    eliminateBelow(rows, k, k)
  }

  const x = b.map(() => 0)
  for (let k = size - 1; k >= 0; k--) {
    const row = rows[k]!
    let rest = row[size]!
    for (let j = k + 1; j < size; j++) rest -= row[j]! * x[j]!
    x[k] = rest / row[k]!
  }
  return x
}

/** The number of independent rows, within `tol` of the largest entry. */
export function rank(M: Matrix, tol = 1e-9): number {
  const threshold = pivotThreshold(M, tol)
  const rows = M.map((row) => [...row])
  const cols = rows[0]?.length ?? 0

  let found = 0
  for (let k = 0; k < cols && found < rows.length; k++) {
    const pivot = largestRow(rows, k, found)
    if (Math.abs(rows[pivot]![k]!) <= threshold) continue
    swap(rows, pivot, found)
    eliminateBelow(rows, found, k)
    found += 1
  }
  return found
}

function pivotThreshold(M: Matrix, tol: number): number {
  let largest = 0
  for (const row of M) for (const entry of row) largest = Math.max(largest, Math.abs(entry))
  return Math.max(tol * largest, SMALLEST_DOUBLE)
}

/** The row at or below `from` with the largest entry in column `col`; the first one on ties. */
function largestRow(rows: Matrix, col: number, from: number): number {
  let best = from
  for (let i = from + 1; i < rows.length; i++) {
    if (Math.abs(rows[i]![col]!) > Math.abs(rows[best]![col]!)) best = i
  }
  return best
}

function swap(rows: Matrix, a: number, b: number): void {
  const row = rows[a]!
  rows[a] = rows[b]!
  rows[b] = row
}

/** Subtracts row `at` from the rows below it so that column `col` becomes 0 there. */
function eliminateBelow(rows: Matrix, at: number, col: number): void {
  const pivotRow = rows[at]!
  for (let i = at + 1; i < rows.length; i++) {
    const row = rows[i]!
    const factor = row[col]! / pivotRow[col]!
    if (factor === 0) continue
    for (let j = col; j < row.length; j++) row[j]! -= factor * pivotRow[j]!
  }
}

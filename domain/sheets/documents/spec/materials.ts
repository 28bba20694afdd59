// How much of each material the lines of an estimate take, and how it is bought.

import type { TechLine } from '../../../estimate/tech-lines.ts'

/** By the material's key, in its base unit, with the reserves. */
export type MaterialTotals = ReadonlyMap<string, number>

export function materialTotals(lines: readonly TechLine[]): MaterialTotals {
  const totals = new Map<string, number>()
  for (const { op, quantity } of lines) {
    if (!quantity || quantity < 0) continue
    for (const { material, perUnit, reservePct } of op.materials) {
      const amount = quantity * perUnit * (1 + reservePct / 100)
      totals.set(material.key, (totals.get(material.key) ?? 0) + amount)
    }
  }
  return totals
}

/** Whole units; noise of sums never adds one. */
export function wholeUp(amount = 0): number {
  return Math.ceil(amount - 1e-6)
}

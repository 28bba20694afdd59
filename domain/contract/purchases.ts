// How much of a project's purchases is bought.

import { lineSum, roundTo } from '../estimate/money.ts'
import { formatCount } from '../estimate/unit-words.ts'
import type { PurchaseRow, PurchasesView } from '../records/purchases.ts'

/**
 * What is left never goes below zero, but what was bought isn't capped at the quantity.
 */
export interface PurchaseRowState {
  status: 'todo' | 'partial' | 'done'
  bought: number
  left: number
}

export interface PurchasesSummary {
  rows: number
  done: number
  /** Minor units; null while prices are hidden. */
  total: number | null
  spent: number | null
}

export function purchaseRowState(row: Pick<PurchaseRow, 'quantity' | 'mark'>): PurchaseRowState {
  const bought = row.mark?.quantity ?? 0
  // Rounded to three places, so that floating-point residue can't keep a fully bought row at
  // 'partial'.
  const left = Math.max(0, roundTo(row.quantity - bought, 3))
  // Comes before the look at what is left, so a mark of 0 counts the same as no mark.
  if (bought <= 0) return { status: 'todo', bought, left }
  return { status: left > 0 ? 'partial' : 'done', bought, left }
}

export function purchasesSummary({ groups, prices }: PurchasesView): PurchasesSummary {
  const rows = groups.flatMap((group) => group.rows)
  // Counts at most the needed quantity: with 6 bought of 5, five are paid for at the row's price.
  // This keeps extra purchases out of the spent figure.
  const spent = rows.map(({ quantity, price, mark }) =>
    price === null ? 0 : lineSum(Math.min(mark?.quantity ?? 0, quantity), price),
  )

  return {
    rows: rows.length,
    done: rows.filter((row) => purchaseRowState(row).status === 'done').length,
    total: prices ? rows.reduce((total, { sum }) => total + (sum ?? 0), 0) : null,
    spent: prices ? spent.reduce((total, sum) => total + sum, 0) : null,
  }
}

/** "3 мешка" */
export function purchaseCount(quantity: number, unit: string): string {
  return formatCount(quantity, unit)
}

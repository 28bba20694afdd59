// Rounding of quantities and sums, and how money and quantities are written.
// Money is whole minor units (hundredths of the currency); halves round up.

import { formatNumberRu } from '../language/words.ts'
import type { Currency } from '../records/money.ts'

const NO_BREAK_SPACE = '\u00a0'

const CURRENCY_SIGNS: Record<Currency, string> = {
  KZT: '₸',
  KGS: 'сом',
  RUB: '₽',
}

export function roundTo(value: number, decimals: number): number {
  const factor = 10 ** decimals
  return Math.round(value * factor) / factor
}

/** The quantity in hundredths. */
export function roundQuantity(quantity: number): number {
  return roundTo(quantity, 2)
}

/** Up to whole steps. Floating-point noise never adds a step: 2.0000001 bags are 2. */
export function ceilTo(value: number, step: number): number {
  return roundTo(Math.ceil(roundTo(value / step, 6)) * step, 3)
}

/** What a line costs in whole minor units; nothing while its quantity is unknown. */
export function lineSum(quantity: number | null, price: number): number {
  return quantity === null ? 0 : Math.round(quantity * price)
}

/** 123456 in tenge: "1 234,56 ₸". All spaces are no-break ones, the last stands before the sign. */
export function formatMoney(amount: number, currency: Currency): string {
  const whole = String(Math.floor(amount / 100)).replace(/\B(?=(\d{3})+$)/g, NO_BREAK_SPACE)
  const hundredths = amount % 100
  const fraction = hundredths === 0 ? '' : `,${String(hundredths).padStart(2, '0')}`
  return `${whole}${fraction}${NO_BREAK_SPACE}${CURRENCY_SIGNS[currency]}`
}

export function formatQuantity(quantity: number): string {
  return formatNumberRu(quantity)
}

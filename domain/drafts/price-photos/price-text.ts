// Prices on price lists that are not one number: "от 500 до 700 сом", "1 500–2 000 тг/м²",
// "договорная". They stay texts, with the prices that they may mean, in minor units.

import * as v from 'valibot'
import { Money } from '../../records/money.ts'
import { PRICE_OPTIONS_MAX, PRICE_TEXT_MAX_LENGTH } from '../../records/price-photos.ts'

const CURRENCY = '(?:сом|с|тенге|тг|т|руб|р|₸)'

const DEAL = /договор|^\s*дог\.?\s*$/i
/** "500с", "700тг" */
const GLUED_CURRENCY = new RegExp(`(\\d)${CURRENCY}(?!\\p{L})`, 'giu')
const FROM_OR_TO = /^\s*(?:от|до)\s*\d/i
/** "500 сом. – 700" */
const SPAN = new RegExp(`\\d\\s*(?:${CURRENCY}\\.?)?\\s*(?:[-–—…]|\\.{2,3})\\s*\\d`, 'i')

/** "/м²" or "за м²" and all that follows: a unit, whose digits are no prices. */
const UNIT_PART = /\/.*$|(?:^|\s+)за\s.*$/
const GROUPED = /\d{1,3}(?:[ .,]\d{3})+/.source
const PRICE = new RegExp(
  `(?<![\\p{L}\\d]|\\d[.,])(${GROUPED}|\\d+)(?:[.,](\\d{1,2}))?(?![\\p{L}\\d])(\\s*тыс)?`,
  'gu',
)

export function cleanPriceText(text: string | null | undefined): string | null {
  const cleaned = (text ?? '').replace(/\s+/g, ' ').trim()
  return cleaned.slice(0, PRICE_TEXT_MAX_LENGTH).trim() || null
}

/** The price is a matter of agreement. */
export function priceIsDeal(text: string | null | undefined): boolean {
  return DEAL.test(cleanPriceText(text) ?? '')
}

export function priceNotSingle(text: string | null | undefined): boolean {
  return priceIsDeal(text) || isRange(cleanPriceText(text) ?? '')
}

function isRange(text: string): boolean {
  const plain = withoutCurrency(text)
  return FROM_OR_TO.test(plain) || SPAN.test(plain)
}

function withoutCurrency(text: string): string {
  return text.replace(GLUED_CURRENCY, '$1 ')
}

/** The prices that a range names. */
export function priceOptionsOf(text: string | null | undefined): number[] {
  const cleaned = cleanPriceText(text)
  if (cleaned === null || priceIsDeal(cleaned) || !isRange(cleaned)) return []

  const prices = withoutCurrency(
    cleaned
      .toLowerCase()
      .replace(UNIT_PART, '')
      .replace(/(^|\s)(от|до)(?=\d)/g, '$1$2 ')
      .replace(/(\d)(?=тыс)/g, '$1 '),
  )
  const numbers = [...prices.matchAll(PRICE)].map(([, whole = '', decimals = '0', thousands]) => ({
    value: Number(`${whole.replace(/[ .,]/g, '')}.${decimals}`),
    thousands: thousands !== undefined,
  }))
  const options = numbers.map(({ value, thousands }, i) => {
    // "от 1,5 до 2 тыс." means both numbers, "от 500 до 1 тыс." only the second.
    const next = numbers[i + 1]
    const shared = next?.thousands === true && value < next.value
    return Math.round(value * (thousands || shared ? 1000 : 1) * 100)
  })
  const valid = options.filter((price) => price > 0 && v.is(Money, price))
  return [...new Set(valid)].slice(0, PRICE_OPTIONS_MAX)
}

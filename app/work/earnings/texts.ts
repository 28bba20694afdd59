// What a master reads about their earnings. Amounts are minor units of the brigade's currency.

import { formatReportDate } from '@crew/domain/contract/date-texts'
import { monthName } from '@crew/domain/contract/months'
import { reportDateOf } from '@crew/domain/contract/reports/reports'
import { formatMoney } from '@crew/domain/estimate/money'
import type { Currency } from '@crew/domain/records/money'
import type { EarningsItem } from '@crew/domain/records/payroll'
import type { ReportDay } from '@crew/domain/records/reports'
import { clockText, shortReportDate } from '../../ui/vocabulary/times'
import { plural } from '../../ui/vocabulary/words'
import { amountText } from '../report/model/amounts'

export const NO_RATE_TEXT = 'Бригадир ещё не задал вам ставку'
export const NEEDS_NETWORK_TEXT = 'Нужна сеть, чтобы посчитать заработок'

const DAY_TITLES: Record<ReportDay, string> = { full: 'Полный день', half: 'Полдня' }

/** «Заработок за март» */
export function earningsTitle(month: string): string {
  return `Заработок за ${monthName(month)}`
}

/** Above zero the brigade owes the member; below zero the member was paid in advance. */
export function debtLine(debt: number, currency: Currency): string {
  if (debt === 0) return 'Долга нет'
  return debt > 0
    ? `Вам должны: ${formatMoney(debt, currency)}`
    : `Аванс: ${formatMoney(-debt, currency)}`
}

export function pendingText(count: number): string | null {
  if (count <= 0) return null
  const reports = plural(count, 'отчёт', 'отчёта', 'отчётов')
  return `На проверке: ${count} ${reports} — попадут в заработок после подтверждения`
}

export function dayTitle(day: ReportDay): string {
  return DAY_TITLES[day]
}

/** «Полдня — 1 500 сом» */
export function dayPayText(day: ReportDay, amount: number, currency: Currency): string {
  return `${dayTitle(day)} — ${formatMoney(amount, currency)}`
}

export function itemAmountText({
  quantity,
  unit,
}: Pick<EarningsItem, 'quantity' | 'unit'>): string {
  return amountText(quantity, unit)
}

/** Null for a work that is not paid by the piece. */
export function itemPayText(
  { amount, noPrice }: Pick<EarningsItem, 'amount' | 'noPrice'>,
  currency: Currency,
): string | null {
  if (noPrice) return 'без суммы — нет цены в смете'
  return amount === null ? null : formatMoney(amount, currency)
}

/** «5 марта» */
export function earningsDate(date: string): string {
  return formatReportDate(date)
}

/** «обновлено 5 мар., 14:07»; nothing for a time that cannot be read. */
export function updatedText(iso: string): string {
  const moment = new Date(iso)
  if (Number.isNaN(moment.getTime())) return ''
  return `обновлено ${shortReportDate(reportDateOf(moment))}, ${clockText(moment)}`
}

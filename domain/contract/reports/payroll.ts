// What members earn by their confirmed reports, what they were paid, and the debt between.
// All amounts are whole minor units; halves round up.

import { formatMoney, lineSum } from '../../estimate/money.ts'
import { formatNumberRu } from '../../language/words.ts'
import type { Currency } from '../../records/money.ts'
import type {
  MemberEarningsView,
  Payout,
  PayoutMethod,
  PayRate,
  PayrollItem,
  PayrollReport,
  PayrollTotals,
} from '../../records/payroll.ts'
import type { ReportItem } from '../../records/reports.ts'
import { sum } from '../../room/lists.ts'
import { REPORT_DAY_VALUE, type ReviewedReport } from './reports.ts'

export const PAYOUT_METHOD_LABELS: Record<PayoutMethod, string> = {
  cash: 'Наличные',
  transfer: 'Перевод',
}

export interface PayContext {
  rate: PayRate | null
  /** The unit price of an estimate line. */
  priceOf: (lineId: string) => number | null
  /** A percent for one catalog work that stands in place of the rate's. */
  percentOf: (catalogItemId: string) => number | null
}

/** Both ends belong to the period; null leaves a side open. */
export interface PayPeriod {
  from: string | null
  to: string | null
}

export type ReportPay = Omit<PayrollReport, 'projectName'>

export interface MemberPay {
  stats: {
    days: number
    reports: number
    works: number
    noPrice: number
    period: PayrollTotals
    total: PayrollTotals
  }
  /** Inside the period, latest first. */
  reports: ReportPay[]
}

/** What one report pays, whatever its status. */
export function reportPay({ id, data }: ReviewedReport, context: PayContext): ReportPay {
  const { rate } = context
  const items = data.items.map((item) => itemPay(item, context))

  return {
    reportId: id,
    projectId: data.projectId,
    date: data.date,
    day: data.day,
    items,
    amount:
      rate?.mode === 'daily'
        ? Math.round(rate.value * REPORT_DAY_VALUE[data.day])
        : items.reduce((sum, { amount }) => sum + (amount ?? 0), 0),
    noPrice: rate?.mode === 'percent' ? items.filter(({ price }) => price === null).length : 0,
  }
}

function itemPay(item: ReportItem, { rate, priceOf, percentOf }: PayContext): PayrollItem {
  const { id: itemId, name, unit, quantity, lineId, catalogItemId } = item
  const known = lineId === null ? null : priceOf(lineId)
  const price = known !== null && known > 0 ? known : null
  const common = { itemId, name, unit, quantity, price }
  if (rate?.mode !== 'percent') return { ...common, percent: null, amount: null }

  const percent = (catalogItemId === null ? null : percentOf(catalogItemId)) ?? rate.value
  const amount =
    price === null ? 0 : Math.round((lineSum(quantity, price) * Math.round(percent * 100)) / 10_000)
  return { ...common, percent, amount }
}

export function memberPay(
  memberId: string,
  reports: readonly ReviewedReport[],
  payouts: readonly Payout[],
  context: PayContext,
  period: PayPeriod,
): MemberPay {
  const pays = reports
    .filter(
      ({ deleted, review, data }) =>
        !deleted && review.status === 'confirmed' && data.memberId === memberId,
    )
    .map((report) => reportPay(report, context))
  const paid = payouts.filter((payout) => payout.memberId === memberId)
  const inPeriod = pays.filter(({ date }) => inPayPeriod(date, period))
  const paidInPeriod = paid.filter(({ paidOn }) => inPayPeriod(paidOn, period))

  return {
    stats: {
      days: sum(inPeriod.map(({ day }) => REPORT_DAY_VALUE[day])),
      reports: inPeriod.length,
      works: sum(inPeriod.map(({ items }) => items.length)),
      noPrice: sum(inPeriod.map(({ noPrice }) => noPrice)),
      period: totalsOf(inPeriod, paidInPeriod),
      total: totalsOf(pays, paid),
    },
    reports: inPeriod.sort(
      (a, b) => compareTexts(b.date, a.date) || a.reportId.localeCompare(b.reportId),
    ),
  }
}

export interface EarningsInput {
  memberId: string
  pay: MemberPay
  period: PayPeriod
  rate: PayRate | null
  currency: Currency
  /** Reports still under review. */
  pending: number
  projectName: (projectId: string) => string
  payouts: readonly Payout[]
}

/** What a member is shown of their own earnings: no prices, no percents. */
export function memberEarnings(input: EarningsInput): MemberEarningsView {
  const { memberId, pay, period, rate, currency, pending, projectName, payouts } = input

  return {
    currency,
    from: period.from,
    to: period.to,
    mode: rate?.mode ?? null,
    days: pay.stats.days,
    period: pay.stats.period,
    total: pay.stats.total,
    pending,
    reports: pay.reports.map(({ reportId, projectId, date, day, items, amount }) => ({
      reportId,
      projectId,
      projectName: projectName(projectId),
      date,
      day,
      items: items.map((item) => ({
        itemId: item.itemId,
        name: item.name,
        unit: item.unit,
        quantity: item.quantity,
        amount: item.amount,
        noPrice: rate?.mode === 'percent' && item.price === null,
      })),
      amount,
    })),
    payouts: payouts
      .filter((payout) => payout.memberId === memberId && inPayPeriod(payout.paidOn, period))
      .map(({ id, amount, paidOn, method, note }) => ({ id, amount, paidOn, method, note })),
  }
}

export function sumTotals(totals: readonly PayrollTotals[]): PayrollTotals {
  return withDebt(sum(totals.map(({ earned }) => earned)), sum(totals.map(({ paid }) => paid)))
}

export function inPayPeriod(date: string, { from, to }: PayPeriod): boolean {
  return (from === null || date >= from) && (to === null || date <= to)
}

/** "12,5% от цены работы", "3 000 сом за день" */
export function payRateText(rate: PayRate | null, currency: Currency): string {
  if (!rate) return 'ставка не задана'
  return rate.mode === 'percent'
    ? `${formatPercent(rate.value)} от цены работы`
    : `${formatMoney(rate.value, currency)} за день`
}

export function formatPercent(value: number): string {
  return `${formatNumberRu(value)}%`
}

function totalsOf(pays: readonly ReportPay[], payouts: readonly Payout[]): PayrollTotals {
  return withDebt(sum(pays.map(({ amount }) => amount)), sum(payouts.map(({ amount }) => amount)))
}

function withDebt(earned: number, paid: number): PayrollTotals {
  return { earned, paid, debt: earned - paid }
}

function compareTexts(a: string, b: string): number {
  return a < b ? -1 : Number(a > b)
}

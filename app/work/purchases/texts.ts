// What the crew reads about the purchase list: how far buying has got, and for how much.
// Amounts are minor units of the brigade's currency.

import {
  type PurchasesSummary,
  purchaseCount,
  purchaseRowState,
  purchasesSummary,
} from '@crew/domain/contract/purchases'
import { formatMoney, formatQuantity } from '@crew/domain/estimate/money'
import type { Currency } from '@crew/domain/records/money'
import type {
  PurchaseGroup,
  PurchaseMark,
  PurchaseRow,
  PurchaseSource,
  PurchasesView,
} from '@crew/domain/records/purchases'
import { formatPhone } from '../../ui/vocabulary/phone'
import { shortDate } from '../../ui/vocabulary/times'

const NO_BREAK_SPACE = '\u00a0'

export const NO_MATERIALS_TEXT = 'Материалов в сметах пока нет'

const SOURCE_STATUSES: Record<PurchaseSource['status'], string> = {
  draft: 'черновик',
  sent: 'ждёт согласия',
  approved: 'согласована',
}

/** «Иван, 5 мар» */
export function markText({ by, at }: Pick<PurchaseMark, 'by' | 'at'>): string {
  const moment = new Date(at)
  const buyer = formatPhone(by) // of someone who gave no name
  return Number.isNaN(moment.getTime()) ? buyer : `${buyer}, ${shortDate(moment)}`
}

/** «куплено 4 из 10 — докупить 6 мешков», only for a row that is bought in part. */
export function partialText(row: PurchaseRow): string | null {
  const { status, bought, left } = purchaseRowState(row)
  if (status !== 'partial') return null

  const progress = `${formatQuantity(bought)} из ${formatQuantity(row.quantity)}`
  return `куплено ${progress} — докупить ${purchaseCount(left, row.unit)}`
}

/** «13 500 сом · по 450 сом»; null while prices are hidden. */
export function rowMoneyText(
  { sum, price }: Pick<PurchaseRow, 'sum' | 'price'>,
  currency: Currency,
): string | null {
  if (sum === null || price === null) return null
  return `${formatMoney(sum, currency)} · по${NO_BREAK_SPACE}${formatMoney(price, currency)}`
}

/** «Куплено 3 из 12» */
export function boughtText({ done, rows }: Pick<PurchasesSummary, 'done' | 'rows'>): string {
  return `Куплено ${done} из ${rows}`
}

/** «3 из 12» */
export function groupBoughtText({ rows }: Pick<PurchaseGroup, 'rows'>): string {
  const done = rows.filter((row) => purchaseRowState(row).status === 'done')
  return `${done.length} из ${rows.length}`
}

/** «на 12 345 из 20 000 ₽» on one line; null while prices are hidden. */
export function spentText(
  { spent, total }: Pick<PurchasesSummary, 'spent' | 'total'>,
  currency: Currency,
): string | null {
  if (spent === null || total === null) return null

  const withoutSign = formatMoney(spent, currency).replace(/\u00a0\D+$/, '')
  return ['на', withoutSign, 'из', formatMoney(total, currency)].join(NO_BREAK_SPACE)
}

/** «Смета — согласована; Доп. работы — черновик» */
export function sourcesText(sources: readonly PurchaseSource[]): string {
  return sources.map(({ title, status }) => `${title} — ${SOURCE_STATUSES[status]}`).join('; ')
}

export function hasPurchases(view: PurchasesView | null): view is PurchasesView {
  return view?.groups.some(({ rows }) => rows.length > 0) ?? false
}

/** Under «Закупка» on the project screen. `none`: the service said that there is no list. */
export function entrySubtitle(view: PurchasesView | null, none: boolean): string {
  if (hasPurchases(view)) return boughtText(purchasesSummary(view))
  return view || none ? NO_MATERIALS_TEXT : 'Материалы по этапам ремонта'
}

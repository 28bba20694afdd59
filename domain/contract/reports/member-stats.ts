// What each member did, in which trades, and how fast against the brigade's norms.
// Only confirmed reports count; a speed of 1 is exactly the norm, above 1 is faster.

import { catalogItemKey, catalogWorks } from '../../estimate/catalog.ts'
import { roundQuantity } from '../../estimate/money.ts'
import { itemTrade } from '../../estimate/timeline.ts'
import { guessTrade, TRADE_LABELS, TRADES } from '../../estimate/trades.ts'
import type { Trade } from '../../records/trades.ts'
import { groupBy, sum } from '../../room/lists.ts'
import { type AllocatedItem, allocateItems, type NormContext } from './allocation.ts'
import { REPORT_DAY_VALUE, type ReviewedReport } from './reports.ts'

export interface MemberTradeStat {
  trade: Trade
  label: string
  manDays: number
  /** Man-days of works that have a norm; the speed is theirs. */
  normedManDays: number
  speed: number | null
}

export interface MemberWorkStat {
  catalogItemId: string | null
  name: string
  unit: string
  quantity: number
  manDays: number
}

export interface MemberStat {
  memberId: string
  days: number
  reports: number
  pending: number
  returned: number
  projects: string[]
  firstDate: string | null
  lastDate: string | null
  speed: number | null
  trades: MemberTradeStat[]
  works: MemberWorkStat[]
}

/** One row for each member who ever reported, the busiest first. */
export function memberStats(
  reports: readonly ReviewedReport[],
  context: NormContext,
): MemberStat[] {
  const works = catalogWorks(context.catalog)
  const byMember = groupBy(
    reports.filter(({ deleted }) => !deleted),
    ({ data }) => data.memberId,
  )

  return [...byMember]
    .map(([memberId, own]) =>
      statOf(memberId, own, (report) => allocateItems(report, context, works)),
    )
    .sort((a, b) => b.days - a.days || a.memberId.localeCompare(b.memberId))
}

/** 1.05: "105% нормы" */
export function formatSpeed(speed: number): string {
  return `${Math.round(speed * 100)}% нормы`
}

function statOf(
  memberId: string,
  reports: readonly ReviewedReport[],
  allocate: (report: ReviewedReport) => AllocatedItem[],
): MemberStat {
  const confirmed = reports.filter(({ review }) => review.status === 'confirmed')
  const items = confirmed.flatMap(allocate)
  const dates = confirmed.map(({ data }) => data.date).sort()

  return {
    memberId,
    days: sum(confirmed.map(({ data }) => REPORT_DAY_VALUE[data.day])),
    reports: confirmed.length,
    pending: reports.filter(({ review }) => review.status === 'submitted').length,
    returned: reports.filter(({ review }) => review.status === 'returned').length,
    projects: [...new Set(confirmed.map(({ data }) => data.projectId))],
    firstDate: dates[0] ?? null,
    lastDate: dates.at(-1) ?? null,
    speed: speedOf(items),
    trades: tradeStats(items),
    works: workStats(items),
  }
}

function tradeStats(items: readonly AllocatedItem[]): MemberTradeStat[] {
  const byTrade = groupBy(items, tradeOf)

  return TRADES.flatMap((trade) => {
    const own = byTrade.get(trade)
    if (!own) return []
    const normed = own.filter(({ normDays }) => normDays !== null)
    return [
      {
        trade,
        label: TRADE_LABELS[trade],
        manDays: roundQuantity(manDaysOf(own)),
        normedManDays: roundQuantity(manDaysOf(normed)),
        speed: speedOf(own),
      },
    ]
  })
}

function tradeOf({ item, work }: AllocatedItem): Trade {
  return work ? itemTrade(work) : (guessTrade(item.name) ?? 'helper')
}

function workStats(items: readonly AllocatedItem[]): MemberWorkStat[] {
  const byWork = groupBy(items, ({ item, work }) =>
    work ? work.id : `name:${catalogItemKey(item.name, item.unit)}`,
  )

  return [...byWork.values()]
    .map((own) => {
      const [{ item, work }] = own
      const { name, unit } = work ?? item
      return {
        catalogItemId: work?.id ?? null,
        name,
        unit,
        quantity: roundQuantity(sum(own.map((row) => row.item.quantity))),
        manDays: roundQuantity(manDaysOf(own)),
      }
    })
    .sort((a, b) => b.manDays - a.manDays || a.name.localeCompare(b.name, 'ru'))
}

/** Days that the norms allow for each day worked; null without works that have a norm. */
function speedOf(items: readonly AllocatedItem[]): number | null {
  let normDays = 0
  let manDays = 0
  for (const item of items) {
    if (item.normDays === null) continue
    normDays += item.normDays
    manDays += item.manDays
  }
  return manDays > 0 ? normDays / manDays : null
}

function manDaysOf(items: readonly AllocatedItem[]): number {
  return sum(items.map(({ manDays }) => manDays))
}

// Days, timelines and crews in Russian.

import { pluralRu } from '../language/words.ts'
import type { Crew, Timeline } from '../records/timeline.ts'
import { formatQuantity } from './money.ts'
import { TRADE_FORMS, TRADES } from './trades.ts'

/** "2,5 дня" */
export function formatDays(days: number): string {
  return `${formatQuantity(days)} ${pluralRu(days, 'день', 'дня', 'дней')}`
}

/** "около 12–15 рабочих дней при 2 мастерах"; nothing when there is nothing to time. */
export function formatTimeline(timeline: Timeline): string {
  const { days, daysHigh, crewSize, mode } = timeline
  if (days <= 0) return ''

  const range = daysHigh > days ? `${days}–${daysHigh}` : String(days)
  const word = pluralRu(Math.max(days, daysHigh), 'рабочего дня', 'рабочих дней', 'рабочих дней')
  const text = `около ${range} ${word}`
  if (mode === 'trades') return text
  return `${text} при ${crewSize} ${pluralRu(crewSize, 'мастере', 'мастерах', 'мастерах')}`
}

/** "по специальностям: штукатур 2, маляр 1" */
export function formatCrew(crew: Crew | null): string {
  const people = TRADES.flatMap((trade) =>
    crew?.[trade] ? [`${TRADE_FORMS[trade].one} ${crew[trade]}`] : [],
  )
  return people.length > 0 ? `по специальностям: ${people.join(', ')}` : ''
}

// Days and timelines in Russian.

import { pluralRu } from '../language/words.ts'
import type { Timeline } from '../records/timeline.ts'
import { formatQuantity } from './money.ts'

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

// Dates as people write them. In the schedule the year stands only where it is not this one.

import type { WorkWeek } from '../records/schedule.ts'
import { monthAfterDay } from './months.ts'

/** "5 марта", "5 марта 2028 г." */
export function formatDay(date: string, now: Date = new Date()): string {
  const { year, text } = readDate(date)
  return year === now.getFullYear() ? text : `${text} ${year} г.`
}

/** "4–8 марта", "28 марта – 2 апреля" */
export function formatDayRange(start: string, end: string, now: Date = new Date()): string {
  if (start === end) return formatDay(start, now)

  const from = readDate(start)
  const to = readDate(end)
  if (from.year !== to.year) return `${from.text} ${from.year} г. – ${to.text} ${to.year} г.`

  const days = from.month === to.month ? `${from.day}–${to.text}` : `${from.text} – ${to.text}`
  return from.year === now.getFullYear() ? days : `${days} ${from.year} г.`
}

/** "1 марта", or "1 марта 2026"; a text that is no date stays as it is. */
export function formatReportDate(date: string, options: { year?: boolean } = {}): string {
  const { year, month, day, text } = readDate(date)
  if (!year || !day || !monthAfterDay(month)) return date
  return options.year ? `${text} ${year}` : text
}

export function workWeekText(week: WorkWeek): string {
  return week === 5
    ? 'Рабочая неделя — 5 дней, суббота и воскресенье выходные'
    : 'Рабочая неделя — 6 дней, воскресенье выходной'
}

function readDate(date: string): { year: number; month: number; day: number; text: string } {
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number)
  return { year, month, day, text: `${day} ${monthAfterDay(month) ?? ''}` }
}

// Days of a report as the crew picks and reads them. All are calendar dates where the phone is.

import { IsoDate, reportDateOf } from '@crew/domain'
import * as v from 'valibot'

const MONTHS = 'янв фев мар апр мая июн июл авг сен окт ноя дек'.split(' ')
const WEEKDAYS = 'вс пн вт ср чт пт сб'.split(' ')

/** "17 дек" */
export function shortDate(date: Date): string {
  return `${date.getDate()} ${MONTHS[date.getMonth()]}`
}

/** "5 мар.", "3 мая"; a text that is no date stays as it is. */
export function shortReportDate(date: string): string {
  const [year, month = 0, day] = date.split('-').map(Number)
  const name = MONTHS[month - 1]
  if (!year || !day || !name) return date

  return name === 'мая' ? `${day} ${name}` : `${day} ${name}.`
}

/** The latest days, today first. */
export function reportDays(today: Date, count: number): { date: string; label: string }[] {
  return Array.from({ length: count }, (_, daysAgo) => {
    // At noon no change of the clocks moves a day.
    const day = new Date(today.getFullYear(), today.getMonth(), today.getDate() - daysAgo, 12)
    const name = ['Сегодня', 'Вчера'][daysAgo] ?? WEEKDAYS[day.getDay()]
    return { date: reportDateOf(day), label: `${name}, ${shortDate(day)}` }
  })
}

/** The day that a link asks for, unless it is none or still to come: then today. */
export function dateFromParam(param: string | string[] | undefined, today: string): string {
  const date = Array.isArray(param) ? param[0] : param
  return v.is(IsoDate, date) && date <= today ? date : today
}

// Which days a report can be for. All are calendar dates where the phone is.

import { reportDateOf } from '@crew/domain/contract/reports/reports'
import { IsoDate } from '@crew/domain/records/fields'
import * as v from 'valibot'
import { shortDate } from '../../../ui/vocabulary/times'

const WEEKDAYS = 'вс пн вт ср чт пт сб'.split(' ')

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

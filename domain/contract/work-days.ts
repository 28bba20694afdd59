// The calendar of work days. A day is a number: whole days from 1 January 1970 in UTC, so that no
// time zone or summer time shifts a date.

import type { WorkWeek } from '../records/schedule.ts'

export const DAY_MS = 86_400_000
/** Ten years: no schedule is longer, whatever was typed. */
const MAX_DAYS = 3660

export function dayNumber(date: string): number {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number)
  return Math.floor(Date.UTC(year, month - 1, day) / DAY_MS)
}

export function isoDay(day: number): string {
  return new Date(day * DAY_MS).toISOString().slice(0, 10)
}

/** Never a Sunday; a Saturday only in a week of six days. */
export function isWorkDay(day: number | string, week: WorkWeek): boolean {
  const number = typeof day === 'string' ? dayNumber(day) : day
  const weekday = new Date(number * DAY_MS).getUTCDay()
  return weekday !== 0 && (weekday !== 6 || week === 6)
}

/** The work days from a start date on, found as far as they are asked for. */
export class WorkDays {
  readonly #week: WorkWeek
  readonly #days: number[]

  constructor(start: string, week: WorkWeek) {
    this.#week = week
    this.#days = [this.#workDayFrom(dayNumber(start))]
  }

  /** The work day of an index from 0. */
  at(index: number): number {
    const wanted = Math.min(Math.max(index, 0), MAX_DAYS)
    while (this.#days.length <= wanted) {
      this.#days.push(this.#workDayFrom((this.#days.at(-1) ?? 0) + 1))
    }
    return this.#days[wanted] ?? 0
  }

  /** How many work days lie from the first one through a day. */
  countThrough(day: number): number {
    const first = this.at(0)
    const last = Math.min(day, first + MAX_DAYS)
    let count = 0
    for (let each = first; each <= last; each++) {
      if (isWorkDay(each, this.#week)) count += 1
    }
    return count
  }

  #workDayFrom(day: number): number {
    let found = day
    while (!isWorkDay(found, this.#week)) found += 1
    return found
  }
}

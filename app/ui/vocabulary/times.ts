// Days and times as the crew reads them, always where the phone is.

import { formatReportDate } from '@crew/domain/contract/date-texts'
import { reportDateOf } from '@crew/domain/contract/reports/reports'

const MONTHS = 'янв фев мар апр мая июн июл авг сен окт ноя дек'.split(' ')

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** "09:05" */
export function clockText(moment: Date): string {
  return `${twoDigits(moment.getHours())}:${twoDigits(moment.getMinutes())}`
}

/** When something was loaded: "14:07", or with its day when that is not today: "5 марта, 14:07". */
export function fetchedText(time: string, now = new Date()): string {
  const moment = new Date(time)
  if (Number.isNaN(moment.getTime())) return ''

  const date = reportDateOf(moment)
  const day = date === reportDateOf(now) ? '' : `${formatReportDate(date)}, `
  return day + clockText(moment)
}

/** When something was recorded: "сегодня 14:05", "03.12 09:40". */
export function recordedLabel(time: string, now = new Date()): string {
  const moment = new Date(time)
  const isToday = moment.toDateString() === now.toDateString()
  const day = `${twoDigits(moment.getDate())}.${twoDigits(moment.getMonth() + 1)}`
  return `${isToday ? 'сегодня' : day} ${clockText(moment)}`
}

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

// Month keys (YYYY-MM) and the names of months.
// Dates of records are calendar dates without a time: they are compared and cut as texts.

const MONTHS = [
  'Январь',
  'Февраль',
  'Март',
  'Апрель',
  'Май',
  'Июнь',
  'Июль',
  'Август',
  'Сентябрь',
  'Октябрь',
  'Ноябрь',
  'Декабрь',
]

/** "5 марта": the form after a day's number. */
const MONTHS_AFTER_DAY = [
  'января',
  'февраля',
  'марта',
  'апреля',
  'мая',
  'июня',
  'июля',
  'августа',
  'сентября',
  'октября',
  'ноября',
  'декабря',
]

/** The month of a moment where the user is. */
export function monthOf(date: Date = new Date()): string {
  return monthKey(date.getFullYear(), date.getMonth() + 1)
}

/** The month `n` months later, or earlier for a negative `n`. */
export function shiftMonth(month: string, n: number): string {
  const { year, number } = readMonth(month)
  const months = year * 12 + (number || 1) - 1 + n

  return monthKey(Math.floor(months / 12), (((months % 12) + 12) % 12) + 1)
}

/** The first and the last date of a month. */
export function monthRange(month: string): { from: string; to: string } {
  const { year, number } = readMonth(month)
  const lastDay = new Date(Date.UTC(year, number || 1, 0)).getUTCDate()

  return { from: `${month}-01`, to: `${month}-${twoDigits(lastDay)}` }
}

/** "Март 2026" */
export function monthTitle(month: string): string {
  const { year, number } = readMonth(month)
  const name = MONTHS[number - 1]

  return name && year ? `${name} ${year}` : month
}

/** "март" */
export function monthName(month: string): string {
  return MONTHS[readMonth(month).number - 1]?.toLowerCase() ?? month
}

/** "марта" for 3, undefined for a number that is no month. */
export function monthAfterDay(number: number): string | undefined {
  return MONTHS_AFTER_DAY[number - 1]
}

function readMonth(month: string): { year: number; number: number } {
  const [year, number] = month.split('-')
  return { year: Number(year), number: Number(number ?? 0) }
}

function monthKey(year: number, number: number): string {
  return `${String(year).padStart(4, '0')}-${twoDigits(number)}`
}

function twoDigits(n: number): string {
  return String(n).padStart(2, '0')
}

// Amounts of work: read as the crew types them, with a comma or a point, and written with a comma.
// What a form holds is the typed text; it becomes a number only here.

import { exceedsRemaining, workRemaining } from '@crew/domain/contract/reports/progress'
import { formatQuantity, roundQuantity } from '@crew/domain/estimate/money'
import { formatCount, unitWord } from '@crew/domain/estimate/unit-words'
import type { ProjectWork } from '@crew/domain/records/reports'

const MAX_AMOUNT = 1_000_000

/** The room is not measured yet, or has nothing of the kind in its plan. */
const NO_PLAN = 'объёма в смете пока нет'

type WorkAmounts = Pick<ProjectWork, 'unit' | 'planned' | 'done' | 'pending'>

/** With blanks only between thousands: «12 5» may be meant as 12,5. */
const TYPED_AMOUNT = /^(\d*|\d{1,3}(\s\d{3})+)([.,]\d*)?$/

export function parseQuantity(text: string): number | null {
  const typed = text.trim()
  if (!TYPED_AMOUNT.test(typed) || !/\d/.test(typed)) return null

  const value = Number(typed.replace(/\s/g, '').replace(',', '.'))
  return Number.isFinite(value) ? value : null
}

/** What is wrong with a typed amount. One that rounds to nothing is none. */
export function quantityError(text: string): string | null {
  if (text.trim() === '') return 'Впишите объём.'

  const value = parseQuantity(text)
  if (value === null || roundQuantity(value) <= 0)
    return 'Объём — число больше нуля, например 12,5.'
  return value > MAX_AMOUNT ? 'Слишком большой объём.' : null
}

/** An amount that the app fills in. */
export function quantityInput(value: number): string {
  return formatQuantity(roundQuantity(value))
}

/** "12,5 м²", "3 мешка" */
export function amountText(value: number, unit: string): string {
  return formatCount(value, unit)
}

/** The unit beside an amount field, which agrees with what is typed. */
export function fieldUnit(text: string, unit: string): string {
  return unitWord(parseQuantity(text) ?? 0, unit)
}

/** What is left of a work, beside its name. */
export function workStatus(work: WorkAmounts): string {
  if (work.planned <= 0) return NO_PLAN
  const remaining = workRemaining(work)
  return remaining > 0 ? `осталось ${amountText(remaining, work.unit)}` : 'выполнено'
}

/** «по смете 40 м² · сделано 12 · на проверке 5 · осталось 23» */
export function quantityHint(work: WorkAmounts): string {
  const { planned, unit, done, pending } = work
  return [
    planned > 0 ? `по смете ${amountText(planned, unit)}` : NO_PLAN,
    done > 0 && `сделано ${formatQuantity(done)}`,
    pending > 0 && `на проверке ${formatQuantity(pending)}`,
    planned > 0 && `осталось ${formatQuantity(workRemaining(work))}`,
  ]
    .filter(Boolean)
    .join(' · ')
}

/** Whether a typed amount is clearly more than the estimate leaves, if it plans any. */
export function overRemaining(work: WorkAmounts, text: string): boolean {
  const value = parseQuantity(text)
  return value !== null && value > 0 && work.planned > 0 && exceedsRemaining(work, value)
}

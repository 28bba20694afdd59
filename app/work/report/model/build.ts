// Turns the filled form into a report, or into a Russian message at each place that is wrong.

import { reportDateOf } from '@crew/domain/contract/reports/reports'
import { roundQuantity } from '@crew/domain/estimate/money'
import { ITEM_NAME_MAX } from '@crew/domain/records/item-fields'
import {
  type ProjectWork,
  REPORT_ITEMS_MAX,
  REPORT_NOTE_MAX,
  type ReportAssist,
  type ReportItem,
  WorkReportData,
} from '@crew/domain/records/reports'
import * as v from 'valibot'
import { tooLong } from '../../../ui/text-limit'
import { lowerFirst } from '../../../ui/vocabulary/words'
import { parseQuantity, quantityError } from './amounts'
import type { ReportFormState, ReportOtherEntry } from './form'

const UNIT_MAX = 20
const WALLS_MAX = 50
const DAY_SECONDS = 86_400

export interface ReportFormErrors {
  /** By estimate line or by the key of another work's row, in their order on the form. */
  rows: Record<string, string>
  items?: string
  photos?: string
  date?: string
  /** Too long. Their fields say it themselves. */
  texts?: Mistake[]
}

type BuiltReport = { data: WorkReportData; errors: null } | { data: null; errors: ReportFormErrors }

interface BuildOptions {
  projectId: string
  memberId: string
  /** Works listed on the form; ticked ones that are not among them are left out. */
  works: readonly ProjectWork[]
  /** Estimate lines in the order shown. */
  order: readonly string[]
  meta?: WorkReportData['meta']
  today?: string
}

export function buildReport(
  form: ReportFormState,
  { projectId, memberId, works, order, meta, today = reportDateOf() }: BuildOptions,
): BuiltReport {
  const errors: ReportFormErrors = { rows: {} }
  if (form.date > today) errors.date = 'Дата не может быть позже сегодняшней.'

  const items = [...lineItems(form, works, order, errors), ...otherItems(form, errors)]
  if (items.length === 0 && Object.keys(errors.rows).length === 0) {
    errors.items = 'Отметьте хотя бы одну работу.'
  }
  if (items.length > REPORT_ITEMS_MAX) {
    errors.items = `Не больше ${REPORT_ITEMS_MAX} работ в отчёте.`
  }
  if (form.photos.length === 0) {
    errors.photos = 'Снимите хотя бы одно фото — без него отчёт не сохранить.'
  }
  const texts = longTexts(form)
  if (texts.length > 0) errors.texts = texts
  if (mistakes(errors).length > 0) return { data: null, errors }

  const note = form.note.trim()
  const { date, day } = form
  const report = v.safeParse(WorkReportData, {
    projectId,
    memberId,
    date,
    day,
    items,
    ...(note && { note }),
    ...(meta && { meta }),
  })
  return report.success
    ? { data: report.output, errors: null }
    : {
        data: null,
        errors: { rows: {}, items: 'Проверьте отчёт: что-то заполнено неверно.' },
      }
}

function lineItems(
  { lines }: ReportFormState,
  works: readonly ProjectWork[],
  order: readonly string[],
  errors: ReportFormErrors,
): ReportItem[] {
  const byLine = new Map(works.map((work) => [work.lineId, work]))
  const shownFirst = new Set([...order, ...Object.keys(lines)])
  return [...shownFirst].flatMap((lineId) => {
    const entry = lines[lineId]
    const work = byLine.get(lineId)
    if (!entry || !work) return []

    const error = quantityError(entry.quantity)
    if (error) {
      errors.rows[lineId] = error
      return []
    }
    const { estimateId, catalogItemId, roomId, name, unit } = work
    return {
      id: entry.itemId,
      lineId,
      estimateId,
      catalogItemId,
      name: name.slice(0, ITEM_NAME_MAX),
      unit: unit.slice(0, UNIT_MAX),
      roomId,
      quantity: amountOf(entry.quantity),
      ...(entry.wallIds.length > 0 && { wallIds: entry.wallIds.slice(0, WALLS_MAX) }),
    }
  })
}

function otherItems({ others }: ReportFormState, errors: ReportFormErrors): ReportItem[] {
  return others.flatMap((row) => {
    const error = otherError(row)
    if (error) {
      errors.rows[row.key] = error
      return []
    }
    const { itemId, lineId, estimateId, catalogItemId, roomId, name, unit, wallIds } = row
    return {
      id: itemId,
      lineId,
      estimateId,
      catalogItemId,
      name: name.trim(),
      unit: unit.trim().slice(0, UNIT_MAX),
      roomId,
      quantity: amountOf(row.quantity),
      ...(wallIds?.length && { wallIds: wallIds.slice(0, WALLS_MAX) }),
    }
  })
}

function otherError({ name, unit, quantity }: ReportOtherEntry): string | null {
  if (!name.trim()) return 'Напишите, что за работа.'
  if (!unit.trim()) return 'Выберите единицу: м², м, шт…'
  return quantityError(quantity)
}

function longTexts({ note, others }: ReportFormState): Mistake[] {
  const names = others.map(({ key, name }) => ({ place: key, text: name, max: ITEM_NAME_MAX }))
  return [...names, { place: 'note', text: note, max: REPORT_NOTE_MAX }].flatMap(
    ({ place, text, max }) => {
      const message = tooLong(text, max)
      return message ? { place, message } : []
    },
  )
}

function amountOf(text: string): number {
  return roundQuantity(parseQuantity(text) ?? 0)
}

export interface Mistake {
  /** Where on the form it is: "works", "day", "photos", "note", or a row as in `rows`. */
  place: string
  message: string
}

/** What to tell under the send button, the first of it first. */
export function mistakes({ items, date, rows, texts = [], photos }: ReportFormErrors): Mistake[] {
  const at = (place: string, message: string | undefined) => (message ? [{ place, message }] : [])
  return [
    ...at('works', items),
    ...at('day', date),
    ...Object.entries(rows).flatMap(([place, message]) =>
      at(place, `Проверьте объёмы: ${lowerFirst(message)}`),
    ),
    ...texts,
    ...at('photos', photos),
  ]
}

/** How the report was made. */
export function newReportMeta(
  openedAt: number,
  now: number,
  assist: readonly ReportAssist[] = [],
): NonNullable<WorkReportData['meta']> {
  const seconds = Math.round((now - openedAt) / 1000)
  return {
    durationSec: Math.min(DAY_SECONDS, Math.max(0, seconds)),
    source: 'app',
    ...(assist.length > 0 && { assist: [...new Set(assist)] }),
  }
}

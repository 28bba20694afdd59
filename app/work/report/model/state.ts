// How far a daily report is on its way to being confirmed, told in Russian, and who may still change
// it: everybody until the foreman has confirmed it.

import type { OutboxEntry, ReportRecord } from '@crew/data/db/records'
import type { ReportStatus } from '@crew/domain/records/reports'

export type ReportState =
  /** The service refused it. */
  | { kind: 'rejected'; error: string }
  /** Not with the service yet; `fixed` after it was returned. */
  | { kind: 'waiting'; fixed: boolean }
  | { kind: 'submitted' }
  /** `late`: a correction from this phone came after it. */
  | { kind: 'confirmed'; by: string | null; late: boolean }
  | { kind: 'returned'; comment: string | null; by: string | null }

const LATE_CORRECTION = 'Бригадир уже подтвердил этот отчёт — правка не принята.'

type Entry = Pick<OutboxEntry, 'state' | 'error'> | undefined

export function reportState(
  {
    review,
    onServer,
    correctionLate = false,
  }: Pick<ReportRecord, 'review' | 'onServer' | 'correctionLate'>,
  entry: Entry,
): ReportState {
  if (entry?.state === 'error') return { kind: 'rejected', error: entry.error ?? '' }
  if (entry || !onServer) return { kind: 'waiting', fixed: review?.status === 'returned' }

  const by = review?.reviewedBy ?? null
  if (review?.status === 'confirmed') return { kind: 'confirmed', by, late: correctionLate }
  if (review?.status === 'returned') return { kind: 'returned', comment: review.comment, by }
  return { kind: 'submitted' }
}

export function canEditReport({ kind }: ReportState): boolean {
  return kind !== 'confirmed'
}

export function reportStateText(state: ReportState): string {
  switch (state.kind) {
    case 'rejected':
      return `Сервер не принял: ${state.error || 'проверьте отчёт'}`
    case 'waiting':
      return state.fixed ? 'Исправлен, ждёт отправки' : 'Ждёт отправки'
    case 'submitted':
      return 'На проверке'
    case 'confirmed':
      return state.late ? LATE_CORRECTION : 'Подтверждён'
    case 'returned':
      return state.comment ? `Вернул бригадир: ${state.comment}` : 'Вернул бригадир'
  }
}

/** What a report counts as in the progress of its works: a fix of a returned one counts again. */
export function progressStatus(
  { review }: Pick<ReportRecord, 'review'>,
  entry: Entry,
): ReportStatus {
  if (review?.status === 'confirmed') return 'confirmed'
  return review?.status === 'returned' && !entry ? 'returned' : 'submitted'
}

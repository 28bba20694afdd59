// What the form says after it has filled in several works at once.

import { formatReportDay } from '@crew/domain/contract/reports/reports'
import type { SkippedItem } from '@crew/domain/dictation/report/suggestions'
import { pluralRu } from '@crew/domain/language/words'
import type { ReportDay } from '@crew/domain/records/reports'

const addedWorks = (count: number) => `${count} ${pluralRu(count, 'работу', 'работы', 'работ')}`

/** `labelOf` names a work with its room. */
export function previousNotice(
  added: number,
  skipped: readonly SkippedItem[],
  labelOf: (item: SkippedItem) => string,
): string {
  const result =
    added > 0
      ? `Добавили ${addedWorks(added)} — впишите объёмы за сегодня.`
      : 'Эти работы уже в отчёте.'
  const listed = (reason: SkippedItem['reason'], why: string) => {
    const items = skipped.filter((item) => item.reason === reason)
    return items.length > 0 && `${items.map((item) => `«${labelOf(item)}»`).join(', ')} — ${why}`
  }
  const left = [listed('gone', 'больше нет в смете'), listed('done', 'уже выполнено по смете')]
  const parts = left.filter(Boolean).join('; ')
  return parts ? `${result} Пропустили: ${parts}.` : result
}

export function dictatedNotice(added: number, day: ReportDay | null): string {
  const dayText = day && formatReportDay(day)
  if (added === 0) return `Из диктовки: ${dayText}.`
  return `Из диктовки добавили ${addedWorks(added)}${dayText ? `, ${dayText}` : ''} — проверьте объёмы.`
}

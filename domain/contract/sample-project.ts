// Texts of the sample project that shows a new brigade how everything looks,
// and phrases that help with dictation.

import type { Region } from '../records/money.ts'

export const SAMPLE_CLIENT_NAME = 'Динара Примерова (пример)'
/** Who approved the sample's estimate. */
export const SAMPLE_APPROVED_BY = 'Динара Примерова'
export const SAMPLE_BANNER_TEXT =
  'Это пример: так выглядят замеры, план, вопросы «перед уходом», фото, смета и страница клиента. Меняйте что хотите — на ваши объекты это не влияет.'

export const DICTATION_EXAMPLES: readonly string[] = [
  'Стена 1 — 3,20',
  'Потолок 2,70',
  'Окно на стене 1: ширина 1400, высота 1450, от угла 900, подоконник 850',
  'Дверь на стене 3: 80 на 200, от угла 2,20',
]

export function sampleProjectName(region: Region): string {
  return region === 'KZ' ? 'Пример: Лесная 150, кв. 24' : 'Пример: Садовая 12, кв. 5'
}

// How far the service's AI is with the text in a dictation sheet, and how its failures are told.
// A failure never blocks the sheet: what the rules understood stays usable.

import { ApiRequestError, NetworkError } from '@crew/data/errors'

export type AiStatus<Reading> =
  | { kind: 'idle' }
  | { kind: 'loading' }
  | { kind: 'offline' }
  /** The service has no AI for this brigade or project. */
  | { kind: 'off' }
  | { kind: 'done'; result: Reading }
  | { kind: 'error'; message: string; retry: boolean }

/** Whether an answer may still come for a text of which the rules left something unread. */
export function isAwaited({ kind }: AiStatus<unknown>, needed: boolean): boolean {
  return kind === 'loading' || (kind === 'idle' && needed)
}

export const AI_TEXTS = {
  loading: 'ИИ разбирает непонятое…',
  offline: 'Без сети разобрали правила. Непонятое можно разобрать через ИИ, когда появится связь.',
  nothing: 'ИИ тоже ничего не добавил — поправьте текст или скажите иначе.',
  pick: 'Отметьте, что ИИ понял верно: без отметки не запишется.',
  conflict: 'Правила и ИИ поняли по-разному — выберите:',
}

const RULES_REMAIN = 'Остался разбор правилами.'

export function aiErrorStatus(error: unknown): AiStatus<never> {
  if (error instanceof NetworkError) return { kind: 'offline' }
  if (!(error instanceof ApiRequestError)) return failed(`ИИ не ответил. ${RULES_REMAIN}`)

  const { status, code, message } = error
  if (status === 404 && code === 'project_not_found') {
    return failed('Объект ещё не сохранился на сервере — ИИ разберёт, когда он туда дойдёт.')
  }
  if (status === 404 || status === 403) return { kind: 'off' }
  if (status === 429) {
    return failed('Слишком много запросов к ИИ — подождите минуту и повторите.')
  }
  return failed(`${message.replace(/\.$/, '')}. ${RULES_REMAIN}`, code !== 'ai_disabled')
}

function failed(message: string, retry = true): AiStatus<never> {
  return { kind: 'error', message, retry }
}

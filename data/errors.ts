// Every failure that reaches a screen becomes one Russian text here.
// Trouble with the service, the network or the user's own input is thrown as one of three kinds that
// carry their text; anything else is a fault of ours, which is reported when it is about to be shown.

import type { OtpDelivery } from '@crew/domain/contract/code-delivery'
import { CLIENT_CRASH_MESSAGE, withErrorCode } from '@crew/domain/contract/errors/ids'

export const NO_CONNECTION = 'Нет связи с сервером.'
export const BRIGADE_GONE = 'Вы больше не в этой бригаде.'
export const CHANGE_REFUSED = 'Сервер не принял изменение.'
const UNREPORTED_MESSAGE = 'Что-то пошло не так. Попробуйте ещё раз.'
const UPLOAD_MESSAGE = 'Не загрузилось — мы уже знаем и исправим.'

interface ApiErrorDetails {
  /** HTTP status of the answer; 0 for an upload that never got one. */
  status: number
  /** The service's own code, "http_" with the status, "bad_response" or "upload_failed". */
  code: string
  retryAfter?: number | undefined
  attemptsLeft?: number | undefined
  phone?: string | undefined
  delivery?: OtpDelivery | undefined
  errorId?: string | undefined
}

/** The service answered with a failure, or with something that the app cannot read. */
export class ApiRequestError extends Error {
  // The error reporter knows these kinds by name, which a minified class name would lose.
  override readonly name = 'ApiRequestError'
  readonly status: number
  readonly code: string
  readonly retryAfter: number | undefined
  readonly attemptsLeft: number | undefined
  readonly phone: string | undefined
  readonly delivery: OtpDelivery | undefined
  readonly errorId: string | undefined

  constructor(message: string, details: ApiErrorDetails) {
    super(message)
    this.status = details.status
    this.code = details.code
    this.retryAfter = details.retryAfter
    this.attemptsLeft = details.attemptsLeft
    this.phone = details.phone
    this.delivery = details.delivery
    this.errorId = details.errorId
  }
}

/** No connection, or no answer in time. */
export class NetworkError extends Error {
  override readonly name = 'NetworkError'

  constructor(message = NO_CONNECTION) {
    super(message)
  }
}

/** There may be a connection, but too slow for what was asked. */
export class TimeoutError extends NetworkError {
  constructor() {
    super('Сервер долго не отвечает.')
  }
}

/** A failure whose message is written for the user. Other modules derive their own kinds from it. */
export class UserFacingError extends Error {
  override readonly name = 'UserFacingError'
}

export function isUnauthorized(error: unknown): boolean {
  return error instanceof ApiRequestError && error.status === 401
}

export function isServerFailure(error: unknown): boolean {
  return error instanceof ApiRequestError && (error.status >= 500 || error.code === 'bad_response')
}

export function isExpectedError(error: unknown): error is Error {
  return (
    error instanceof ApiRequestError ||
    error instanceof NetworkError ||
    error instanceof UserFacingError
  )
}

type UnexpectedErrorHandler = (error: unknown) => string | null

let unexpectedErrorHandler: UnexpectedErrorHandler | null = null

/** Names who reports unexpected errors for the whole app; null when nobody does. */
export function setUnexpectedErrorHandler(handler: UnexpectedErrorHandler | null): void {
  unexpectedErrorHandler = handler
}

/** Reports an error that nobody foresaw; gives the report's id when one was made. Never throws. */
export function reportUnexpected(error: unknown): string | null {
  try {
    return unexpectedErrorHandler?.(error) ?? null
  } catch {
    return null
  }
}

/** The text to show for any error. One that nobody foresaw is reported on the way. */
export function reportedMessage(error: unknown): string {
  if (isExpectedError(error)) return expectedMessage(error)

  const errorId = reportUnexpected(error)
  return errorId ? withErrorCode(CLIENT_CRASH_MESSAGE, errorId) : UNREPORTED_MESSAGE
}

function expectedMessage(error: Error): string {
  if (error instanceof ApiRequestError) return withErrorCode(error.message, error.errorId)
  return error.message
}

/** The text kept on a photo or a voice note whose upload failed. */
export function uploadErrorText(error: unknown): string {
  return isExpectedError(error) ? expectedMessage(error) : UPLOAD_MESSAGE
}

/**
 * The error with which a series of uploads ends after its first failure. Failures of the service
 * and unexpected ones pass unchanged, so that they keep their own texts and reports.
 */
export function uploadFailure(error: unknown, label: string): unknown {
  if (isServerFailure(error) || !isExpectedError(error)) return error

  return new ApiRequestError(`${label}: ${expectedMessage(error)}`, {
    status: 0,
    code: 'upload_failed',
  })
}

const STATUS_MESSAGES = new Map([
  [401, 'Нужно войти.'],
  [403, 'Нет доступа.'],
  [404, 'Не найдено на сервере.'],
  [413, 'Файл слишком большой.'],
  [429, 'Слишком много запросов. Подождите немного.'],
])

/** The text for a failure status without a readable error body. */
export function statusMessage(status: number): string {
  if (status >= 500) return 'Сервер временно недоступен. Попробуем позже.'
  return STATUS_MESSAGES.get(status) ?? `Ошибка сервера (ответ ${status}).`
}

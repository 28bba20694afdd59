// The id under which a failure is shown to the user and found again by the service,
// the texts around it, and the header that names a client and its version.

import {
  AppPlatform,
  ERROR_ID_ALPHABET,
  ERROR_ID_LENGTH,
  ERROR_ID_RE,
  type ErrorId,
} from '../../records/error-ids.ts'

/** Service path that takes one report of a client's failure. */
export const CLIENT_ERRORS_PATH = '/client-errors'
/** Request header with the client's platform, "/" and its version. */
export const APP_INFO_HEADER = 'x-tevlan-app'
/** Request header by which the web client marks its requests. */
export const WEB_CLIENT_HEADER = 'x-tevlan-client'

export const INTERNAL_ERROR_MESSAGE =
  'На сервере произошла ошибка. Мы уже получили сообщение о ней и исправим.'
export const CLIENT_CRASH_MESSAGE =
  'Что-то пошло не так. Мы уже получили сообщение об ошибке и исправим её.'
export const ERROR_CODE_LABEL = 'Код ошибки:'

export interface AppInfo {
  platform: AppPlatform
  version: string
}

export function formatErrorId(bytes: Uint8Array): ErrorId {
  if (bytes.length < ERROR_ID_LENGTH) throw new RangeError('нужно не меньше 8 случайных байт')

  // 256 is a multiple of the alphabet's 32 characters, so all are equally likely.
  return Array.from(
    bytes.subarray(0, ERROR_ID_LENGTH),
    (byte) => ERROR_ID_ALPHABET[byte % ERROR_ID_ALPHABET.length],
  ).join('')
}

/** The id that a user typed or pasted, or null when it can't be one. */
export function normalizeErrorId(text: string): ErrorId | null {
  const id = text.toUpperCase().replace(/[\s-]/g, '').replace(/O/g, '0').replace(/[IL]/g, '1')

  return ERROR_ID_RE.test(id) ? id : null
}

/** Reads the value of `APP_INFO_HEADER`: "android/1.4.0". */
export function parseAppInfo(value: string | null | undefined): AppInfo | null {
  const match = /^([a-z-]+)\/([\w.+-]{1,64})$/.exec((value ?? '').trim())
  const platform = AppPlatform.options.find((known) => known === match?.[1])

  return platform && match?.[2] ? { platform, version: match[2] } : null
}

/** "Нет места. Код ошибки: 7K2M9QXZ" */
export function withErrorCode(text: string, code?: ErrorId | null): string {
  const message = text.trim()
  if (!code) return message
  if (message === '') return `${ERROR_CODE_LABEL} ${code}`

  const stop = /[.!?…]$/.test(message) ? '' : '.'
  return `${message}${stop} ${ERROR_CODE_LABEL} ${code}`
}

/** Splits a text at the first labelled id, so that a screen can offer the id for copying. */
export function splitErrorCode(text: string): {
  before: string
  code: ErrorId | null
  after: string
} {
  const match = LABELLED_ID.exec(text)
  if (!match?.[1]) return { before: text, code: null, after: '' }

  return {
    before: text.slice(0, match.index).trimEnd(),
    code: match[1],
    after: text.slice(match.index + match[0].length).replace(/^\./, ''),
  }
}

const LABELLED_ID = new RegExp(
  `${ERROR_CODE_LABEL}\\s*([${ERROR_ID_ALPHABET}]{${ERROR_ID_LENGTH}})`,
)

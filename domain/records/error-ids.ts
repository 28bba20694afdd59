// The short id under which a failure is shown to the user and kept by the service,
// and the body in which a client reports a failure.

import * as v from 'valibot'
import { EntityId, Timestamp, textBetween, textUpTo } from './fields.ts'

/** Crockford's base-32: no I, L, O and U, which people misread. */
export const ERROR_ID_ALPHABET = '0123456789ABCDEFGHJKMNPQRSTVWXYZ'
export const ERROR_ID_LENGTH = 8
export const ERROR_ID_RE = /^[0-9A-HJKMNP-TV-Z]{8}$/

export const ErrorId = v.pipe(v.string(), v.regex(ERROR_ID_RE))
export type ErrorId = v.InferOutput<typeof ErrorId>

/** Where a failure was recorded; the clients are "web" and "mobile". */
export const ErrorSource = v.picklist(['api', 'job', 'web', 'mobile'])
export type ErrorSource = v.InferOutput<typeof ErrorSource>

/** "server" is the service's own kind and never stands in a client's report. */
export const ErrorKind = v.picklist(['server', 'crash', 'unhandled', 'api', 'sync', 'other'])
export type ErrorKind = v.InferOutput<typeof ErrorKind>

export const ClientErrorKind = v.picklist(['crash', 'unhandled', 'api', 'sync', 'other'])
export type ClientErrorKind = v.InferOutput<typeof ClientErrorKind>

export const ErrorLevel = v.picklist(['warn', 'error', 'fatal'])
export type ErrorLevel = v.InferOutput<typeof ErrorLevel>

export const AppPlatform = v.picklist(['android', 'ios', 'mobile-web', 'web'])
export type AppPlatform = v.InferOutput<typeof AppPlatform>

/** The longest texts of a client's report. */
export const ERROR_REPORT_MAX = {
  message: 2000,
  stack: 16_000,
  url: 2000,
  appVersion: 64,
  platform: 300,
}

export const ClientErrorReport = v.object({
  /** The id that the client has already shown. */
  errorId: v.optional(ErrorId),
  source: v.picklist(['web', 'mobile']),
  kind: ClientErrorKind,
  level: v.optional(ErrorLevel, 'error'),
  message: textBetween(1, ERROR_REPORT_MAX.message),
  stack: v.optional(textUpTo(ERROR_REPORT_MAX.stack)),
  /** Screen or request path with everything identifying taken out. */
  url: v.optional(textUpTo(ERROR_REPORT_MAX.url)),
  appVersion: v.optional(textUpTo(ERROR_REPORT_MAX.appVersion)),
  platform: v.optional(textUpTo(ERROR_REPORT_MAX.platform)),
  serverErrorId: v.optional(ErrorId),
  brigadeId: v.optional(EntityId),
  context: v.optional(v.record(v.string(), v.unknown())),
  occurredAt: v.optional(Timestamp),
})
export type ClientErrorReport = v.InferOutput<typeof ClientErrorReport>

export const ClientErrorResponse = v.object({ errorId: ErrorId })
export type ClientErrorResponse = v.InferOutput<typeof ClientErrorResponse>

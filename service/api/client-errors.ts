// Failures that the apps report: each stands on the console in one line and is kept.

import { randomBytes } from 'node:crypto'
import {
  type ClientErrorReport,
  type ClientErrorResponse,
  type ErrorId,
  formatErrorId,
} from '@crew/domain'
import type { Visit } from '../http/route.ts'

export function reportClientError({
  context,
  body,
}: Visit & { body: ClientErrorReport }): ClientErrorResponse {
  const errorId = body.errorId ?? newErrorId()
  const { kind, url = '', message } = body
  context.store.put('clientError', { ...body, id: errorId, errorId })
  context.print(`App error ${errorId} ${kind} ${url} ${message}`)
  return { errorId }
}

export function newErrorId(): ErrorId {
  return formatErrorId(randomBytes(8))
}

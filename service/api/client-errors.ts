// Failures that the apps report: each stands on the console in one line and is kept.

import type { ClientErrorReport, ClientErrorResponse } from '@crew/domain/records/error-ids'
import { newErrorId } from '../http/exchange.ts'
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

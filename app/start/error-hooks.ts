// Reports the errors that no screen caught, and sends waiting reports each time the app comes to
// the front. Failures that say nothing about the app, such as a lost network, are left out.

import { flushErrorReports, reportError } from '@crew/data/app'
import { type ErrorInfo, isNoiseError } from '@crew/domain/contract/errors/noise'
import { onForeground } from '../platform/foreground'
import { onUncaughtError, type UncaughtError } from '../platform/uncaught-errors'

let installed = false

/** Only the first call acts. */
export function installErrorReporting(): void {
  if (installed) return
  installed = true

  try {
    onUncaughtError(reportUncaught)
    onForeground(flushErrorReports)
    flushErrorReports()
  } catch {
    // The app is worth more than its error reports.
  }
}

function reportUncaught({ error, fatal, via }: UncaughtError): void {
  try {
    if (isNoiseError(describe(error))) return
    reportError({ kind: 'unhandled', level: fatal ? 'fatal' : 'error', error, context: { via } })
  } catch {
    // The platform's own handling must still follow.
  }
}

/** Anything can be thrown, a bare text too. */
function describe(thrown: unknown): ErrorInfo {
  const { name, message, stack } = Object(thrown) as Record<string, unknown>
  return {
    message: typeof message === 'string' ? message : String(thrown ?? ''),
    ...(typeof name === 'string' && { name }),
    ...(typeof stack === 'string' && { stack }),
  }
}

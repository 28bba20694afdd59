// Turns failures into scrubbed, size-limited reports with an id and sends them one by one, in order.
// Sending, storage, random bytes and the clock are handed in; there is no timer of its own.
// It never makes its caller fail: a report that can't be made gives null.

import * as v from 'valibot'
import { clip } from '../../language/words.ts'
import {
  type ClientErrorKind,
  ClientErrorReport,
  ERROR_ID_LENGTH,
  ERROR_ID_RE,
  ERROR_REPORT_MAX,
  type ErrorId,
  type ErrorLevel,
} from '../../records/error-ids.ts'
import { EntityId } from '../../records/fields.ts'
import { formatErrorId } from './ids.ts'
import { cleanContext, jsonText, plainText, scrubText, templatePath } from './scrubbing.ts'

/** New reports that one reporter makes in its life. */
export const MAX_REPORTS_PER_SESSION = 10
/** Unsent reports that are kept; the oldest go first. */
export const MAX_PENDING_REPORTS = 20

export interface WaitingReport extends ClientErrorReport {
  errorId: ErrorId
}

/** "drop" removes a report that the service will never take. */
export type SendOutcome = 'sent' | 'drop' | 'retry'

export interface ReporterContext {
  url?: string | undefined
  appVersion?: string | undefined
  platform?: string | undefined
  brigadeId?: string | undefined
}

export interface ErrorReporterOptions {
  source: ClientErrorReport['source']
  send: (report: WaitingReport) => Promise<SendOutcome>
  /** Without one, reports wait in memory. */
  outbox?: { load: () => unknown; save: (reports: WaitingReport[]) => void }
  context?: () => ReporterContext
  randomBytes: (count: number) => Uint8Array
  maxPerSession?: number
  maxPending?: number
  now?: () => Date
}

export interface ErrorInput {
  kind: ClientErrorKind
  level?: ErrorLevel
  /** What was thrown. */
  error?: unknown
  /** Stands in place of the failure's own message. */
  message?: string
  url?: string
  context?: object
  serverErrorId?: string
  /** An id that the caller has already shown. */
  errorId?: string
}

export interface ErrorReporter {
  report: (input: ErrorInput) => ErrorId | null
  flush: () => Promise<void>
  pending: () => number
}

export function createErrorReporter(options: ErrorReporterOptions): ErrorReporter {
  const { send, outbox, randomBytes } = options
  const { maxPerSession = MAX_REPORTS_PER_SESSION, maxPending = MAX_PENDING_REPORTS } = options

  let made = 0
  const idByKey = new Map<string, ErrorId>()
  /** Null for a failure that was refused. Weak, so that no failure is kept alive. */
  const idByFailure = new WeakMap<object, ErrorId | null>()

  let inMemory: WaitingReport[] = []
  let flushing: Promise<void> | null = null
  let flushAgain = false

  function report(input: ErrorInput): ErrorId | null {
    try {
      return reportFailure(input)
    } catch {
      return null
    }
  }

  function reportFailure(input: ErrorInput): ErrorId | null {
    const failure = typeof input.error === 'object' ? input.error : null
    const known = failure ? idByFailure.get(failure) : undefined
    if (known !== undefined) return known

    const id = reportOnce(input)
    if (failure) idByFailure.set(failure, id)
    return id
  }

  function reportOnce(input: ErrorInput): ErrorId | null {
    const built = buildReport(input, options)
    const key = `${built.url ?? ''}|${built.message}|${stackTop(built.stack)}`
    const known = idByKey.get(key)
    if (known) return known
    if (made >= maxPerSession) return null

    made += 1
    const errorId = isErrorId(input.errorId)
      ? input.errorId
      : formatErrorId(randomBytes(ERROR_ID_LENGTH))
    idByKey.set(key, errorId)
    save([...load(), { ...built, errorId }])
    void flush()

    return errorId
  }

  function flush(): Promise<void> {
    if (flushing) flushAgain = true
    // Started a moment later, so that a report made inside `send` finds this flush running.
    else flushing = Promise.resolve().then(sendWaiting)
    return flushing
  }

  async function sendWaiting(): Promise<void> {
    try {
      do {
        flushAgain = false
        for (const waiting of load()) {
          if ((await trySend(waiting)) === 'retry') return
          save(load().filter(({ errorId }) => errorId !== waiting.errorId))
        }
      } while (flushAgain)
    } finally {
      flushing = null
    }
  }

  async function trySend(waiting: WaitingReport): Promise<SendOutcome> {
    try {
      return await send(waiting)
    } catch {
      return 'retry'
    }
  }

  function load(): WaitingReport[] {
    if (!outbox) return inMemory
    try {
      const saved = outbox.load()
      return Array.isArray(saved) ? saved.flatMap(readWaiting) : []
    } catch {
      return []
    }
  }

  function save(reports: WaitingReport[]): void {
    const newest = reports.slice(-maxPending)
    if (!outbox) {
      inMemory = newest
      return
    }
    try {
      outbox.save(newest)
    } catch {
      // A full disk must not turn one failure into two.
    }
  }

  return { report, flush, pending: () => load().length }
}

function readWaiting(saved: unknown): WaitingReport[] {
  const read = v.safeParse(ClientErrorReport, saved)
  return read.success && read.output.errorId
    ? [{ ...read.output, errorId: read.output.errorId }]
    : []
}

function buildReport(input: ErrorInput, options: ErrorReporterOptions): ClientErrorReport {
  const current = currentContext(options.context)
  const { name, message, stack } = describe(input.error, input.message)
  const url = clip(templatePath(input.url || current.url || ''), ERROR_REPORT_MAX.url)
  const context = cleanContext({ ...(name && name !== 'Error' && { name }), ...input.context })
  const now = options.now?.() ?? new Date()

  return {
    source: options.source,
    kind: input.kind,
    level: input.level ?? 'error',
    message: clip(scrubText(message.trim()), ERROR_REPORT_MAX.message) || '(без текста)',
    ...(stack && { stack: clip(scrubText(stack), ERROR_REPORT_MAX.stack) }),
    ...(url && { url }),
    ...(current.appVersion && {
      appVersion: clip(current.appVersion, ERROR_REPORT_MAX.appVersion),
    }),
    ...(current.platform && { platform: clip(current.platform, ERROR_REPORT_MAX.platform) }),
    ...(isErrorId(input.serverErrorId) && { serverErrorId: input.serverErrorId }),
    ...(v.is(EntityId, current.brigadeId) && { brigadeId: current.brigadeId }),
    ...(context && { context }),
    occurredAt: now.toISOString(),
  }
}

function currentContext(context: ErrorReporterOptions['context']): ReporterContext {
  try {
    return context?.() ?? {}
  } catch {
    return {}
  }
}

interface Description {
  name?: string | undefined
  message: string
  stack?: string | undefined
}

/** Anything can be thrown: an error, a text, a plain object, nothing at all. */
function describe(error: unknown, message: string | undefined): Description {
  if (error instanceof Error) return describeAs(error, message ?? error.message)
  if (message !== undefined) return { message }
  if (typeof error !== 'object' || error === null) return { message: plainText(error) }
  if ('message' in error && typeof error.message === 'string') {
    return describeAs(error, error.message)
  }
  return { message: jsonText(error) }
}

function describeAs(error: object, message: string): Description {
  return { message, name: textOf(error, 'name'), stack: textOf(error, 'stack') }
}

function textOf(error: object, field: string): string | undefined {
  const value: unknown = Reflect.get(error, field)
  return typeof value === 'string' ? value : undefined
}

/** The place where it failed: the first line of the stack that names one. */
function stackTop(stack = ''): string {
  const lines = stack.split('\n').map((line) => line.trim())
  return lines.find((line) => line.startsWith('at ') || line.includes('@')) ?? ''
}

function isErrorId(id: string | undefined): id is ErrorId {
  return id !== undefined && ERROR_ID_RE.test(id)
}

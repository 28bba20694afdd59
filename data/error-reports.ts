// The phone's reports of unexpected failures: where unsent ones wait, how they are sent, and what
// each says about the app. Limits, scrubbing and order are the reporter's own (domain).

import { CLIENT_ERRORS_PATH } from '@crew/domain/contract/errors/ids'
import {
  createErrorReporter,
  type ErrorInput,
  type ErrorReporter,
  type SendOutcome,
  type WaitingReport,
} from '@crew/domain/contract/errors/reporter'
import { templatePath } from '@crew/domain/contract/errors/scrubbing'
import type { ServerProblem } from './api/client.ts'
import { systemClock } from './clock.ts'
import type { Clock, Device } from './ports.ts'

const TIMEOUT_MS = 15_000

interface Options {
  device: Pick<Device, 'http' | 'reportFile' | 'randomBytes'>
  /** Address of the service, without a trailing slash. */
  address: string
  /** The header that names the app. */
  headers: Record<string, string>
  appVersion: string
  platform: string
  getToken: () => string | null
  clock?: Clock
}

export class ErrorReports {
  /** Path of the screen that reports mention. */
  screen: string | undefined
  /** The brigade that reports mention. */
  brigadeId: string | undefined

  readonly #options: Options
  readonly #reporter: ErrorReporter

  constructor(options: Options) {
    const { device, appVersion, platform, clock = systemClock } = options
    this.#options = options
    this.#reporter = createErrorReporter({
      source: 'mobile',
      send: (report) => this.#send(report),
      randomBytes: device.randomBytes,
      now: () => new Date(clock.now()),
      outbox: {
        load: () => JSON.parse(device.reportFile.read() ?? '[]'),
        save: (reports) =>
          device.reportFile.write(reports.length > 0 ? JSON.stringify(reports) : null),
      },
      context: () => ({ url: this.screen, appVersion, platform, brigadeId: this.brigadeId }),
    })
  }

  /** Queues a report and starts sending; gives the id to show, or null when none was made. */
  report(input: ErrorInput): string | null {
    return this.#reporter.report(input)
  }

  /** Starts sending what waits. */
  flush(): void {
    if (this.#reporter.pending() > 0) void this.#reporter.flush()
  }

  /** Reports an answer that the service should not have given. */
  reportServerProblem({ method, path, status, code, issues }: ServerProblem): string | null {
    const template = templatePath(path)
    return this.report({
      kind: 'api',
      message: `${code}: ${method} ${template} → ${status}`,
      context: { method, path: template, status, ...(issues?.length && { issues }) },
    })
  }

  async #send(report: WaitingReport): Promise<SendOutcome> {
    const token = this.#options.getToken()
    let status = await this.#post(report, token)
    // A report is worth having from a phone whose session has ended, too.
    if (status === 401 && token) status = await this.#post(report, null)

    if (status >= 200 && status < 300) return 'sent'
    return status === 0 || status === 408 || status === 429 || status >= 500 ? 'retry' : 'drop'
  }

  async #post(report: WaitingReport, token: string | null): Promise<number> {
    const { device, address, headers, clock = systemClock } = this.#options
    const abort = new AbortController()
    const stopTimer = clock.after(TIMEOUT_MS, () => abort.abort())
    try {
      const response = await device.http.fetch(address + CLIENT_ERRORS_PATH, {
        method: 'POST',
        headers: {
          Accept: 'application/json',
          'Content-Type': 'application/json',
          ...headers,
          ...(token && { Authorization: `Bearer ${token}` }),
        },
        body: JSON.stringify(report),
        signal: abort.signal,
      })
      return response.status
    } finally {
      stopTimer()
    }
  }
}

// How the app exchanges one request with its service: headers, time-outs, checked answers, and every
// failure turned into one of the kinds of data/errors.ts. Nothing is repeated here: that is the
// business of the sync engine and of the screens.

import { otpDelivery } from '@crew/domain/contract/code-delivery'
import { ApiError } from '@crew/domain/records/service'
import * as v from 'valibot'
import { systemClock } from '../clock.ts'
import { ApiRequestError, NetworkError, statusMessage, TimeoutError } from '../errors.ts'
import type { Clock, DownloadRequest, Http, UploadPayload } from '../ports.ts'

export interface ClientOptions {
  /** Address of the service; trailing slashes are dropped. */
  baseUrl: string
  /** The current session token, asked anew for each request. */
  getToken: () => string | null
  http: Http
  /** Sent with every request. */
  headers?: Record<string, string>
  /** Reports a failure of the service itself; gives the id of the report when one was made. */
  onServerProblem?: (problem: ServerProblem) => string | null
  timeoutMs?: number
  clock?: Clock
}

export interface ServerProblem {
  method: string
  path: string
  status: number
  code: string
  /** Where and how an answer broke its schema, at most five places. */
  issues?: string[]
}

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
type Query = Record<string, string | number | undefined>

interface JsonRequest<T> {
  query?: Query
  body?: unknown
  /** Without a schema the answer's body is not looked at. */
  answer?: v.GenericSchema<unknown, T>
  timeoutMs?: number | undefined
}

interface Answer {
  status: number
  /** The parsed body; undefined for an empty or unreadable one. */
  body: unknown
}

export const TIMEOUT_MS = 20_000
export const UPLOAD_TIMEOUT_MS = 120_000

/** A path whose parameters are percent-encoded: at`/projects/${id}`. */
export function at(parts: TemplateStringsArray, ...values: (string | number)[]): string {
  return String.raw({ raw: parts }, ...values.map(encodeURIComponent))
}

export class ServiceConnection {
  readonly baseUrl: string
  readonly #options: ClientOptions
  readonly #clock: Clock

  constructor(options: ClientOptions) {
    this.baseUrl = options.baseUrl.replace(/\/+$/, '')
    this.#options = options
    this.#clock = options.clock ?? systemClock
  }

  /** One JSON request; gives the checked answer. */
  async json<T = void>(method: Method, path: string, request: JsonRequest<T> = {}): Promise<T> {
    const hasBody = request.body !== undefined
    const answer = await this.#exchange(
      this.#address(path, request.query),
      {
        method,
        headers: this.#headers(hasBody ? { 'Content-Type': 'application/json' } : {}),
        ...(hasBody && { body: JSON.stringify(request.body) }),
      },
      request.timeoutMs ?? this.#options.timeoutMs ?? TIMEOUT_MS,
    )
    return this.#read(method, path, answer, request.answer)
  }

  /** Sends a file's bytes by PUT. Only bytes in memory have a time-out. */
  async upload<T = void>(
    path: string,
    payload: UploadPayload,
    request: Pick<JsonRequest<T>, 'query' | 'answer' | 'timeoutMs'> = {},
  ): Promise<T> {
    const address = this.#address(path, request.query)
    const headers = this.#headers({ 'Content-Type': payload.contentType })
    const answer =
      payload.kind === 'blob'
        ? await this.#exchange(
            address,
            { method: 'PUT', headers, body: payload.blob },
            request.timeoutMs ?? UPLOAD_TIMEOUT_MS,
          )
        : await this.#uploadFile(address, payload.uri, headers)
    return this.#read('PUT', path, answer, request.answer)
  }

  /** What a downloader or a player needs to fetch a file itself. */
  file(path: string, accept = 'application/json'): DownloadRequest {
    return { uri: this.#address(path), headers: this.#headers({ Accept: accept }) }
  }

  #address(path: string, query: Query = {}): string {
    const pairs = Object.entries(query)
      .filter((pair): pair is [string, string | number] => pair[1] !== undefined)
      .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)

    return this.baseUrl + path + (pairs.length > 0 ? `?${pairs.join('&')}` : '')
  }

  #headers(extra: Record<string, string>): Record<string, string> {
    const token = this.#options.getToken()
    return {
      Accept: 'application/json',
      ...this.#options.headers,
      ...extra,
      ...(token && { Authorization: `Bearer ${token}` }),
    }
  }

  /**
   * The time-out covers the answer's body too: on a bad line the headers often come alone, and a
   * body that never ends would hold up whoever waits for it.
   */
  async #exchange(address: string, init: RequestInit, timeoutMs: number): Promise<Answer> {
    const abort = new AbortController()
    let stopTimer = () => {}
    const timeout = new Promise<never>((_, reject) => {
      stopTimer = this.#clock.after(timeoutMs, () => {
        reject(new TimeoutError())
        abort.abort()
      })
    })

    try {
      return await Promise.race([this.#fetch(address, { ...init, signal: abort.signal }), timeout])
    } catch (error) {
      throw error instanceof NetworkError ? error : new NetworkError()
    } finally {
      stopTimer()
    }
  }

  async #fetch(address: string, init: RequestInit): Promise<Answer> {
    const response = await this.#options.http.fetch(address, init)
    // A connection lost inside the body of a success is a lost connection, not a strange answer.
    const text = await response.text().catch((error) => {
      if (response.ok) throw error
      return ''
    })
    return { status: response.status, body: parseJson(text) }
  }

  async #uploadFile(
    address: string,
    fileUri: string,
    headers: Record<string, string>,
  ): Promise<Answer> {
    const { uploadFile } = this.#options.http
    if (!uploadFile) throw new Error('This platform does not upload files by address.')

    try {
      const { status, body } = await uploadFile(address, fileUri, headers)
      return { status, body: parseJson(body) }
    } catch {
      throw new NetworkError()
    }
  }

  #read<T>(
    method: Method,
    path: string,
    { status, body }: Answer,
    schema: v.GenericSchema<unknown, T> | undefined,
  ): T {
    if (status < 200 || status > 299) throw this.#failure(method, path, status, body)
    if (!schema) return undefined as T

    const checked = v.safeParse(schema, body)
    if (checked.success) return checked.output

    const code = 'bad_response'
    const issues = checked.issues.slice(0, 5).map(describeIssue)
    throw new ApiRequestError('Сервер ответил непонятно. Обновите приложение.', {
      status,
      code,
      errorId: this.#report({ method, path, status, code, issues }),
    })
  }

  #failure(method: Method, path: string, status: number, body: unknown): ApiRequestError {
    const told = v.safeParse(ApiError, body)
    if (told.success) {
      const { error: code, message, ...details } = told.output
      return new ApiRequestError(message, {
        status,
        code,
        retryAfter: details.retryAfter,
        attemptsLeft: details.attemptsLeft,
        phone: details.phone,
        delivery: otpDelivery(details),
        errorId: details.errorId,
      })
    }

    const code = `http_${status}`
    return new ApiRequestError(statusMessage(status), {
      status,
      code,
      errorId: status >= 500 ? this.#report({ method, path, status, code }) : undefined,
    })
  }

  #report(problem: ServerProblem): string | undefined {
    try {
      return this.#options.onServerProblem?.(problem) ?? undefined
    } catch {
      return undefined // reporting must not hide the failure itself
    }
  }
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** "changes.#.data.room.id: string": the place without its list positions, and the broken rule. */
export function describeIssue(issue: v.BaseIssue<unknown>): string {
  const place = (issue.path ?? []).map(({ key }) => (typeof key === 'number' ? '#' : String(key)))
  return `${place.join('.')}: ${issue.type}`
}

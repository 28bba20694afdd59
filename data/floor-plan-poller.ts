// Asks the service about a project's floor-plan sheets while their card is shown: quickly at first,
// ever more slowly while nothing changes, with growing pauses after failures, and not at all once
// nothing is pending.

import type { BtiResponse } from '@crew/domain/records/floor-plan'
import type { LocalDb } from './db/local-db.ts'
import { isUnsent } from './db/records.ts'
import { ApiRequestError, NetworkError } from './errors.ts'
import { btiNeedsPolling, isBtiPhoto, projectBtiItems, readBti, writeBti } from './floor-plan.ts'
import { Listeners } from './listeners.ts'
import { Poller } from './poller.ts'

/** "none": the service has no such project. */
export type BtiNetState = 'idle' | 'loading' | 'ok' | 'offline' | 'error' | 'none'

/** Wait by the number of answers in a row that brought nothing new. */
const CALM_POLLS = [
  { below: 12, delayMs: 5000 },
  { below: 30, delayMs: 15_000 },
  { below: Number.POSITIVE_INFINITY, delayMs: 30_000 },
]
/** Waits after the first, second … failure in a row; the last one stays. */
const RETRY_DELAYS_MS = [15_000, 30_000, 60_000]

interface Options {
  db: LocalDb
  projectId: string
  service: {
    list(): Promise<BtiResponse>
    retry(photoId: string): Promise<BtiResponse>
  }
  isOnline: () => boolean
}

export class FloorPlanPoller {
  readonly #options: Options
  readonly #poller: Poller
  readonly #listeners = new Listeners()
  #net: BtiNetState = 'idle'
  #unchanged = 0
  #failures = 0

  constructor(options: Options) {
    this.#options = options
    this.#poller = new Poller({ clock: options.db.clock, run: () => this.#run() })
  }

  start(): void {
    const startAnew = () => {
      this.#unchanged = 0
    }
    this.#poller.follow(this.#options.db, () => this.#asked(), startAnew)
    this.#poller.tick()
  }

  stop(): void {
    this.#poller.stop()
  }

  subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener)

  getNet = (): BtiNetState => this.#net

  /** The network is back. */
  resume = (): void => {
    this.#failures = 0
    this.#poller.tick()
  }

  /** Has a sheet read again; a failure reaches the caller. */
  async retry(photoId: string): Promise<void> {
    const { db, projectId, service } = this.#options
    writeBti(db, projectId, await service.retry(photoId))
    this.#unchanged = 0
    this.#poller.tick()
  }

  async #run(): Promise<number | null> {
    const outcome = await this.#ask()
    if (this.#poller.isStopped) return null
    this.#setNet(outcome)

    const { db, projectId } = this.#options
    if (!btiNeedsPolling(projectBtiItems(db, projectId), readBti(db, projectId))) return null
    if (outcome === 'ok') return CALM_POLLS.find(({ below }) => this.#unchanged < below)!.delayMs
    return RETRY_DELAYS_MS[Math.min(this.#failures, RETRY_DELAYS_MS.length) - 1]!
  }

  async #ask(): Promise<BtiNetState> {
    const { db, projectId, service, isOnline } = this.#options
    if (!isOnline()) {
      this.#failures += 1
      return 'offline'
    }
    if (this.#isNew()) {
      this.#failures += 1
      return 'none'
    }
    if (this.#net === 'idle') this.#setNet('loading')
    try {
      const isNew = writeBti(db, projectId, await service.list())
      this.#unchanged = isNew ? 0 : this.#unchanged + 1
      this.#failures = 0
      return 'ok'
    } catch (error) {
      this.#failures += 1
      if (error instanceof NetworkError) return 'offline'
      return error instanceof ApiRequestError && error.status === 404 ? 'none' : 'error'
    }
  }

  /** The service refuses questions about a project that has not reached it. */
  #isNew(): boolean {
    const { db, projectId } = this.#options
    return isUnsent(db.get(projectId))
  }

  /** What there is to ask about: the project, its sheets, and which of them the service has. */
  #asked(): string {
    const { db, projectId } = this.#options
    const sheets = db.photos({ projectId }).filter(isBtiPhoto)
    return [this.#isNew(), ...sheets.map(({ id, uploaded }) => `${id}:${uploaded}`)].join()
  }

  #setNet(state: BtiNetState): void {
    if (state === this.#net) return
    this.#net = state
    this.#listeners.tell()
  }
}

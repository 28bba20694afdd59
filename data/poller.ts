// Asks the service again and again while a screen needs it: one run at a time, and each run says when
// the next one follows. Whatever asks for a run meanwhile gets one more right after it.

import { systemClock } from './clock.ts'
import type { LocalDb } from './db/local-db.ts'
import type { Clock } from './ports.ts'

const AFTER_CHANGE_MS = 300

interface Options {
  /** Does the work; gives the wait before the next run, or null to rest until asked. */
  run: () => Promise<number | null>
  clock?: Clock
}

export class Poller {
  readonly #run: Options['run']
  readonly #clock: Clock
  #isRunning = false
  #runAgain = false
  #isStopped = false
  #cancelTimer: (() => void) | null = null
  #stopFollowing = () => {}

  constructor({ run, clock = systemClock }: Options) {
    this.#run = run
    this.#clock = clock
  }

  get isStopped(): boolean {
    return this.#isStopped
  }

  /** Runs now, or once more after the run under way. */
  tick = (): void => {
    if (this.#isStopped) return
    if (this.#isRunning) {
      this.#runAgain = true
      return
    }
    this.#unschedule()
    void this.#runOnce()
  }

  /** Runs after a while, in place of the run planned so far. */
  tickIn(delayMs: number): void {
    if (this.#isStopped) return
    this.#unschedule()
    this.#cancelTimer = this.#clock.after(delayMs, () => {
      this.#cancelTimer = null
      this.tick()
    })
  }

  /** Runs soon after each change of what `read` gives, such as the photos that have been uploaded. */
  follow(db: LocalDb, read: () => string, onChange = () => {}): void {
    let known = read()
    this.#stopFollowing = db.subscribe(() => {
      const current = read()
      if (current === known) return
      known = current
      onChange()
      this.tickIn(AFTER_CHANGE_MS)
    })
  }

  /** Ends for good; a run under way ends by itself. */
  stop(): void {
    this.#isStopped = true
    this.#stopFollowing()
    this.#unschedule()
  }

  async #runOnce(): Promise<void> {
    this.#isRunning = true
    try {
      const delayMs = await this.#run()
      // A run that an event has planned meanwhile is sooner than the usual one.
      if (delayMs !== null && !this.#cancelTimer) this.tickIn(delayMs)
    } finally {
      this.#isRunning = false
      const runAgain = this.#runAgain
      this.#runAgain = false
      if (runAgain) this.tick()
    }
  }

  #unschedule(): void {
    this.#cancelTimer?.()
    this.#cancelTimer = null
  }
}

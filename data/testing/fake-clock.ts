// A clock that stands still until a test moves it.

import type { Clock } from '../ports.ts'

interface Timer {
  at: number
  action: () => void
}

export class FakeClock implements Clock {
  #now: number
  readonly #timers = new Set<Timer>()

  constructor(now = Date.parse('2027-01-01T08:00:00Z')) {
    this.#now = now
  }

  now = (): number => this.#now

  after = (delayMs: number, action: () => void): (() => void) => {
    const timer = { at: this.#now + delayMs, action }
    this.#timers.add(timer)
    return () => this.#timers.delete(timer)
  }

  /** Sets the time without running anything: the user has changed the phone's clock. */
  set(now: number): void {
    this.#now = now
  }

  /** Runs all timers of the next milliseconds in their order, each with all that follows from it. */
  async pass(ms: number): Promise<void> {
    const end = this.#now + ms
    await settle()
    for (;;) {
      const next = [...this.#timers].filter(({ at }) => at <= end).sort((a, b) => a.at - b.at)[0]
      if (!next) break
      this.#timers.delete(next)
      this.#now = Math.max(this.#now, next.at)
      next.action()
      await settle()
    }
    this.#now = end
  }
}

/** Lets everything run that needs no timer: promises, and files of a Node device. */
export async function settle(): Promise<void> {
  for (let i = 0; i < 5; i++) await new Promise((resolve) => setImmediate(resolve))
}

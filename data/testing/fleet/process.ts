// One run of the app on a phone. Everything that it asks of the phone takes a while, and once it is
// killed nothing more of it happens: no timer rings, no write begins, no answer arrives.

import type { Clock } from '../../ports.ts'
import type { FakeClock } from '../fake-clock.ts'
import type { Random } from './random.ts'

export class Process {
  isAlive = true
  /** The clock that the app reads: it may be wrong, but it runs at the right speed. */
  readonly clock: Clock
  readonly #random: Random

  constructor(time: FakeClock, random: Random, readSkewMs: () => number) {
    this.#random = random
    this.clock = {
      now: () => time.now() + readSkewMs(),
      after: (delayMs, action) =>
        time.after(delayMs, () => {
          if (this.isAlive) action()
        }),
    }
  }

  kill(): void {
    this.isAlive = false
  }

  /** Does the work after up to `maxMs`. A killed app neither does it nor hears of it. */
  async soon<Result>(maxMs: number, work: () => Result | Promise<Result>): Promise<Result> {
    await new Promise<void>((resolve) => {
      this.clock.after(this.#random.between(0, maxMs), resolve)
    })
    return this.hears(work())
  }

  /** Passes on how something ended that goes on without the app, such as a request. */
  hears<Result>(outcome: Result | Promise<Result>): Promise<Result> {
    return new Promise((resolve, reject) => {
      Promise.resolve(outcome).then(
        (result) => this.isAlive && resolve(result),
        (error) => this.isAlive && reject(error),
      )
    })
  }

  /** Does pieces of work strictly one after another. */
  line(maxMs: number): <Result>(work: () => Result | Promise<Result>) => Promise<Result> {
    let last: Promise<unknown> = Promise.resolve()
    return (work) => {
      const result = last.then(() => this.soon(maxMs, work))
      last = result.catch(() => {})
      return result
    }
  }
}

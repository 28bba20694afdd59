// Stamps of edits: each is later than every one that this phone has given or seen, whatever its clock
// says. So an edit always wins over the version that it changes.

import type { Clock } from '../ports.ts'
import { OWN_STAMP } from './records.ts'

/**
 * Years have four digits. After a stamp from the last one, which no clock gives by itself, nobody
 * could make a later one that the service takes: such a stamp doesn't count.
 */
const END = '9999-01-01T00:00:00.000Z'
const END_MS = Date.parse(END)

export class Stamps {
  readonly #clock: Clock
  #lastMs = 0

  constructor(clock: Clock) {
    this.#clock = clock
  }

  next(): string {
    this.#lastMs = Math.max(this.#clock.now(), this.#lastMs + 1)
    return new Date(this.#lastMs).toISOString()
  }

  /** Later stamps will be later than these. */
  note(records: readonly { updatedAt: string }[]): void {
    let latest = ''
    for (const { updatedAt } of records) {
      if (!OWN_STAMP.test(updatedAt)) this.#noteOne(updatedAt)
      else if (updatedAt > latest && updatedAt < END) latest = updatedAt
    }
    this.#noteOne(latest)
  }

  #noteOne(updatedAt: string): void {
    const ms = Date.parse(updatedAt) || 0
    if (ms < END_MS) this.#lastMs = Math.max(this.#lastMs, ms)
  }
}

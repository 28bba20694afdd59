// Pollers that screens share: there is one for each key, from the first screen that holds it to the last.

import type { Poller } from './poller.ts'

interface SharedPoller {
  poller: Poller
  holders: number
}

export class SharedPollers {
  readonly #shared = new Map<string, SharedPoller>()

  /** Polls until the returned function is called, by each screen for itself. */
  hold(key: string, create: () => Poller): () => void {
    const shared = this.#shared.get(key) ?? { poller: create(), holders: 0 }
    this.#shared.set(key, shared)
    if (shared.holders === 0) shared.poller.tick()
    shared.holders += 1

    let isHeld = true
    return () => {
      if (!isHeld) return
      isHeld = false
      shared.holders -= 1
      if (shared.holders > 0) return
      shared.poller.stop()
      this.#shared.delete(key)
    }
  }

  /** Runs all of them now. */
  tick(): void {
    for (const { poller } of this.#shared.values()) poller.tick()
  }
}

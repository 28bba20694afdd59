// A list of listeners that are told of a change.
// A listener that throws is reported; it stops neither the others nor the change itself.

import { reportUnexpected } from './errors.ts'

export class Listeners {
  readonly #listeners = new Set<() => void>()

  /** Adds a listener; the returned function removes it. */
  add(listener: () => void): () => void {
    // Each subscription is its own, also when two screens hand in the same function.
    const own = () => listener()
    this.#listeners.add(own)
    return () => this.#listeners.delete(own)
  }

  tell(): void {
    for (const listener of [...this.#listeners]) {
      try {
        listener()
      } catch (error) {
        reportUnexpected(error)
      }
    }
  }
}

// Brings changes from memory to the file, in their order, one transaction at a time. All that is
// changed in one tick is one transaction: a report comes with its photos, or not at all.
// What failed to be written stays first in line: later changes are written together with it, never
// before it, because a pulled page is complete only with the pages before it.

import { addChanges, type Changes, isEmpty, noChanges } from './changes.ts'

interface Store {
  commit(changes: Changes): Promise<void>
}

export class WriteQueue {
  /** Why the latest write failed; null when everything is in the file. */
  error: string | null = null

  readonly #store: Store
  readonly #onErrorChange: () => void
  #waiting = noChanges()
  /** The writes under way. */
  #writing: Promise<void> | null = null

  constructor(store: Store, onErrorChange: () => void) {
    this.#store = store
    this.#onErrorChange = onErrorChange
  }

  /** Starts writing at the end of this tick, or right after the write under way. */
  add(changes: Changes): void {
    addChanges(this.#waiting, changes)
    this.retry()
  }

  /** Tries again what could not be written. */
  retry(): void {
    if (!this.#writing && !isEmpty(this.#waiting)) this.#writing = this.#writeAll()
  }

  /** Resolves when every write started so far has ended, well or badly. */
  async flush(): Promise<void> {
    await this.#writing
  }

  async #writeAll(): Promise<void> {
    await null // until the end of the tick
    let failed = false
    while (!isEmpty(this.#waiting) && !failed) {
      const changes = this.#waiting
      this.#waiting = noChanges()
      try {
        await this.#store.commit(changes)
        this.#setError(null)
      } catch (error) {
        const cameMeanwhile = this.#waiting
        failed = isEmpty(cameMeanwhile)
        addChanges(changes, cameMeanwhile)
        this.#waiting = changes
        this.#setError(error instanceof Error ? error.message : String(error))
      }
    }
    this.#writing = null
  }

  #setError(error: string | null): void {
    if (error === this.error) return
    this.error = error
    this.#onErrorChange()
  }
}

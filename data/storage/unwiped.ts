// Brigades whose data were to be deleted and are still on the phone in part. They are written down
// in the secure store: the next start of the app goes on with them, and nobody opens them before.

import { reportUnexpected } from '../errors.ts'
import type { SecureStore } from '../ports.ts'

const KEY = 'tevlan.unwiped'

export class UnwipedBrigades {
  readonly #secureStore: SecureStore
  readonly #ids = new Set<string>()
  #reading: Promise<void> | null = null

  constructor(secureStore: SecureStore) {
    this.#secureStore = secureStore
  }

  /** Those that the last run has left, and those of this one. Rejects when it cannot know them. */
  async ids(): Promise<ReadonlySet<string>> {
    this.#reading ??= this.#read().catch((error) => {
      this.#reading = null
      throw error
    })
    await this.#reading
    return this.#ids
  }

  async #read(): Promise<void> {
    const text = await this.#secureStore.get(KEY)
    for (const id of text?.split(' ') ?? []) this.#ids.add(id)
  }

  /** Takes note of how a wipe has ended. What cannot be struck off the list stays on it. */
  async note(brigadeId: string, isAllGone: boolean): Promise<void> {
    if (!isAllGone) this.#ids.add(brigadeId)
    try {
      const known = await this.ids()
      if (!known.has(brigadeId)) return

      const left = [...known].filter((id) => !isAllGone || id !== brigadeId)
      if (left.length > 0) await this.#secureStore.set(KEY, left.join(' '))
      else await this.#secureStore.remove(KEY)
      if (isAllGone) this.#ids.delete(brigadeId)
    } catch (error) {
      reportUnexpected(error)
    }
  }
}

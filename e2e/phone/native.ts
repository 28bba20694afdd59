// How native code looks from JavaScript.

import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'

type Native = Record<string, unknown>

/** A native object of which the app may also call what is not written here: that does nothing. */
export function native(known: object = {}): object {
  return new Proxy(known as Native, {
    get(methods, name) {
      if (name in methods || typeof name === 'symbol' || name === 'then')
        return methods[String(name)]
      return name === 'getConstants' ? () => ({}) : () => {}
    },
  })
}

type Listener = (...words: unknown[]) => void

/** What Expo's native objects are made of. */
export class SharedObject {
  readonly #listeners = new Map<string, Set<Listener>>()

  addListener(event: string, listener: Listener): { remove: () => void } {
    const listeners = this.#listeners.get(event) ?? new Set()
    this.#listeners.set(event, listeners.add(listener))
    return { remove: () => listeners.delete(listener) }
  }

  removeAllListeners(event: string): void {
    this.#listeners.delete(event)
  }

  emit(event: string, ...words: unknown[]): void {
    for (const listener of [...(this.#listeners.get(event) ?? [])]) listener(...words)
  }

  release(): void {}
}

/** Addresses of folders end with a slash. */
export function addressOf(path: string, isFolder = false): string {
  return pathToFileURL(path).href + (isFolder ? '/' : '')
}

export function pathOf(address: string): string {
  return join(fileURLToPath(address), '.').replace(/\/$/, '')
}

// What every handler works with besides the request itself. Each running service has its own.

import type { Store } from './store/store.ts'
import type { Switches } from './switches.ts'

export interface Context {
  store: Store
  switches: Switches
  /** The latest answered requests since the last reset, the oldest first; status 0 is a dropped connection. */
  log: LoggedRequest[]
  now: () => number
  /** Writes one line on the console. Never a token, a header or a body. */
  print: (line: string) => void
  /** How long the reading of a photo or a recording stays "pending". */
  readingMs: number
  /** How long the answer to a dictation takes. */
  dictationMs: number
}

interface LoggedRequest {
  method: string
  path: string
  status: number
}

/** The clock as records write it. */
export function isoNow({ now }: Context): string {
  return new Date(now()).toISOString()
}

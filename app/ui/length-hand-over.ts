// When a typed length reaches the screen: 600 ms after the last key, or at once when the box is
// left, its done key is pressed, it goes away or the app goes to the background. What the box
// showed as understood is never lost. Lengths are whole millimetres, undefined for an empty box.

import { lengthError, parseLength } from './lengths'

const PAUSE_MS = 600

export class LengthHandOver {
  /** The screen's own handler and rule, as of its last redraw. */
  receive: (mm: number | undefined) => void = () => {}
  positive = true

  /** What the screen is taken to hold, and what it last passed in. */
  #last: number | undefined
  #given: number | undefined
  #waiting: { text: string; timer: ReturnType<typeof setTimeout> } | undefined

  constructor(value: number | undefined) {
    this.#last = value
    this.#given = value
  }

  /** Hands the text over after a pause; a later key starts the pause again. */
  afterPause(text: string): void {
    this.#drop()
    this.#waiting = { text, timer: setTimeout(() => this.flush(), PAUSE_MS) }
  }

  /** Hands the text over at once, in place of one that waits. */
  now(text: string): void {
    this.#drop()
    const reading = parseLength(text)
    if (lengthError(reading, this.positive)) return

    const mm = reading.kind === 'ok' ? reading.mm : undefined
    if (mm === this.#last) return

    this.#last = mm
    this.receive(mm)
  }

  /** Hands over a text that still waits. */
  flush(): void {
    if (this.#waiting) this.now(this.#waiting.text)
  }

  /** Takes the value that the screen passes in; true when it is news to the box. */
  follow(value: number | undefined): boolean {
    if (value === this.#given) return false

    this.#given = value
    if (value === this.#last) return false

    this.#last = value
    return true
  }

  #drop(): void {
    clearTimeout(this.#waiting?.timer)
    this.#waiting = undefined
  }
}

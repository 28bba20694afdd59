// What a person types into a box, against the value that is stored for it. The store holds what the text
// means: a red text, or one that says nothing, leaves what stood there before it was typed.
// A value from elsewhere replaces a text that has been stored, never one that still waits.

export type TextReading<Value> =
  | { kind: 'value'; value: Value }
  | { kind: 'nothing' }
  /** Shown in red, with the reason. */
  | { kind: 'wrong'; error: string }

/** Whether a value is the first of its typing, replaces an earlier one, or is what stood there before. */
export type TypingStep = 'first' | 'again' | 'back'

/** When a readable text is stored at the latest, besides when its box is left. */
export type StoreMoment = 'key' | 'pause' | 'leaving'

const PAUSE_MS = 600

export class TypedText<Value> {
  /** The screen's own, as of its last redraw. */
  read: (text: string) => TextReading<Value> = () => ({ kind: 'nothing' })
  store: (value: Value, step: TypingStep) => void = () => {}

  /** Null while the box shows the stored value. */
  #text: string | null
  /** What the screen passed in last, what it is taken to hold, and what stood there before the typing. */
  #given: Value
  #stored: Value
  #before: Value
  #pause: ReturnType<typeof setTimeout> | undefined

  constructor(value: Value, text: string | null = null) {
    this.#text = text
    this.#given = this.#stored = this.#before = value
  }

  type(text: string, moment: StoreMoment): void {
    if (this.#text === null) this.#stored = this.#before = this.#given
    this.#text = text
    clearTimeout(this.#pause)
    if (moment === 'leaving') return
    // What a half-typed text has stored goes at once when the text turns red.
    if (moment === 'key' || this.read(text).kind !== 'value') this.settle()
    else this.#pause = setTimeout(() => this.settle(), PAUSE_MS)
  }

  /** Stores what the text means now. */
  settle(): void {
    clearTimeout(this.#pause)
    if (this.#text === null) return
    const reading = this.read(this.#text)
    const value = reading.kind === 'value' ? reading.value : this.#before
    if (value === this.#stored) return

    const isFirst = this.#stored === this.#before
    this.#stored = value
    this.store(value, isFirst ? 'first' : value === this.#before ? 'back' : 'again')
  }

  /** The box is left; true when it shows the stored value again. A red text stays. */
  leave(): boolean {
    this.settle()
    if (this.#text !== null && this.read(this.#text).kind === 'wrong') return false
    this.drop()
    return true
  }

  /** Forgets the text. */
  drop(): void {
    clearTimeout(this.#pause)
    this.#text = null
  }

  /** Takes the value that the screen passes in; true when it replaces the text. */
  follow(value: Value): boolean {
    if (value === this.#given) return false
    this.#given = value
    if (value === this.#stored) return false

    const waits = this.#waits()
    this.#stored = this.#before = value
    if (waits) return false
    this.drop()
    return true
  }

  #waits(): boolean {
    if (this.#text === null) return false
    const reading = this.read(this.#text)
    return reading.kind === 'wrong' || (reading.kind === 'value' && reading.value !== this.#stored)
  }
}

// Runs a box whose text stands for a stored value, from the first key until the box is left.

import { type Dispatch, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { onBackground } from '../platform/foreground'
import { selectWhole } from '../platform/select-text'
import type { TextInputHandle } from './text'
import { type StoreMoment, type TextReading, TypedText, type TypingStep } from './typed-text'

/** The text of a box, kept by a screen that outlives the box; null while it shows the stored value. */
export type KeptText = readonly [text: string | null, keep: Dispatch<string | null>]

interface Options<Value> {
  value: Value
  write: (value: Value) => string
  read: (text: string) => TextReading<Value>
  store: (value: Value, step: TypingStep) => void
  moment: StoreMoment
  kept?: KeptText | undefined
}

interface TypedBox<Value> {
  /** For the text input. */
  input: RefObject<TextInputHandle | null>
  text: string
  /** False while the box shows the stored value. */
  isTyped: boolean
  reading: TextReading<Value>
  type: (text: string) => void
  /** Stores the text at once. */
  settle: () => void
  leave: () => void
  /** Goes back to the stored value. */
  drop: () => void
}

export function useTypedText<Value>(options: Options<Value>): TypedBox<Value> {
  const { value, write, read, store, moment, kept } = options
  const own = useState<string | null>(null)
  const [typed, setTyped] = kept ?? own
  const [box] = useState(() => new TypedText(value, typed))
  const input = useRef<TextInputHandle>(null)

  useLayoutEffect(() => {
    box.read = read
    box.store = store
    if (box.follow(value)) setTyped(null)
  })

  // The next key replaces a value that came from elsewhere, as it replaces the one that was there.
  const text = typed ?? write(value)
  const isTyped = typed !== null
  useLayoutEffect(() => {
    if (!isTyped && input.current?.isFocused()) selectWhole(input.current, text)
  }, [isTyped, text])

  useEffect(() => {
    const unsubscribe = onBackground(() => box.settle())
    return () => {
      unsubscribe()
      box.settle()
    }
  }, [box])

  const reading: TextReading<Value> = isTyped ? read(text) : { kind: 'value', value }

  return {
    input,
    text,
    isTyped,
    reading,
    type(next) {
      setTyped(next)
      box.type(next, moment)
    },
    settle: () => box.settle(),
    leave() {
      if (box.leave()) setTyped(null)
    },
    drop() {
      box.drop()
      setTyped(null)
    },
  }
}

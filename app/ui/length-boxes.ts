// Leads the keyboard's enter key from one length box to the next, so that the crew types a room or an
// element without touching the screen between two lengths.

import { useEffect, useRef } from 'react'
import { takeFocus } from './take-focus'
import type { TextInputHandle } from './text'

interface LengthBox {
  key: string
  /** What stands in it. */
  length: number | undefined
}

export interface LengthBoxProps {
  ref: (field: TextInputHandle | null) => void
  onNext: (() => void) | undefined
}

/**
 * Gives what the length field with a key needs. The boxes come in the order of measuring; the one
 * that is `asked` for takes the focus once, as soon as it shows.
 */
export function useLengthBoxes(
  boxes: readonly LengthBox[],
  asked?: string,
): (key: string) => LengthBoxProps {
  const fields = useRef(new Map<string, TextInputHandle>())
  const answered = useRef<string>(undefined)
  // Boxes that were out of sight, as on another tab, may be asked for the same one again.
  useEffect(
    () => () => {
      answered.current = undefined
    },
    [],
  )

  return (key) => {
    const next = nextBox(boxes, key)
    return {
      ref(field) {
        if (!field) {
          fields.current.delete(key)
          return
        }
        fields.current.set(key, field)
        if (key !== asked || asked === answered.current) return
        answered.current = asked
        takeFocus(field)
      },
      onNext: next === undefined ? undefined : () => fields.current.get(next)?.focus(),
    }
  }
}

/** The next box that is still empty, else simply the next one; none after the last. */
export function nextBox(boxes: readonly LengthBox[], from: string): string | undefined {
  const rest = boxes.slice(boxes.findIndex(({ key }) => key === from) + 1)
  return (rest.find(({ length }) => length === undefined) ?? rest[0])?.key
}

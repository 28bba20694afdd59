// Leads the keyboard's enter key from the ceiling's box around the walls, so that the crew measures
// a room without touching the screen between two lengths.

import type { Room } from '@crew/domain/rooms'
import { useRef } from 'react'
import type { TextInputHandle } from '../../ui/text'

export interface LengthBoxProps {
  ref: (field: TextInputHandle | null) => void
  onNext: (() => void) | undefined
}

/** Gives what the length box of the ceiling ("ceiling") or of a wall (its id) needs. */
export function useLengthBoxes(room: Room): (key: string) => LengthBoxProps {
  const fields = useRef(new Map<string, TextInputHandle>())
  return (key) => {
    const next = nextBox(room, key)
    return {
      ref(field) {
        if (field) fields.current.set(key, field)
        else fields.current.delete(key)
      },
      onNext: next === undefined ? undefined : () => fields.current.get(next)?.focus(),
    }
  }
}

/** The next box that is still empty, else simply the next one; none after the last wall. */
export function nextBox({ ceilingHeight, walls }: Room, from: string): string | undefined {
  const boxes = [
    { key: 'ceiling', length: ceilingHeight },
    ...walls.map(({ id, length }) => ({ key: id, length })),
  ]
  const rest = boxes.slice(boxes.findIndex(({ key }) => key === from) + 1)
  return (rest.find(({ length }) => length === undefined) ?? rest[0])?.key
}

// Where the keyboard types next.

import type { RefObject } from 'react'
import type { TextInputHandle } from './text'

/**
 * The ref of a text box that appears on an open screen and is to be typed into at once. Android's own
 * `autoFocus` acts before such a box has its place, and scrolls the screen to its top.
 */
export function takeFocus(field: TextInputHandle | null): void {
  field?.focus()
}

/** Of a box whose enter key leads to another one; the keyboard stays up meanwhile. */
export function leadingTo(next: RefObject<TextInputHandle | null>) {
  return {
    onSubmitEditing: () => next.current?.focus(),
    submitBehavior: 'submit',
    returnKeyType: 'next',
  } as const
}

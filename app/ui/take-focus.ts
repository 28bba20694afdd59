// The ref of a text box that appears on an open screen and is to be typed into at once. Android's own
// `autoFocus` acts before such a box has its place, and scrolls the screen to its top.

import type { TextInputHandle } from './text'

export function takeFocus(field: TextInputHandle | null): void {
  field?.focus()
}

// The browser half selects the text by itself and at once. react-native-web does it in a timer, which
// on a busy phone fires after the first typed digit: the next one replaced it, and 50 became 0.

import type { TextInput, TextInputProps } from 'react-native'

type FocusProps = Pick<TextInputProps, 'selectTextOnFocus' | 'onFocus'>

export function focusProps({ selectTextOnFocus, onFocus }: FocusProps): FocusProps {
  if (!selectTextOnFocus) return { onFocus }
  return {
    onFocus(event) {
      selectAll(event.target as unknown as HTMLInputElement)
      onFocus?.(event)
    },
  }
}

export function selectWhole(box: TextInput, _text: string): void {
  selectAll(box as unknown as HTMLInputElement)
}

function selectAll(box: HTMLInputElement): void {
  box.select()
  // A press puts the caret where it was made, right after the focus; its click comes before any key.
  if (box.matches(':active')) box.addEventListener('click', () => box.select(), { once: true })
}

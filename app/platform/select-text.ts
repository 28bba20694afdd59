// Text boxes whose whole text is selected as they take the focus, so that typing replaces it.

import type { TextInput, TextInputProps } from 'react-native'

type FocusProps = Pick<TextInputProps, 'selectTextOnFocus' | 'onFocus'>

export function focusProps(props: FocusProps): FocusProps {
  return props
}

export function selectWhole(box: TextInput, text: string): void {
  box.setSelection(0, text.length)
}

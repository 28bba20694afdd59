// Text boxes whose whole text is selected as they take the focus, so that typing replaces it.

import type { TextInputProps } from 'react-native'

type FocusProps = Pick<TextInputProps, 'selectTextOnFocus' | 'onFocus'>

export function focusProps(props: FocusProps): FocusProps {
  return props
}

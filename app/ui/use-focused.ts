// Whether a text box has the focus, told to the box itself before its caller.

import { useState } from 'react'
import type { TextInputProps } from 'react-native'

type Handlers = Pick<TextInputProps, 'onFocus' | 'onBlur'>

export function useFocused({ onFocus, onBlur }: Handlers): [focused: boolean, handlers: Handlers] {
  const [focused, setFocused] = useState(false)
  return [
    focused,
    {
      onFocus(event) {
        setFocused(true)
        onFocus?.(event)
      },
      onBlur(event) {
        setFocused(false)
        onBlur?.(event)
      },
    },
  ]
}

// A text box without a label above it, whose frame shows the focus and a mistake. Forms use `Field`.

import { type Ref, useState } from 'react'
import { StyleSheet, type TextInputProps } from 'react-native'
import { TextInput, type TextInputHandle } from './text'
import { colors, font, radius, space, TOUCH } from './theme'

interface Props extends TextInputProps {
  /** Read aloud in place of a label. */
  accessibilityLabel: string
  wrong?: boolean
  ref?: Ref<TextInputHandle> | undefined
}

export function TextBox({ wrong = false, style, onFocus, onBlur, ...input }: Props) {
  const [focused, setFocused] = useState(false)
  return (
    <TextInput
      {...input}
      wrong={wrong}
      onFocus={(event) => {
        setFocused(true)
        onFocus?.(event)
      }}
      onBlur={(event) => {
        setFocused(false)
        onBlur?.(event)
      }}
      style={[
        styles.box,
        style,
        focused && { borderColor: colors.primary },
        wrong && { borderColor: colors.danger },
      ]}
    />
  )
}

const styles = StyleSheet.create({
  box: {
    minHeight: TOUCH,
    paddingHorizontal: space.md,
    fontSize: font.input,
    color: colors.text,
    backgroundColor: colors.field,
    borderWidth: 1.5,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
    outlineStyle: 'solid', // the frame itself shows the focus
    outlineWidth: 0,
  },
})

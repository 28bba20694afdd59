// A text box without a label above it, whose frame shows the focus and a mistake. Forms use `Field`.

import type { Ref } from 'react'
import { StyleSheet, type TextInputProps } from 'react-native'
import { TextInput, type TextInputHandle } from './text'
import { colors, font, radius, space, TOUCH } from './theme'
import { useFocused } from './use-focused'

interface Props extends TextInputProps {
  /** Read aloud in place of a label. */
  accessibilityLabel: string
  wrong?: boolean
  ref?: Ref<TextInputHandle> | undefined
}

export function TextBox({ wrong = false, style, ...input }: Props) {
  const [focused, handlers] = useFocused(input)
  return (
    <TextInput
      {...input}
      wrong={wrong}
      {...handlers}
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

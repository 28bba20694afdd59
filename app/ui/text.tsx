// Texts and text inputs in the brand's fonts. No weight reaches the platform: it picks the family.

import { createContext, type Ref, useContext } from 'react'
import {
  Text as NativeText,
  TextInput as NativeTextInput,
  type StyleProp,
  StyleSheet,
  type TextInputProps,
  type TextProps,
  type TextStyle,
} from 'react-native'
import { focusProps } from '../platform/select-text'
import { useReadOnly } from './read-only'
import { colors, family } from './theme'

/** True inside another text, whose family a text without weight inherits. */
const Nested = createContext(false)

/** The style with the brand's family in place of its weight. Nothing is copied: a ready style stays one. */
export function brandFont(style: StyleProp<TextStyle>, nested: boolean): StyleProp<TextStyle> {
  let weight: TextStyle['fontWeight']
  let named = false
  for (const part of ([style] as unknown[]).flat(Infinity)) {
    const { fontWeight, fontFamily } = (part || {}) as TextStyle
    weight = fontWeight ?? weight
    named ||= fontFamily !== undefined
  }
  if (weight === undefined && (named || nested)) return style
  if (named) return [style, fonts.ownFamily]

  const bold = weight === 'bold' || Number(weight) >= 600
  return [style, bold ? fonts.bold : fonts.text]
}

const fonts = StyleSheet.create({
  ownFamily: { fontWeight: 'normal' },
  text: { fontFamily: family.text, fontWeight: 'normal' },
  bold: { fontFamily: family.bold, fontWeight: 'normal' },
})

export function Text({
  style,
  children,
  ...rest
}: TextProps & { ref?: Ref<NativeText> | undefined }) {
  const nested = useContext(Nested)
  return (
    <NativeText {...rest} style={brandFont(style, nested)}>
      <Nested value={true}>{children}</Nested>
    </NativeText>
  )
}

export type TextInputHandle = NativeTextInput

export function TextInput({
  style,
  editable = true,
  readOnly = false,
  selectTextOnFocus,
  onFocus,
  ...rest
}: TextInputProps & { ref?: Ref<TextInputHandle> | undefined }) {
  const locked = useReadOnly()
  return (
    <NativeTextInput
      placeholderTextColor={colors.placeholder}
      {...rest}
      {...focusProps({ selectTextOnFocus, onFocus })}
      readOnly={locked || readOnly || !editable}
      style={brandFont(style, false)}
    />
  )
}

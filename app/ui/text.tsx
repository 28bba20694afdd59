// Texts and text inputs in the brand's fonts. No weight reaches the platform: it picks the family.

import { createContext, type Ref, useContext, useImperativeHandle, useRef } from 'react'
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
import { useRedText } from './red-texts'
import { colors, family } from './theme'

/** True inside another text, whose family a text without weight inherits. */
const Nested = createContext(false)

/** The style with the brand's family in place of its weight. */
export function brandFont(style: StyleProp<TextStyle>, nested: boolean): StyleProp<TextStyle> {
  const { fontWeight, fontFamily } = StyleSheet.flatten(style) ?? {}
  if (fontWeight === undefined && (fontFamily !== undefined || nested)) return style

  const parts = ([style] as unknown[]).flat(Infinity).map(withoutWeight)
  if (fontFamily !== undefined) return parts

  const bold = fontWeight === 'bold' || Number(fontWeight) >= 600
  return [parts, bold ? fonts.bold : fonts.text]
}

const fonts = StyleSheet.create({
  text: { fontFamily: family.text },
  bold: { fontFamily: family.bold },
})

/** Each style with a weight, and its twin without: a browser makes a ready style only once. */
const weightless = new WeakMap<object, TextStyle>()

function withoutWeight(part: unknown): TextStyle | null {
  if (!part) return null
  const { fontWeight, ...rest } = part as TextStyle
  if (fontWeight === undefined) return part

  const twin = weightless.get(part) ?? StyleSheet.create({ rest }).rest
  weightless.set(part, twin)
  return twin
}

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

interface InputProps extends TextInputProps {
  /** Drawn in red by its box. */
  wrong?: boolean
  ref?: Ref<TextInputHandle> | undefined
}

export function TextInput({
  style,
  editable = true,
  readOnly = false,
  selectTextOnFocus,
  submitBehavior,
  onFocus,
  wrong = false,
  ref,
  ...rest
}: InputProps) {
  const locked = useReadOnly()
  const input = useRef<TextInputHandle>(null)
  useImperativeHandle(ref, () => input.current!, [])
  useRedText(wrong && !!rest.value?.trim(), input)
  return (
    <NativeTextInput
      ref={input}
      placeholderTextColor={colors.placeholder}
      {...rest}
      {...focusProps({ selectTextOnFocus, onFocus })}
      submitBehavior={submitBehavior}
      blurOnSubmit={submitBehavior && submitBehavior !== 'submit'} // all that a browser knows of it
      readOnly={locked || readOnly || !editable}
      style={brandFont(style, false)}
    />
  )
}

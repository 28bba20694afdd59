// The labelled text box of every form. An error takes the hint's place; what the user typed stays.

import { type ReactNode, type Ref, useRef } from 'react'
import { StyleSheet, type TextInputProps, View } from 'react-native'
import { useReadOnly } from './read-only'
import { useInSight } from './scrolled-body'
import { Text, TextInput, type TextInputHandle } from './text'
import { tooLong } from './text-limit'
import { colors, family, font, radius, space, TOUCH, type } from './theme'
import { useFocused } from './use-focused'

/** The text of a box in a card, on a phone 320 points wide. */
const NARROWEST = 222
/** As a part of the text's size, on average. */
const LETTER_WIDTH = 0.54

/** An example can't wrap in its box: a long one is written smaller. */
function exampleSize({ length }: string): number {
  const fitting = Math.floor(NARROWEST / (length * LETTER_WIDTH))
  return Math.max(13, Math.min(font.input, fitting))
}

interface FieldProps extends Omit<TextInputProps, 'style'> {
  label: string
  /** What it belongs to, read aloud after the label where several fields share it. */
  about?: string | undefined
  hint?: ReactNode
  error?: string | null | undefined
  /** A longer text is told to be wrong, never cut. */
  maxLength?: number
  /** Stands beside the label. */
  badge?: ReactNode
  /** Draws the eye to a value that waits for an answer. */
  highlight?: boolean
  /** Stands inside the box after the text. */
  suffix?: ReactNode
  /** Numbers and codes. */
  mono?: boolean
  ref?: Ref<TextInputHandle> | undefined
}

export function Field({
  label,
  about,
  hint,
  error,
  maxLength = Number.POSITIVE_INFINITY,
  badge,
  highlight = false,
  suffix,
  mono = false,
  ...input
}: FieldProps) {
  const readOnly = useReadOnly()
  const [focused, handlers] = useFocused(input)
  const column = useRef<View>(null)
  // A text of many lines may be taller than what the keyboard leaves free: there the cursor counts.
  useInSight(column, focused && !input.multiline, input.value ?? '')
  const disabled = readOnly || input.editable === false || input.readOnly === true
  const isExample = !input.value && !input.multiline
  const mistake = error || tooLong(input.value ?? '', maxLength)

  return (
    <View ref={column} style={styles.column}>
      <View style={styles.labelRow}>
        <Text style={styles.label}>{label}</Text>
        {badge}
      </View>
      <View
        style={[
          styles.box,
          focused && styles.focused,
          highlight && styles.highlight,
          mistake ? styles.wrong : null,
          disabled && styles.disabled,
        ]}
      >
        <TextInput
          accessibilityLabel={about ? `${label}, ${about}` : label}
          maxFontSizeMultiplier={isExample ? 1 : 0}
          {...input}
          wrong={!!mistake}
          {...handlers}
          style={[
            styles.input,
            input.multiline && styles.lines,
            mono && !!input.value && styles.mono,
            isExample && { fontSize: exampleSize(input.placeholder ?? '') },
          ]}
        />
        {suffix}
      </View>
      <Message error={mistake} hint={hint} />
    </View>
  )
}

function Message({ error, hint }: Pick<FieldProps, 'error' | 'hint'>) {
  if (error) {
    return (
      <Text
        selectable
        accessibilityRole="alert"
        accessibilityLiveRegion="assertive"
        style={styles.error}
      >
        {error}
      </Text>
    )
  }
  return typeof hint === 'string' ? <Text style={type.note}>{hint}</Text> : hint
}

const styles = StyleSheet.create({
  column: { gap: 6 },
  labelRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
  label: { fontSize: 16, lineHeight: 21, fontWeight: '600', color: colors.textSoft },
  // The border's width never moves the text: the padding gives way to it.
  box: {
    minHeight: TOUCH + 4,
    flexDirection: 'row',
    alignItems: 'stretch',
    padding: 2,
    backgroundColor: colors.field,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  focused: { padding: 1, borderWidth: 2, borderColor: colors.primary },
  highlight: {
    padding: 0,
    borderWidth: 3,
    borderColor: colors.warning,
    backgroundColor: colors.warningTint,
  },
  wrong: { borderColor: colors.danger },
  disabled: { backgroundColor: colors.bg },
  input: {
    flex: 1,
    minWidth: 0,
    paddingHorizontal: space.md,
    paddingVertical: space.sm,
    fontSize: font.input,
    color: colors.text,
    outlineStyle: 'solid', // the box itself shows the focus
    outlineWidth: 0,
  },
  lines: {
    minHeight: 120,
    maxHeight: 220,
    fontSize: font.body,
    lineHeight: 24,
    textAlignVertical: 'top',
  },
  mono: { fontFamily: family.mono },
  error: { ...type.note, fontWeight: '600', color: colors.danger },
})

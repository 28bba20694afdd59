// The angle at a wall's end. It is stored with every key that makes it a valid one.

import type { Wall } from '@crew/domain/records/room'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ErrorText } from '../../ui/error-text'
import { Segmented } from '../../ui/segmented'
import { takeFocus } from '../../ui/take-focus'
import { Text } from '../../ui/text'
import { TextBox } from '../../ui/text-box'
import { colors, family, radius, space, type } from '../../ui/theme'
import { ANGLE_MODES, type AngleMode, angleMode, formatAngle, parseAngle } from './angle'

interface Props {
  wall: Wall
  /** Number of the wall behind the corner. */
  nextNumber: number
  highlight: boolean
  onChange: (angleDeg: number | undefined) => void
}

export function AngleEditor({ wall, nextNumber, highlight, onChange }: Props) {
  const stored = wall.angleToNext
  const [shown, setShown] = useState(stored)
  const [mode, setMode] = useState(() => angleMode(stored))
  const [isTyping, setIsTyping] = useState(false)
  const [text, setText] = useState(() =>
    stored !== undefined && angleMode(stored) === 'other' ? formatAngle(stored) : '',
  )

  // A dictation or another phone may change the angle while the editor is open.
  if (shown !== stored) {
    setShown(stored)
    if (angleMode(stored) !== angleMode(shown)) setMode(angleMode(stored))
    if (stored !== undefined && angleMode(stored) === 'other' && parseAngle(text) !== stored) {
      setText(formatAngle(stored))
    }
  }

  function choose(next: AngleMode) {
    setMode(next)
    setIsTyping(next === 'other')
    if (next === 'right') onChange(undefined)
    else if (next === 'reflex') onChange(270)
    else store(text)
  }

  function store(typed: string) {
    const angleDeg = parseAngle(typed)
    if (angleDeg !== null) onChange(angleDeg)
  }

  const label = `Угол со стеной ${nextNumber}`
  const isWrong = text.trim() !== '' && parseAngle(text) === null
  return (
    <View style={[styles.editor, highlight && styles.highlight]}>
      <Text style={type.label}>{label}</Text>
      <Segmented options={ANGLE_MODES} value={mode} onChange={choose} label={label} />
      {mode === 'other' && (
        <>
          <View style={styles.row}>
            <TextBox
              ref={isTyping ? takeFocus : undefined}
              value={text}
              onChangeText={(typed) => {
                setText(typed)
                store(typed)
              }}
              inputMode="decimal"
              selectTextOnFocus
              placeholder="например, 95"
              accessibilityLabel="Угол, градусы"
              style={styles.input}
            />
            <Text style={type.soft}>градусов</Text>
          </View>
          {isWrong && <ErrorText text="Угол — число от 1 до 359" />}
        </>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  editor: { gap: space.sm },
  highlight: {
    margin: -space.sm,
    padding: space.sm,
    backgroundColor: colors.warningTint,
    borderRadius: radius.md,
  },
  input: { width: 140, fontFamily: family.mono },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.md },
})

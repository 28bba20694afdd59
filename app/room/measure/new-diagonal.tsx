// The form of a new diagonal, which has a save button of its own. What it holds outlives the tab on which it
// stands.

import type { Diagonal } from '@crew/domain/records/room'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { type LiveState, useLive } from '../../drawing/live-state'
import { Button } from '../../ui/button'
import { Card } from '../../ui/card'
import { ErrorText } from '../../ui/error-text'
import { LengthField } from '../../ui/length-field'
import { RedTextsProvider, useRedTexts } from '../../ui/red-texts'
import { takeFocus } from '../../ui/take-focus'
import { Text } from '../../ui/text'
import { colors, space, type } from '../../ui/theme'
import { CornerPicker } from './corner-picker'

export type Corners = readonly [from: number, to: number]

export interface DiagonalDraft {
  isOpen: boolean
  /** Stay with the length when the form is closed without saving; null for the next diagonal. */
  corners: Corners | null
  length: number | undefined
  text: string | null
}

export const NO_DIAGONAL: DiagonalDraft = {
  isOpen: false,
  corners: null,
  length: undefined,
  text: null,
}

/** Whether leaving would drop a length. */
export function isDiagonalFilled({ isOpen, length, text }: DiagonalDraft): boolean {
  return isOpen && (length !== undefined || !!text?.trim())
}

interface Props {
  live: LiveState<DiagonalDraft>
  corners: number
  /** What the form opens with. */
  free: Corners
  highlight: boolean
  onAdd: (diagonal: Omit<Diagonal, 'id'>) => void
}

export function NewDiagonal({ live, corners, free, highlight, onAdd }: Props) {
  const { isOpen, corners: chosen, length, text } = useLive(live, (draft) => draft)
  const red = useRedTexts()
  /** A form that was left open doesn't take the focus when its tab is shown again. */
  const [isJustOpened, setIsJustOpened] = useState(false)
  const change = (part: Partial<DiagonalDraft>) => live.set({ ...live.get(), ...part })
  const [from, to] = chosen ?? free
  // A chosen corner may have gone with its wall.
  const [fromCorner, toCorner] = [Math.min(from, corners - 1), Math.min(to, corners - 1)]

  function open() {
    setIsJustOpened(true)
    change({ isOpen: true, corners: [from, to] })
  }

  if (!isOpen) {
    return (
      <Button
        title="Добавить диагональ"
        variant="secondary"
        icon="plus"
        onPress={open}
        style={highlight && styles.highlight}
      />
    )
  }

  function save() {
    if (red.leadThere() || length === undefined) return
    onAdd({ fromCorner, toCorner, length })
    live.set(NO_DIAGONAL)
  }

  const isSame = fromCorner === toCorner
  return (
    <Card style={styles.highlight}>
      <Text style={type.title}>Новая диагональ</Text>
      <CornerPicker
        label="Из угла"
        corners={corners}
        value={fromCorner}
        onChange={(corner) => change({ corners: [corner, to] })}
      />
      <CornerPicker
        label="В угол"
        corners={corners}
        value={toCorner}
        onChange={(corner) => change({ corners: [from, corner] })}
      />
      {isSame && <ErrorText text="Выберите два разных угла" />}
      <RedTextsProvider value={red.report}>
        <LengthField
          ref={isJustOpened ? takeFocus : undefined}
          label="Длина диагонали"
          value={length}
          onChange={(mm) => change({ length: mm })}
          kept={[text, (typed) => change({ text: typed })]}
          immediate
          ofRoom="diagonal"
        />
      </RedTextsProvider>
      <View style={styles.buttons}>
        <Button
          title="Сохранить"
          disabled={length === undefined || isSame}
          onPress={save}
          style={styles.grow}
        />
        <Button title="Отмена" variant="ghost" onPress={() => change({ isOpen: false })} />
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  highlight: { borderWidth: 2, borderColor: colors.warning },
  buttons: { flexDirection: 'row', gap: space.sm },
  grow: { flex: 1 },
})

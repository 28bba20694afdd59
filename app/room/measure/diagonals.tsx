// Diagonals from corner to corner, which settle what lengths and angles leave open.
// Corners are stored from 0 and shown from 1: corner N is where wall N starts.

import { storage } from '@crew/data/app'
import { addDiagonal, removeDiagonal } from '@crew/data/mutations/room-shape'
import { updateRoom } from '@crew/data/mutations/rooms'
import type { Diagonal, Room } from '@crew/domain/records/room'
import { patchDiagonal } from '@crew/domain/room/edits'
import { type Dispatch, type SetStateAction, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Button } from '../../ui/button'
import { Card } from '../../ui/card'
import { Chips } from '../../ui/chips'
import { ErrorText } from '../../ui/error-text'
import { LengthField } from '../../ui/length-field'
import { RedTextsProvider, useRedTexts } from '../../ui/red-texts'
import { takeFocus } from '../../ui/take-focus'
import { Text } from '../../ui/text'
import { colors, space, type } from '../../ui/theme'

/** What the form of a new diagonal holds; it outlives the tab on which it stands. */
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

export type DraftState = readonly [DiagonalDraft, Dispatch<SetStateAction<DiagonalDraft>>]

interface Props {
  room: Room
  /** A question about diagonals led here. */
  highlight: boolean
  draft: DraftState
}

export function Diagonals({ room, highlight, draft }: Props) {
  const diagonals = room.diagonals ?? []
  const corners = room.walls.length
  const edit = (change: (latest: Room) => Room) => updateRoom(storage().db, room.id, change)
  return (
    <>
      {diagonals.map((diagonal, i) => (
        <DiagonalCard
          key={diagonal.id}
          diagonal={diagonal}
          name={`диагональ ${i + 1}`}
          corners={corners}
          highlight={highlight}
          onChange={(change) => edit((latest) => patchDiagonal(latest, diagonal.id, change))}
          onRemove={() => edit((latest) => removeDiagonal(latest, diagonal.id))}
        />
      ))}
      <NewDiagonal
        draft={draft}
        corners={corners}
        free={unmeasuredDiagonal(corners, diagonals)}
        highlight={highlight && diagonals.length === 0}
        onAdd={(diagonal) => edit((latest) => addDiagonal(latest, diagonal))}
      />
    </>
  )
}

type Corners = readonly [from: number, to: number]

/** The first diagonal that nobody has measured; once all are, the first again. */
export function unmeasuredDiagonal(corners: number, diagonals: readonly Diagonal[]): Corners {
  const isMeasured = (a: number, b: number) =>
    diagonals.some(
      ({ fromCorner: from, toCorner: to }) => Math.min(from, to) === a && Math.max(from, to) === b,
    )
  for (let from = 0; from < corners; from++) {
    for (let to = from + 2; to < corners; to++) {
      const isWall = from === 0 && to === corners - 1
      if (!isWall && !isMeasured(from, to)) return [from, to]
    }
  }
  return [0, 2]
}

interface CardProps {
  diagonal: Diagonal
  /** Read aloud, to tell the cards apart. */
  name: string
  corners: number
  highlight: boolean
  onChange: (change: Partial<Diagonal>) => void
  onRemove: () => void
}

function DiagonalCard({ diagonal, name, corners, highlight, onChange, onRemove }: CardProps) {
  return (
    <Card style={highlight && styles.highlight}>
      <CornerPicker
        label="Из угла"
        about={name}
        corners={corners}
        value={diagonal.fromCorner}
        onChange={(fromCorner) => onChange({ fromCorner })}
      />
      <CornerPicker
        label="В угол"
        about={name}
        corners={corners}
        value={diagonal.toCorner}
        onChange={(toCorner) => onChange({ toCorner })}
      />
      <LengthField
        label="Длина диагонали"
        about={name}
        value={diagonal.length}
        onChange={(length) => {
          if (length !== undefined) onChange({ length })
        }}
        required
        ofRoom="diagonal"
      />
      <Button
        title="Убрать диагональ"
        about={name}
        variant="ghost"
        compact
        icon="trash"
        onPress={onRemove}
      />
    </Card>
  )
}

interface NewProps {
  draft: DraftState
  corners: number
  /** What the form opens with. */
  free: Corners
  highlight: boolean
  onAdd: (diagonal: Omit<Diagonal, 'id'>) => void
}

function NewDiagonal({ draft, corners, free, highlight, onAdd }: NewProps) {
  const [{ isOpen, corners: chosen, length, text }, setDraft] = draft
  const red = useRedTexts()
  /** A form that was left open doesn't take the focus when its tab is shown again. */
  const [isJustOpened, setIsJustOpened] = useState(false)
  const change = (part: Partial<DiagonalDraft>) => setDraft((latest) => ({ ...latest, ...part }))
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
    setDraft(NO_DIAGONAL)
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

interface PickerProps {
  label: string
  about?: string
  corners: number
  /** From 0. */
  value: number
  onChange: (corner: number) => void
}

function CornerPicker({ label, about, corners, value, onChange }: PickerProps) {
  const options = Array.from({ length: corners }, (_, i) => ({ value: i, label: String(i + 1) }))
  return (
    <View style={styles.picker}>
      <Text style={type.label}>{label}</Text>
      <Chips
        options={options}
        value={value}
        onChange={onChange}
        label={about ? `${label}, ${about}` : label}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  highlight: { borderWidth: 2, borderColor: colors.warning },
  picker: { gap: space.xs },
  buttons: { flexDirection: 'row', gap: space.sm },
  grow: { flex: 1 },
})

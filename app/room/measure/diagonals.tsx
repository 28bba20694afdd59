// Diagonals from corner to corner, which settle what lengths and angles leave open.
// Corners are stored from 0 and shown from 1: corner N is where wall N starts.

import { storage } from '@crew/data/app'
import { addDiagonal, removeDiagonal } from '@crew/data/mutations/room-shape'
import { updateRoom } from '@crew/data/mutations/rooms'
import type { Diagonal, Room } from '@crew/domain/records/room'
import { patchDiagonal } from '@crew/domain/room/edits'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Button } from '../../ui/button'
import { Card } from '../../ui/card'
import { Chips } from '../../ui/chips'
import { ErrorText } from '../../ui/error-text'
import { LengthField } from '../../ui/length-field'
import { takeFocus } from '../../ui/take-focus'
import { Text } from '../../ui/text'
import { colors, space, type } from '../../ui/theme'

interface Props {
  room: Room
  /** A question about diagonals led here. */
  highlight: boolean
}

export function Diagonals({ room, highlight }: Props) {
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
  corners: number
  /** What the form opens with. */
  free: Corners
  highlight: boolean
  onAdd: (diagonal: Omit<Diagonal, 'id'>) => void
}

function NewDiagonal({ corners, free, highlight, onAdd }: NewProps) {
  const [isOpen, setIsOpen] = useState(false)
  /** Stays with the length when the form is closed without saving; null for the next diagonal. */
  const [chosen, setChosen] = useState<Corners | null>(null)
  const [length, setLength] = useState<number>()
  const [from, to] = chosen ?? free
  // A chosen corner may have gone with its wall.
  const [fromCorner, toCorner] = [Math.min(from, corners - 1), Math.min(to, corners - 1)]

  function open() {
    setChosen([from, to])
    setIsOpen(true)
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
    if (length === undefined) return
    onAdd({ fromCorner, toCorner, length })
    setIsOpen(false)
    setChosen(null)
    setLength(undefined)
  }

  const isSame = fromCorner === toCorner
  return (
    <Card style={styles.highlight}>
      <Text style={type.title}>Новая диагональ</Text>
      <CornerPicker
        label="Из угла"
        corners={corners}
        value={fromCorner}
        onChange={(corner) => setChosen([corner, to])}
      />
      <CornerPicker
        label="В угол"
        corners={corners}
        value={toCorner}
        onChange={(corner) => setChosen([from, corner])}
      />
      {isSame && <ErrorText text="Выберите два разных угла" />}
      <LengthField
        ref={takeFocus}
        label="Длина диагонали"
        value={length}
        onChange={setLength}
        immediate
        ofRoom="diagonal"
      />
      <View style={styles.buttons}>
        <Button
          title="Сохранить"
          disabled={length === undefined || isSame}
          onPress={save}
          style={styles.grow}
        />
        <Button title="Отмена" variant="ghost" onPress={() => setIsOpen(false)} />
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

// Diagonals from corner to corner, which settle what lengths and angles leave open.

import { storage } from '@crew/data/app'
import { addDiagonal, removeDiagonal } from '@crew/data/mutations/room-shape'
import { updateRoom } from '@crew/data/mutations/rooms'
import type { Diagonal, Room } from '@crew/domain/records/room'
import { patchDiagonal } from '@crew/domain/room/edits'
import { StyleSheet } from 'react-native'
import type { LiveState } from '../../drawing/live-state'
import { Button } from '../../ui/button'
import { Card } from '../../ui/card'
import { LengthField } from '../../ui/length-field'
import { colors } from '../../ui/theme'
import { CornerPicker } from './corner-picker'
import { type Corners, type DiagonalDraft, NewDiagonal } from './new-diagonal'

interface Props {
  room: Room
  /** A question about diagonals led here. */
  highlight: boolean
  newDiagonal: LiveState<DiagonalDraft>
}

export function Diagonals({ room, highlight, newDiagonal }: Props) {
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
        live={newDiagonal}
        corners={corners}
        free={unmeasuredDiagonal(corners, diagonals)}
        highlight={highlight && diagonals.length === 0}
        onAdd={(diagonal) => edit((latest) => addDiagonal(latest, diagonal))}
      />
    </>
  )
}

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

const styles = StyleSheet.create({
  highlight: { borderWidth: 2, borderColor: colors.warning },
})

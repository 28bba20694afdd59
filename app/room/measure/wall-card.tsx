// One wall on the measure tab: its length along the floor and the angle at its end.

import { storage } from '@crew/data/app'
import { removeWall } from '@crew/data/mutations/room-shape'
import { updateRoom } from '@crew/data/mutations/rooms'
import type { Room, Wall } from '@crew/domain/records/room'
import { patchWall } from '@crew/domain/room/edits'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { StyleSheet, View } from 'react-native'
import { Card } from '../../ui/card'
import { useConfirm } from '../../ui/confirm'
import { IconButton } from '../../ui/icon-button'
import type { LengthBoxProps } from '../../ui/length-boxes'
import { LengthField } from '../../ui/length-field'
import { useReadOnly } from '../../ui/read-only'
import { Text } from '../../ui/text'
import { colors, type } from '../../ui/theme'
import { wallBlock } from '../questions/issue-target'
import { AngleEditor } from './angle-editor'

interface Props {
  room: Room
  solved: SolvedRoom
  wall: Wall
  /** Place of the wall in the room, from 0. */
  index: number
  /** What the question that led here is about. */
  focus: string | undefined
  field: LengthBoxProps
}

/** A room keeps at least a triangle. */
const MIN_WALLS = 3

export function WallCard({ room, solved, wall, index, focus, field }: Props) {
  const isAsked = focus === wallBlock(wall.id)
  const patch = (change: Partial<Wall>) =>
    updateRoom(storage().db, room.id, (latest) => patchWall(latest, wall.id, change))

  return (
    <Card>
      <View style={styles.head}>
        <Text style={type.title}>{`Стена ${index + 1}`}</Text>
        {room.walls.length > MIN_WALLS && (
          <RemoveWall room={room} wallId={wall.id} number={index + 1} />
        )}
      </View>
      <LengthField
        {...field}
        label="Длина по полу"
        about={`стена ${index + 1}`}
        value={wall.length}
        onChange={(length) => patch({ length })}
        hint={derivedLengthHint(solved, wall)}
        highlight={isAsked}
        ofRoom="wall"
      />
      <AngleEditor
        wall={wall}
        nextNumber={((index + 1) % room.walls.length) + 1}
        highlight={focus === 'walls'}
        onChange={(angleToNext) => patch({ angleToNext })}
      />
    </Card>
  )
}

function derivedLengthHint(solved: SolvedRoom, wall: Wall): string | undefined {
  if (wall.length !== undefined || solved.status !== 'ok') return undefined

  const derived = solved.walls.find(({ wallId }) => wallId === wall.id)
  return derived && `По остальным стенам ≈${Math.round(derived.length)} мм — лучше измерить.`
}

function RemoveWall({ room, wallId, number }: { room: Room; wallId: string; number: number }) {
  const confirm = useConfirm()
  const readOnly = useReadOnly()

  async function ask() {
    const elements = (room.elements ?? []).filter((element) => element.wallId === wallId).length
    const sure = await confirm({
      title: `Убрать стену ${number}?`,
      message:
        elements > 0
          ? `На стене есть элементы: ${elements}. Они уберутся вместе со стеной.`
          : 'Номера следующих стен сдвинутся.',
      confirm: 'Убрать',
      destructive: true,
    })
    if (sure) updateRoom(storage().db, room.id, (latest) => removeWall(latest, wallId))
  }

  return (
    <IconButton
      icon="trash"
      label={`Убрать стену ${number}`}
      color={colors.danger}
      disabled={readOnly}
      onPress={() => void ask()}
    />
  )
}

const styles = StyleSheet.create({
  head: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
})

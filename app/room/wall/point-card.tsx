// The card of one wall point under the editor: what a tape measures, how many places its frame has,
// and the buttons to confirm, delete or see more. It hands over changes of the room.

import { lowVoltageOf, needsCheck, type Room, type WallElement } from '@crew/domain/rooms'
import { StyleSheet, View } from 'react-native'
import { Badge } from '../../ui/badge'
import { Button } from '../../ui/button'
import { Card } from '../../ui/card'
import { Chips } from '../../ui/chips'
import { useConfirm } from '../../ui/confirm'
import { LengthField } from '../../ui/length-field'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { elementTitle } from '../../ui/vocabulary/elements'
import { gangOptions, KEY_OPTIONS, lowVoltageHasGang } from '../../ui/vocabulary/points'
import { fineTuneFields, patchElement, setElementField } from '../drawing/point-edits'

interface Props {
  element: WallElement
  /** A change of the room, and the ids of the elements that it touches. */
  onEdit: (change: (room: Room) => Room, ids: readonly string[]) => void
  onDelete: () => void
  onMore: () => void
  onClose: () => void
}

export function PointPopover({ element, onEdit, onDelete, onMore, onClose }: Props) {
  const confirm = useConfirm()
  const title = elementTitle(element)
  const unchecked = needsCheck(element)

  function patch(change: (element: WallElement) => WallElement) {
    onEdit((room) => patchElement(room, element.id, change), [element.id])
  }

  async function askToDelete() {
    const sure = await confirm({
      title: `Удалить: ${title}?`,
      confirm: 'Удалить',
      destructive: true,
    })
    if (sure) onDelete()
  }

  return (
    <Card>
      <View style={styles.head}>
        <Text style={[type.strong, styles.title]}>{title}</Text>
        {unchecked && <Badge text="проверьте" tone="warning" />}
      </View>
      {fineTuneFields(element.type).map(({ field, label }) => (
        <LengthField
          key={field}
          label={label}
          value={element[field]}
          positive={field === 'width'}
          {...(field === 'elevation' && { placeholder: 'типовая' })}
          onChange={(mm) =>
            onEdit((room) => setElementField(room, element.id, field, mm), [element.id])
          }
        />
      ))}
      {hasGang(element) && <GangChips element={element} onChange={patch} />}
      <View style={styles.buttons}>
        {unchecked && (
          <Button
            title="Подтвердить"
            icon="check"
            compact
            onPress={() => patch((current) => current)}
          />
        )}
        <Button title="Ещё…" variant="secondary" compact allowReadOnly onPress={onMore} />
        <Button title="Удалить" variant="danger" icon="trash" compact onPress={askToDelete} />
        <Button title="Закрыть" variant="ghost" compact allowReadOnly onPress={onClose} />
      </View>
      <Text style={type.note}>
        Цифры — если замерили рулеткой. Передвинуть точку проще пальцем на развёртке.
      </Text>
    </Card>
  )
}

function hasGang(element: WallElement): boolean {
  const { type } = element
  if (type === 'lowvoltage') return lowVoltageHasGang(lowVoltageOf(element))
  return type === 'socket' || type === 'switch'
}

interface GangProps {
  element: WallElement
  onChange: (change: (element: WallElement) => WallElement) => void
}

function GangChips({ element: { type, gang = 1 }, onChange }: GangProps) {
  const isSwitch = type === 'switch'
  return (
    <Chips
      label={isSwitch ? 'Клавиш' : 'Мест в рамке'}
      options={gangOptions(type, gang)}
      value={isSwitch ? Math.min(gang, KEY_OPTIONS.length) : gang}
      onChange={(chosen) =>
        onChange(({ gang: _, ...rest }) => (chosen > 1 ? { ...rest, gang: chosen } : rest))
      }
    />
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  title: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
})

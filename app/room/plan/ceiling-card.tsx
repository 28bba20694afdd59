// The card of one ceiling light under the plan: its kind, what a tape measures, a track's length and
// direction, and the buttons to confirm, delete or close. It hands over changes of the light.

import { type CeilingLight, ceilingLightUnchecked, type SolvedRoom } from '@crew/domain/rooms'
import { StyleSheet, View } from 'react-native'
import { Badge } from '../../ui/badge'
import { Button } from '../../ui/button'
import { Card } from '../../ui/card'
import { Chips } from '../../ui/chips'
import { useConfirm } from '../../ui/confirm'
import { LengthField } from '../../ui/length-field'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { lowerFirst } from '../../ui/vocabulary/words'
import { withKind } from './ceiling-edits'
import { TRACK_MIN_MM } from './ceiling-snap'
import {
  CEILING_KIND_OPTIONS,
  ceilingFieldLabels,
  ceilingLightTitle,
  uncheckedLightTitle,
} from './ceiling-texts'

const TRACK_DIRECTIONS = [
  { value: '0', label: 'Вдоль стены' },
  { value: '90', label: 'Поперёк' },
] as const

interface Props {
  light: CeilingLight
  solved: SolvedRoom
  onEdit: (change: (light: CeilingLight) => CeilingLight) => void
  onDelete: () => void
  onClose: () => void
}

export function CeilingPopover({ light, solved, onEdit, onDelete, onClose }: Props) {
  const confirm = useConfirm()
  const title = ceilingLightTitle(light)
  const labels = ceilingFieldLabels(solved, light)
  const unchecked = ceilingLightUnchecked(light)
  const isTrack = light.kind === 'track'

  /** An emptied field changes nothing: a light always has its place. */
  function measure(field: 'distance' | 'offset' | 'length', mm: number | undefined) {
    if (mm !== undefined) onEdit((current) => ({ ...current, [field]: mm }))
  }

  async function askToDelete() {
    const sure = await confirm({
      title: `Удалить: ${lowerFirst(title)}?`,
      confirm: 'Удалить',
      destructive: true,
    })
    if (sure) onDelete()
  }

  return (
    <Card>
      <View style={styles.head}>
        <Text style={[type.strong, styles.title]}>{`${title} на потолке`}</Text>
        {unchecked && <Badge text="проверьте" tone="warning" />}
      </View>
      {unchecked && (
        <Text style={type.soft}>
          {`${uncheckedLightTitle(light)}. В смете светильник уже есть: всё верно — «Подтвердить», стоит иначе — передвиньте пальцем, не будет — удалите.`}
        </Text>
      )}
      <Chips
        label="Вид светильника"
        options={CEILING_KIND_OPTIONS}
        value={light.kind}
        onChange={(kind) => onEdit((current) => withKind(current, kind))}
      />
      <LengthField
        label={labels.distance}
        placeholder="до центра светильника"
        value={light.distance}
        positive={false}
        onChange={(mm) => measure('distance', mm)}
      />
      <LengthField
        label={labels.offset}
        placeholder="до центра светильника"
        value={light.offset}
        positive={false}
        onChange={(mm) => measure('offset', mm)}
      />
      {isTrack && (
        <>
          <LengthField
            label="Длина шины, мм"
            value={light.length}
            onChange={(mm) => measure('length', mm && Math.max(TRACK_MIN_MM, mm))}
          />
          <Chips
            label="Шина"
            options={TRACK_DIRECTIONS}
            value={
              TRACK_DIRECTIONS.find(({ value }) => Number(value) === (light.angleDeg ?? 0))?.value
            }
            onChange={(angle) => onEdit((current) => ({ ...current, angleDeg: Number(angle) }))}
          />
        </>
      )}
      <View style={styles.buttons}>
        {unchecked && (
          <Button
            title="Подтвердить"
            icon="check"
            compact
            onPress={() => onEdit((current) => current)}
          />
        )}
        <Button title="Удалить" variant="danger" icon="trash" compact onPress={askToDelete} />
        <Button title="Закрыть" variant="ghost" compact allowReadOnly onPress={onClose} />
      </View>
      <Text style={type.note}>
        {`Передвинуть светильник проще пальцем на плане. Цифры — если замерили рулеткой: от стены до центра светильника${isTrack ? ' (у трека — до начала шины)' : ''}.`}
      </Text>
    </Card>
  )
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  title: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
})

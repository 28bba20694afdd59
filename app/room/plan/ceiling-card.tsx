// The card of one ceiling light under the plan: its kind, what a tape measures, a track's length and
// direction, and the buttons to confirm, delete or close. It hands over changes of the light.

import type { CeilingLight } from '@crew/domain/records/room'
import { ceilingLightUnchecked } from '@crew/domain/room/ceiling'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { Chips } from '../../ui/chips'
import { LengthField } from '../../ui/length-field'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { lowerFirst } from '../../ui/vocabulary/words'
import { PlacedCard } from '../placed-card'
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
  const title = ceilingLightTitle(light)
  const labels = ceilingFieldLabels(solved, light)
  const unchecked = ceilingLightUnchecked(light)
  const isTrack = light.kind === 'track'

  function measure(field: 'distance' | 'offset' | 'length', mm: number | undefined) {
    if (mm !== undefined) onEdit((current) => ({ ...current, [field]: mm }))
  }

  return (
    <PlacedCard
      title={`${title} на потолке`}
      unchecked={unchecked}
      onConfirm={() => onEdit((current) => current)}
      question={`Удалить: ${lowerFirst(title)}?`}
      onDelete={onDelete}
      onClose={onClose}
      note={`Передвинуть светильник проще пальцем на плане. Цифры — если замерили рулеткой: от стены до центра светильника${isTrack ? ' (у трека — до начала шины)' : ''}.`}
    >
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
        required
        onChange={(mm) => measure('distance', mm)}
      />
      <LengthField
        label={labels.offset}
        placeholder="до центра светильника"
        value={light.offset}
        positive={false}
        required
        onChange={(mm) => measure('offset', mm)}
      />
      {isTrack && (
        <>
          <LengthField
            label="Длина шины"
            value={light.length}
            required
            least={TRACK_MIN_MM}
            onChange={(mm) => measure('length', mm)}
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
    </PlacedCard>
  )
}

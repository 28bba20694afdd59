// Says at the foot of the screen that a tap on the plan places a light. It stands outside what scrolls:
// the plan stays where it is under the finger when the bar goes.

import type { CeilingLightKind } from '@crew/domain/records/room'
import { Button } from '../../ui/button'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { lowerFirst } from '../../ui/vocabulary/words'
import { ceilingKindLabel } from './ceiling-texts'

interface Props {
  kind: CeilingLightKind
  onCancel: () => void
}

export function PlacingBar({ kind, onCancel }: Props) {
  return (
    <>
      <Text style={type.body}>
        {`Нажмите на плане, где ${lowerFirst(ceilingKindLabel(kind))}${kind === 'track' ? ' (начало шины)' : ''}. Потом его можно передвинуть пальцем.`}
      </Text>
      <Button title="Отмена" variant="ghost" compact onPress={onCancel} />
    </>
  )
}

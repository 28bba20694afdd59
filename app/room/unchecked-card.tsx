// Asks the crew to check the points that were placed for them, and confirms all of them at once:
// those of the whole room, or of one wall. Not shown while none waits.

import { storage } from '@crew/data/app'
import { updateRoom } from '@crew/data/mutations/rooms'
import type { Room } from '@crew/domain/records/room'
import { Button } from '../ui/button'
import { Card } from '../ui/card'
import { useConfirm } from '../ui/confirm'
import { Text } from '../ui/text'
import { type } from '../ui/theme'
import {
  CONFIRM_ALL_MESSAGE,
  confirmAllLabel,
  confirmAllTitle,
  confirmPoints,
  uncheckedAll,
  uncheckedPoints,
  uncheckedText,
  uncheckedTitle,
} from './unchecked'

export function UncheckedCard({ room, wallId }: { room: Room; wallId?: string }) {
  const confirm = useConfirm()
  const points =
    wallId === undefined
      ? uncheckedAll(room)
      : uncheckedPoints(room).filter((point) => point.wallId === wallId)
  if (points.length === 0) return null

  async function confirmAll() {
    const sure = await confirm({
      title: confirmAllTitle(points),
      message: CONFIRM_ALL_MESSAGE,
      confirm: 'Подтвердить',
    })
    if (sure) updateRoom(storage().db, room.id, (latest) => confirmPoints(latest, wallId))
  }

  const place = wallId === undefined ? '' : ' на этой стене'
  return (
    <Card accent="warning">
      <Text style={type.strong}>{uncheckedTitle(points.length) + place}</Text>
      <Text style={type.soft}>{uncheckedText(points)}</Text>
      <Button
        title={confirmAllLabel(points.length)}
        variant="secondary"
        icon="check"
        compact
        onPress={() => void confirmAll()}
      />
    </Card>
  )
}

// The photos of a room, wall by wall, with what the AI saw on them.

import type { Room } from '@crew/domain/records/room'
import { StyleSheet, View } from 'react-native'
import { Card, CardTitle } from '../../ui/card'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { PhotoStrip } from './photo-strip'
import { WallPhotoAi } from './wall-hints'

interface Props {
  projectId: string
  roomId: string
  room: Room
}

export function PhotosTab({ projectId, roomId, room }: Props) {
  return (
    <View style={styles.column}>
      <Text style={type.note}>
        Снимите каждую стену целиком. Фото сохраняются на телефоне и уходят на сервер, когда есть
        сеть.
      </Text>
      {room.walls.map(({ id }, index) => {
        const number = String(index + 1)
        const wall = { projectId, roomId, wallId: id }
        return (
          <Card key={id}>
            <CardTitle>{`Стена ${number}`}</CardTitle>
            <PhotoStrip {...wall} wallLabel={number} />
            <WallPhotoAi {...wall} />
          </Card>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({ column: { gap: space.lg } })

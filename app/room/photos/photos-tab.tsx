// The photos of a room, wall by wall, with what the AI saw on them. Below are those of no wall: they
// were taken of one that has been removed since, and are its photos again when it comes back.

import { usePhotos } from '@crew/data/react/records'
import type { Room } from '@crew/domain/records/room'
import { StyleSheet, View } from 'react-native'
import { Card, CardTitle } from '../../ui/card'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { PhotoGrid } from './photo-grid'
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
      <PhotosOfNoWall roomId={roomId} room={room} />
    </View>
  )
}

function PhotosOfNoWall({ roomId, room }: Pick<Props, 'roomId' | 'room'>) {
  const photos = usePhotos({ roomId }).filter(
    ({ data }) => !room.walls.some(({ id }) => id === data.wallId),
  )
  if (photos.length === 0) return null

  return (
    <Card>
      <CardTitle>Фото комнаты</CardTitle>
      <Text style={type.note}>Снято на стенах, которые убрали из комнаты.</Text>
      <PhotoGrid photos={photos} label="Фото комнаты" />
    </Card>
  )
}

const styles = StyleSheet.create({ column: { gap: space.lg } })

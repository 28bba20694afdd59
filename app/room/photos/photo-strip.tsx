// The photos of one wall: a grid that opens them, and the buttons that add one.

import { usePhotos } from '@crew/data/react/records'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { TakePhotoButtons, useTakePhoto } from '../../photos/take-photo'
import { Thumb } from '../../photos/thumb'
import { PhotoViewer } from '../../photos/viewer'
import { ErrorText } from '../../ui/error-text'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'

interface Props {
  projectId: string
  roomId: string
  wallId: string
  /** The wall's number, read aloud with its photos and buttons. */
  wallLabel: string
}

export function PhotoStrip({ projectId, roomId, wallId, wallLabel }: Props) {
  const photos = usePhotos({ roomId, wallId })
  const [openId, setOpenId] = useState<string | null>(null)
  const { busy, error, take } = useTakePhoto({
    for: 'place',
    place: { projectId, roomId, wallId },
  })

  return (
    <View style={styles.column}>
      {photos.length > 0 ? (
        <View role="group" accessibilityLabel={`Фото стены ${wallLabel}`} style={styles.grid}>
          {photos.map((photo) => (
            <Thumb key={photo.id} photo={photo} onPress={() => setOpenId(photo.id)} />
          ))}
        </View>
      ) : (
        <Text style={type.note}>Фото пока нет</Text>
      )}
      <ErrorText text={error} />
      <TakePhotoButtons
        title="Сфотографировать"
        about={`стена ${wallLabel}`}
        subject={`стена ${wallLabel}`}
        busy={busy}
        onTake={take}
      />
      <PhotoViewer photo={photos.find(({ id }) => id === openId)} onClose={() => setOpenId(null)} />
    </View>
  )
}

const styles = StyleSheet.create({
  column: { gap: space.md },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
})

// The photos of one wall, and the buttons that add one.

import { usePhotos } from '@crew/data/react/records'
import { StyleSheet, View } from 'react-native'
import { TakePhotoButtons, useTakePhoto } from '../../photos/take-photo'
import { ErrorText } from '../../ui/error-text'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { PhotoGrid } from './photo-grid'

interface Props {
  projectId: string
  roomId: string
  wallId: string
  /** The wall's number, read aloud with its photos and buttons. */
  wallLabel: string
}

export function PhotoStrip({ projectId, roomId, wallId, wallLabel }: Props) {
  const photos = usePhotos({ roomId, wallId })
  const { busy, error, take } = useTakePhoto({
    for: 'place',
    place: { projectId, roomId, wallId },
  })

  return (
    <View style={styles.column}>
      <PhotoGrid photos={photos} label={`Фото стены ${wallLabel}`} />
      {photos.length === 0 && <Text style={type.note}>Фото пока нет</Text>}
      <ErrorText text={error} />
      <TakePhotoButtons
        title="Сфотографировать"
        about={`стена ${wallLabel}`}
        subject={`стена ${wallLabel}`}
        busy={busy}
        onTake={take}
      />
    </View>
  )
}

const styles = StyleSheet.create({ column: { gap: space.md } })

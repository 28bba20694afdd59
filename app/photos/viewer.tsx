// One photo over the whole screen, with where its file is and the button that deletes it.

import { storage } from '@crew/data/app'
import type { PhotoRecord } from '@crew/data/db/records'
import { deletePhoto } from '@crew/data/mutations/photos'
import { usePhotoSource } from '@crew/data/react/photo-source'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Button } from '../ui/button'
import { DeleteButton } from '../ui/delete-button'
import { Overlay } from '../ui/overlay'
import { Text } from '../ui/text'
import { colors, space, type } from '../ui/theme'
import { PhotoImage } from './photo-image'

interface Props {
  /** Null closes the viewer. */
  photo: PhotoRecord | null | undefined
  onClose: () => void
}

/**
 * `photo` decides whether the overlay is visible, `shown` what is in it. When `photo` turns null,
 * the overlay is told to close while the last photo is still drawn.
 */
export function PhotoViewer({ photo, onClose }: Props) {
  // Stays while the viewer fades out.
  const [shown, setShown] = useState(photo)
  // Set during rendering, so React renders again with the new photo before it draws the old one.
  // The comparison ends this after one round; without it the component would render forever. A new
  // record of the same photo is taken over as well.
  if (photo && photo !== shown) setShown(photo)

  return (
    <Overlay visible={!!photo} onClose={onClose}>
      {shown && <OpenPhoto photo={shown} onClose={onClose} />}
    </Overlay>
  )
}

function OpenPhoto({ photo, onClose }: { photo: PhotoRecord; onClose: () => void }) {
  const insets = useSafeAreaInsets()
  const isUnreachable = usePhotoSource(photo.id).kind === 'offline'

  // The viewer closes only once the deletion has gone through. If `deletePhoto` rejects, `onClose`
  // is not called and the rejection passes on to the delete button.
  async function remove() {
    const { db, files } = storage()
    await deletePhoto(db, files, photo.id)
    onClose()
  }

  // A photo without a stored size gets an upright 3:4 frame, a ratio of 0.75. One of 4000 by 3000
  // gets 1.33. `contain` then shows the whole picture even where the frame's ratio is not its own.
  const { width = 3, height = 4 } = photo.data
  // Written the Russian way, in the time zone of the device that shows it, not of the one that
  // took the photo.
  const takenAt = new Date(photo.data.takenAt).toLocaleString('ru-RU')
  return (
    <View
      style={[
        styles.backdrop,
        { paddingTop: insets.top + space.lg, paddingBottom: insets.bottom + space.lg },
      ]}
    >
      <PhotoImage
        id={photo.id}
        resizeMode="contain"
        iconSize={40}
        style={[styles.photo, { aspectRatio: width / height }]}
      />
      <Text style={styles.caption}>{`${takenAt} · ${whereabouts(photo, isUnreachable)}`}</Text>
      <View style={styles.buttons}>
        <DeleteButton title="Удалить фото" question="Удалить фото?" onDelete={remove} />
        <Button title="Закрыть" variant="secondary" allowReadOnly onPress={onClose} />
      </View>
    </View>
  )
}

/**
 * Being uploaded goes first, then an error, then whether this phone has the file. `isUnreachable`
 * matters only for an uploaded photo: one with an upload error shows that error even when its
 * source is offline.
 */
function whereabouts(
  { uploaded, uploadError, hasLocalFile }: PhotoRecord,
  isUnreachable: boolean,
): string {
  if (uploaded) {
    return isUnreachable ? 'на сервере, нет связи — фото откроется, когда будет сеть' : 'на сервере'
  }
  if (uploadError) return `не загрузилось: ${uploadError}`
  return hasLocalFile ? 'ждёт отправки' : 'файл на другом телефоне'
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    justifyContent: 'center',
    gap: space.lg,
    paddingHorizontal: space.lg,
    backgroundColor: colors.aroundPhoto,
  },
  // Gives way to the caption and the buttons on a low screen.
  photo: { width: '100%', maxHeight: 560, flexShrink: 1 },
  caption: { ...type.note, color: colors.onColor, textAlign: 'center' },
  buttons: { gap: space.sm },
})

// Taking one more photo, with the camera or from the gallery: the same for photos of walls, sheets
// of a floor plan and photos of a daily report. The caller only says where a picked photo goes.

import { storage } from '@crew/data/app'
import { reportedMessage } from '@crew/data/errors'
import {
  forgetCamera,
  type PhotoPurpose,
  rememberCamera,
  savePhotoFor,
} from '@crew/data/mutations/open-camera'
import type { PickedPhoto } from '@crew/data/mutations/photos'
import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { pickPhoto } from '../platform/photo-picker'
import { smallerPhoto } from '../platform/smaller-photo'
import { Button, type ButtonVariant } from '../ui/button'
import { Icon } from '../ui/icon'
import { SquareButton } from '../ui/square-button'
import { colors, space } from '../ui/theme'

export type PhotoOrigin = 'camera' | 'library'

export interface TakePhoto {
  /** One is on its way, from the opening of the camera or gallery until it is saved. */
  underWay: boolean
  /** A picked photo is being saved. */
  busy: boolean
  /** Why the last attempt failed. */
  error: string | null
  take: (from: PhotoOrigin) => Promise<void>
}

/**
 * Photos go where `purpose` says, also when Android ends the app under the open camera. An open form
 * takes them itself, with `save`.
 */
export function useTakePhoto(
  purpose: PhotoPurpose,
  save = (photo: PickedPhoto) => savePhotoFor(storage(), purpose, photo),
): TakePhoto {
  const [picking, setPicking] = useState(false)
  const [saving, setSaving] = useState(0)
  const [error, setError] = useState<string | null>(null)

  async function take(from: PhotoOrigin) {
    const { db } = storage()
    setError(null)
    try {
      if (from === 'camera') await rememberCamera(db, purpose)
      setPicking(true)
      const photo = await pickPhoto(from).finally(() => setPicking(false))
      if (!photo) return

      setSaving((count) => count + 1)
      const saving = smallerPhoto(photo).then(save)
      await saving.finally(() => setSaving((count) => count - 1))
    } catch (failure) {
      setError(reportedMessage(failure))
    } finally {
      if (from === 'camera') forgetCamera(db)
    }
  }

  return { underWay: picking || saving > 0, busy: saving > 0, error, take }
}

interface ButtonsProps {
  title: string
  /** What is taken, read aloud where a screen has several of these. */
  about?: string
  /** The same for the gallery, whose button has no words: «стена 2». */
  subject: string
  variant?: ButtonVariant
  busy: boolean
  onTake: (from: PhotoOrigin) => void
}

/** In points of unenlarged text: below it «Сфотографировать» needs the whole row. */
const NARROW = 350

export function TakePhotoButtons({
  title,
  about,
  subject,
  variant = 'secondary',
  busy,
  onTake,
}: ButtonsProps) {
  const { width, fontScale } = useWindowDimensions()
  const isNarrow = width / fontScale < NARROW
  return (
    <View style={styles.row}>
      <Button
        title={title}
        about={about}
        variant={variant}
        icon="camera"
        loading={busy}
        onPress={() => onTake('camera')}
        style={isNarrow ? styles.wholeRow : styles.camera}
      />
      <SquareButton label={`Выбрать из галереи, ${subject}`} onPress={() => onTake('library')}>
        <Icon name="image" color={colors.primary} />
      </SquareButton>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  camera: { flex: 1 },
  wholeRow: { width: '100%' },
})

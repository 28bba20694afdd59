// The square of one photo in a grid. A photo that was taken on this phone shows whether the service
// has it; one from another phone shows nothing of the kind.

import type { PhotoRecord } from '@crew/data/db/records'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '../ui/icon'
import { colors, radius } from '../ui/theme'
import { PhotoImage } from './photo-image'

interface Props {
  photo: PhotoRecord
  onPress: () => void
}

/**
 * The badge comes after the photo so that it is painted over it. It takes its place from the
 * corner of the pressable square, which is as large as the photo.
 */
export function Thumb({ photo, onPress }: Props) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel="Открыть фото"
      style={({ pressed }) => [styles.square, pressed && { opacity: 0.75 }]}
    >
      <PhotoImage id={photo.id} style={thumbStyle} />
      {photo.hasLocalFile && <UploadBadge photo={photo} />}
    </Pressable>
  )
}

/**
 * The record is first reduced to one state, and that state picks the words, the icon and the
 * colour together, so they can't contradict each other.
 */
function UploadBadge({ photo }: { photo: PhotoRecord }) {
  const { label, icon, color } = UPLOADS[uploadState(photo)]
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={label}
      style={[styles.badge, { backgroundColor: color }]}
    >
      <Icon name={icon} size={12} color={colors.onColor} strokeWidth={3} />
    </View>
  )
}

type UploadState = 'uploaded' | 'error' | 'waiting'

/**
 * The order decides: an uploaded photo counts as uploaded even if an error is still noted on it.
 * Without either, it is waiting.
 */
function uploadState({ uploaded, uploadError }: PhotoRecord): UploadState {
  if (uploaded) return 'uploaded'
  return uploadError ? 'error' : 'waiting'
}

const UPLOADS: Record<UploadState, { label: string; icon: IconName; color: string }> = {
  uploaded: { label: 'Загружено', icon: 'check', color: colors.success },
  error: { label: 'Ошибка загрузки', icon: 'alert', color: colors.danger },
  waiting: { label: 'Ждёт отправки', icon: 'upload', color: colors.warning },
}

/**
 * Shared by the pressable square and the photo in it. If they differed, the badge would no longer
 * sit in the photo's corner.
 */
const SIZE = 84

/** For a photo that stands among thumbnails without being one. */
export const thumbStyle = {
  width: SIZE,
  height: SIZE,
  backgroundColor: colors.border,
  borderRadius: radius.md,
} as const

/**
 * With a side of 84, the badge covers 61 to 81 from the left and from the top. Its border of 2
 * leaves 16 inside, enough for the icon of 12.
 */
const styles = StyleSheet.create({
  square: { width: SIZE, height: SIZE },
  badge: {
    position: 'absolute',
    right: 3,
    bottom: 3,
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.onColor,
    borderRadius: radius.pill,
  },
})

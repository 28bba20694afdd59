// The photos of a report. One is needed, so the block stands out while there is none.

import { Pressable, StyleSheet, View } from 'react-native'
import { PhotoImage } from '../../photos/photo-image'
import { type PhotoOrigin, TakePhotoButtons } from '../../photos/take-photo'
import { Card } from '../../ui/card'
import { ErrorText } from '../../ui/error-text'
import { Icon } from '../../ui/icon'
import { Text } from '../../ui/text'
import { colors, radius, space, type } from '../../ui/theme'

interface Props {
  photos: readonly { id: string }[]
  /** A photo is being saved. */
  busy: boolean
  error: string | null
  readOnly: boolean
  onTake: (source: PhotoOrigin) => void
  onRemove: (photoId: string) => void
}

export function ReportPhotos({ photos, busy, error, readOnly, onTake, onRemove }: Props) {
  const isMissing = photos.length === 0 && !readOnly
  return (
    <Card style={isMissing && styles.missing}>
      {photos.length > 0 && (
        <View style={styles.grid}>
          {photos.map(({ id }, index) => (
            <Thumb key={id} id={id} index={index} {...(!readOnly && { onRemove })} />
          ))}
        </View>
      )}
      {photos.length === 0 && readOnly && <Text style={type.note}>Фото нет</Text>}
      {isMissing && (
        <Text style={[type.strong, { color: colors.danger }]}>Нужно хотя бы одно фото работы</Text>
      )}
      <ErrorText text={error} />
      {!readOnly && (
        <TakePhotoButtons
          title={isMissing ? 'Сфотографировать' : 'Ещё фото'}
          subject="фото работы"
          variant={isMissing ? 'primary' : 'secondary'}
          busy={busy}
          onTake={onTake}
        />
      )}
    </Card>
  )
}

interface ThumbProps {
  id: string
  /** Place among the photos, from 0. */
  index: number
  onRemove?: (photoId: string) => void
}

export function Thumb({ id, index, onRemove }: ThumbProps) {
  return (
    <View>
      <PhotoImage id={id} style={styles.thumb} />
      {onRemove && (
        <Pressable
          onPress={() => onRemove(id)}
          accessibilityRole="button"
          accessibilityLabel={`Убрать фото ${index + 1}`}
          style={({ pressed }) => [styles.remove, pressed && { opacity: 0.7 }]}
        >
          <View style={styles.cross}>
            <Icon name="close" size={18} color={colors.onColor} strokeWidth={3} />
          </View>
        </Pressable>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  missing: { backgroundColor: colors.dangerTint, borderColor: colors.danger },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  thumb: { width: 96, height: 96, backgroundColor: colors.border, borderRadius: radius.sm },
  remove: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 48,
    height: 48,
    alignItems: 'flex-end',
    padding: 3,
  },
  cross: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.onPhoto,
    borderRadius: radius.pill,
  },
})

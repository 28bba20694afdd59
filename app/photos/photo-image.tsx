// A photo by its id, wherever its file is. Until it can be shown, its place stays calm and says why.

import { usePhotoSource } from '@crew/data/react/photo-source'
import type { PhotoSource } from '@crew/data/storage/remote-photos'
import { useState } from 'react'
import {
  ActivityIndicator,
  Image,
  type ImageResizeMode,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { Icon, type IconName } from '../ui/icon'
import { colors } from '../ui/theme'

interface Props {
  id: string
  style?: StyleProp<ViewStyle>
  resizeMode?: ImageResizeMode
  /** Of the icon that stands in for the photo. */
  iconSize?: number
}

/**
 * The hook gives the photo's current source, and one of two views comes of it: a frame with a
 * spinner or icon, or the image itself. Both put `style` after the frame's own, so the caller's
 * values win.
 */
export function PhotoImage({ id, style, resizeMode = 'cover', iconSize = 22 }: Props) {
  const source = usePhotoSource(id)
  // Null for each kind but `file`, so one check below covers loading, offline and elsewhere.
  const uri = source.kind === 'file' ? source.uri : null
  // Keeps the address that failed, not a flag. If `a` fails and the source then becomes `b`, the
  // two differ and `b` gets its own try without a reset.
  const [unreadable, setUnreadable] = useState<string | null>(null)

  // A source of kind `file` gets here only after its image failed to load, which is why that kind
  // has a placeholder too.
  if (uri === null || uri === unreadable) {
    const { label, icon } = PLACEHOLDERS[source.kind]
    return (
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={label}
        style={[styles.frame, style]}
      >
        {icon ? (
          <Icon name={icon} size={iconSize} color={colors.muted} />
        ) : (
          <ActivityIndicator color={colors.muted} />
        )}
      </View>
    )
  }

  return (
    <View style={[styles.frame, style]}>
      <Image
        source={{ uri }}
        resizeMode={resizeMode}
        accessibilityLabel="Фото"
        onError={() => setUnreadable(uri)}
        style={styles.image}
      />
    </View>
  )
}

/**
 * An entry without an icon shows the spinner.
 */
const PLACEHOLDERS: Record<PhotoSource['kind'], { label: string; icon?: IconName }> = {
  loading: { label: 'Фото загружается' },
  offline: { label: 'Фото на сервере, нет связи', icon: 'cloudOff' },
  elsewhere: { label: 'Фото на другом телефоне', icon: 'camera' },
  // Some browsers can't draw what a phone's camera writes.
  file: { label: 'Фото не открывается на этом устройстве', icon: 'image' },
}

/**
 * The image is laid out absolutely and adds nothing to the frame's size, so the size must come
 * from the caller's `style` or layout.
 */
const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  image: { position: 'absolute', inset: 0, width: '100%', height: '100%' },
})

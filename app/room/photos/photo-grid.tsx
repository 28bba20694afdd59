// Photos side by side, each of which opens over the whole screen.

import type { PhotoRecord } from '@crew/data/db/records'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Thumb } from '../../photos/thumb'
import { PhotoViewer } from '../../photos/viewer'
import { space } from '../../ui/theme'

interface Props {
  photos: readonly PhotoRecord[]
  /** Read aloud. */
  label: string
}

export function PhotoGrid({ photos, label }: Props) {
  const [openId, setOpenId] = useState<string | null>(null)
  return (
    <>
      {photos.length > 0 && (
        <View role="group" accessibilityLabel={label} style={styles.grid}>
          {photos.map((photo) => (
            <Thumb key={photo.id} photo={photo} onPress={() => setOpenId(photo.id)} />
          ))}
        </View>
      )}
      <PhotoViewer photo={photos.find(({ id }) => id === openId)} onClose={() => setOpenId(null)} />
    </>
  )
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
})

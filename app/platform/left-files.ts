// What the camera and the microphone leave in this app's cache when Android ends the app under them.

import type { PickedPhoto } from '@crew/data/mutations/photos'
import { Directory, File, Paths } from 'expo-file-system'

const pictures = () => new Directory(Paths.cache, 'ImagePicker')
const recordings = () => new Directory(Paths.cache, 'Audio')

/** Some phones keep the times of files in whole seconds. */
const SECOND_MS = 1000

/**
 * The picture of a camera that was open then; null when it was closed without one. The picker's own
 * `getPendingResultAsync` knows only of activities that were closed in order, not of a killed process.
 * But the camera writes into a file of the picker, and nobody was left to delete it.
 */
export function findLeftPicture(openedAt: number): PickedPhoto | null {
  if (!pictures().exists) return null

  const writtenAt = (file: File) => file.lastModified ?? 0
  const [picture] = pictures()
    .list()
    .filter((file) => file instanceof File)
    .filter((file) => file.size > 0 && writtenAt(file) > openedAt - SECOND_MS)
    // Later files are copies that the picker had begun to make smaller.
    .sort((a, b) => writtenAt(a) - writtenAt(b))
  return picture ? { uri: picture.uri, mimeType: 'image/jpeg' } : null
}

/** To be called only while neither of them is in use. */
export function deleteLeftFiles(): void {
  for (const folder of [pictures(), recordings()]) if (folder.exists) folder.delete()
}

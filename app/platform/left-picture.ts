// The picture of a camera that was open when Android ended the app. The picker can't hand it over: its
// `getPendingResultAsync` knows only of activities that were closed in order, not of a killed process.
// But the camera writes into a file in this app's cache, and nobody was left to delete it.

import type { PickedPhoto } from '@crew/data/mutations/photos'
import { Directory, File, Paths } from 'expo-file-system'

/** Some phones keep the times of files in whole seconds. */
const SECOND_MS = 1000

/** Null when the camera was closed without a picture. `openedAt` is in milliseconds. */
export function findLeftPicture(openedAt: number): PickedPhoto | null {
  const folder = new Directory(Paths.cache, 'ImagePicker')
  if (!folder.exists) return null

  const writtenAt = (file: File) => file.lastModified ?? 0
  const [picture] = folder
    .list()
    .filter((file) => file instanceof File)
    .filter((file) => file.size > 0 && writtenAt(file) > openedAt - SECOND_MS)
    // Later files are copies that the picker had begun to make smaller.
    .sort((a, b) => writtenAt(a) - writtenAt(b))
  return picture ? { uri: picture.uri, mimeType: 'image/jpeg' } : null
}

// One picture from the camera or the gallery. A browser opens its file chooser for both, and its
// picture lives only until the page is reloaded: store it at once.

import { UserFacingError } from '@crew/data/errors'
import type { PickedPhoto } from '@crew/data/mutations/photos'
import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker'

const OPTIONS: ImagePickerOptions = { mediaTypes: ['images'], quality: 0.7, exif: false }

/** Null when the user changed their mind. */
export async function pickPhoto(source: 'camera' | 'library'): Promise<PickedPhoto | null> {
  const { assets } =
    source === 'camera' ? await takePicture() : await launchImageLibraryAsync(OPTIONS)
  const [picture] = assets ?? []
  if (!picture) return null

  const { uri, file, mimeType, width, height } = picture
  return { uri, ...(file && { file }), mimeType: mimeType ?? null, width, height }
}

async function takePicture() {
  const { granted } = await requestCameraPermissionsAsync()
  if (!granted) throw noAccess()
  // Up to Android 9 the camera also needs the phone's storage, and asks for it only here.
  return launchCameraAsync(OPTIONS).catch((error) => {
    throw error.code === 'ERR_USER_REJECTED_PERMISSIONS' ? noAccess() : error
  })
}

function noAccess(): UserFacingError {
  return new UserFacingError('Нет доступа к камере. Разрешите его в настройках телефона.')
}

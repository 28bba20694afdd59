// Pictures as they are kept and sent. The phone's picker has compressed them already, to JPEG or PNG,
// but names the type of the picture that it was given, such as HEIC.

import type { PickedPhoto } from '@crew/data/mutations/photos'
import { File, FileMode } from 'expo-file-system'

/** The first bytes of each type. */
const STARTS: [type: string, bytes: number[]][] = [
  ['image/jpeg', [0xff, 0xd8, 0xff]],
  ['image/png', [0x89, 0x50, 0x4e]],
]

export async function smallerPhoto(photo: PickedPhoto): Promise<PickedPhoto> {
  const file = new File(photo.uri).open(FileMode.ReadOnly)
  const start = file.readBytes(3)
  file.close()
  const found = STARTS.find(([, bytes]) => bytes.every((byte, i) => byte === start[i]))
  return found ? { ...photo, mimeType: found[0] } : photo
}

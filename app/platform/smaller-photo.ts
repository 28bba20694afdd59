// Pictures as they are kept and sent. On a phone the picker has compressed them already.

import type { PickedPhoto } from '@crew/data/mutations/photos'

export async function smallerPhoto(photo: PickedPhoto): Promise<PickedPhoto> {
  return photo
}

// A browser hands over the camera's own file, often above the limit of what the service takes. It is
// compressed here as the phone's picker does it.

import type { PickedPhoto } from '@crew/data/mutations/photos'

const QUALITY = 0.7

/** The photo itself when it would not get smaller, or when the browser can't draw it. */
export async function smallerPhoto(photo: PickedPhoto): Promise<PickedPhoto> {
  const { file } = photo
  const smaller = file && (await compressed(file).catch(() => null))
  return smaller && smaller.file.size < file.size ? { ...photo, ...smaller } : photo
}

async function compressed(file: Blob) {
  const picture = await createImageBitmap(file)
  const { width, height } = picture
  const canvas = new OffscreenCanvas(width, height)
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('No canvas to draw on.')
  pen.fillStyle = '#ffffff' // what a scan leaves transparent would turn black
  pen.fillRect(0, 0, width, height)
  pen.drawImage(picture, 0, 0)
  picture.close()
  const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: QUALITY })
  return { file: blob, mimeType: blob.type, width, height }
}

// Photos taken on site: the file is copied into the brigade's folder first, the record follows, and
// the sync uploads the bytes later.

import { PHOTO_MAX_BYTES, PhotoContentType, type PhotoData } from '@crew/domain/records/sync'
import { isoTime } from '../clock.ts'
import type { LocalDb } from '../db/local-db.ts'
import { UserFacingError } from '../errors.ts'
import { uuidv7 } from '../ids.ts'
import type { Clock, PickedFile } from '../ports.ts'
import { type BrigadeFiles, removeFilesOfDeleted } from '../storage/files.ts'

/** What the camera or the gallery gave. */
export interface PickedPhoto extends PickedFile {
  mimeType?: string | null | undefined
  width?: number | undefined
  height?: number | undefined
}

class PhotoTooLargeError extends UserFacingError {
  constructor() {
    super(`Фото больше ${Math.round(PHOTO_MAX_BYTES / 1024 / 1024)} МБ — снимите ещё раз.`)
  }
}

/** The type under which a photo is stored; an unknown one counts as JPEG. */
export function photoContentType(mimeType: string | null | undefined): PhotoContentType {
  const type = (mimeType ?? '').toLowerCase()
  return PhotoContentType.options.find((known) => known === type) ?? 'image/jpeg'
}

export async function addPhoto(
  db: LocalDb,
  files: BrigadeFiles,
  photo: PickedPhoto & Pick<PhotoData, 'projectId' | 'roomId' | 'wallId' | 'kind'>,
): Promise<string> {
  const { projectId, roomId, wallId, kind } = photo
  const { id, ...file } = await savePhotoFile(files, photo, db.clock)
  db.put(
    'photo',
    id,
    {
      projectId,
      ...(roomId && { roomId }),
      ...(roomId && wallId && { wallId }),
      ...(kind && { kind }),
      takenAt: isoTime(db.clock),
      ...file,
    },
    { hasLocalFile: true },
  )
  return id
}

/** Copies a picked photo under a new id; refuses one that the service would not take. */
export async function savePhotoFile(
  files: BrigadeFiles,
  photo: PickedPhoto,
  clock: Clock,
): Promise<{ id: string } & Pick<PhotoData, 'contentType' | 'width' | 'height'>> {
  const id = uuidv7(clock.now())
  const contentType = photoContentType(photo.mimeType)
  const sizeBytes = await files.save(id, { ...photo, mimeType: contentType })
  if (sizeBytes > PHOTO_MAX_BYTES) {
    await files.remove(id).catch(() => {})
    throw new PhotoTooLargeError()
  }

  const width = Math.round(photo.width ?? 0)
  const height = Math.round(photo.height ?? 0)
  return { id, contentType, ...(width > 0 && { width }), ...(height > 0 && { height }) }
}

export async function deletePhoto(
  db: LocalDb,
  files: Pick<BrigadeFiles, 'remove'>,
  photoId: string,
): Promise<void> {
  db.remove(photoId)
  await removeFilesOfDeleted(db, files, [photoId])
}

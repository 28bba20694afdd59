// Uploads the bytes of photos whose records the service already has.

import type { LocalDb } from '../db/local-db.ts'
import type { UploadPayload } from '../ports.ts'
import type { BrigadeFiles } from '../storage/files.ts'
import { uploadEach } from './uploads.ts'

export interface PhotoUploadContext {
  db: LocalDb
  service: { uploadPhoto(photoId: string, payload: UploadPayload): Promise<void> }
  files: Pick<BrigadeFiles, 'payload'>
}

export async function uploadPhotos({ db, service, files }: PhotoUploadContext): Promise<void> {
  const photos = db.pendingUploads().filter(({ onServer }) => onServer)
  await uploadEach(photos, {
    async upload({ id, data }) {
      const payload = await files.payload(id, data.contentType)
      if (payload) await service.uploadPhoto(id, payload)
      db.patchPhoto(
        id,
        payload ? { uploaded: true, uploadError: undefined } : { hasLocalFile: false },
      )
    },
    onFailure: ({ id }, uploadError) => db.patchPhoto(id, { uploadError }),
    label: 'Фото не загрузилось',
  })
}

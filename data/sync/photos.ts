// Uploads the bytes of photos whose records the service already has.
// One photo that fails does not hold up the others; a lost connection or session ends the run.

import type { LocalDb } from '../db/local-db.ts'
import { isUnauthorized, NetworkError, uploadErrorText, uploadFailure } from '../errors.ts'
import type { UploadPayload } from '../ports.ts'
import type { BrigadeFiles } from '../storage/files.ts'

export interface PhotoUploadContext {
  db: LocalDb
  api: { uploadPhoto(photoId: string, payload: UploadPayload): Promise<void> }
  files: Pick<BrigadeFiles, 'payload'>
}

/** True for a failure that every further upload would meet too. */
export function endsUploads(error: unknown): boolean {
  return error instanceof NetworkError || isUnauthorized(error)
}

export async function uploadPhotos({ db, api, files }: PhotoUploadContext): Promise<void> {
  const failures: unknown[] = []
  for (const { id, data, onServer } of db.pendingUploads()) {
    if (!onServer) continue

    const payload = await files.payload(id, data.contentType)
    if (!payload) {
      db.patchPhoto(id, { hasLocalFile: false })
      continue
    }
    try {
      await api.uploadPhoto(id, payload)
      db.patchPhoto(id, { uploaded: true, uploadError: undefined })
    } catch (error) {
      if (endsUploads(error)) throw error
      db.patchPhoto(id, { uploadError: uploadErrorText(error) })
      failures.push(error)
    }
  }
  if (failures.length > 0) throw uploadFailure(failures[0], 'Фото не загрузилось')
}

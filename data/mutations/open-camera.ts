// Android often ends the app while its camera is open. So what the photo is for is stored before, and
// the next start looks for the picture and puts it there.

import type { PhotoData } from '@crew/domain/records/sync'
import type { LocalDb } from '../db/local-db.ts'
import { type Check, readParsed, writeParsed } from '../parsed-settings.ts'
import type { StorageBundle } from '../storage/bundles.ts'
import { addPhoto, type PickedPhoto } from './photos.ts'
import {
  type ReportDraft,
  type ReportPhoto,
  readReportDraft,
  saveReportPhotoFile,
  writeReportDraft,
} from './reports.ts'

export type PhotoPurpose =
  /** A photo record of its own. */
  | { for: 'place'; place: Pick<PhotoData, 'projectId' | 'roomId' | 'wallId' | 'kind'> }
  /** The draft under that key. `draft` is the form as it stands: a new one is not stored yet. */
  | { for: 'report'; key: string; draft: ReportDraft }

interface OpenCamera {
  /** Milliseconds. */
  openedAt: number
  purpose: PhotoPurpose
}

const KEY = 'openCamera'

/** To be awaited before the camera opens. */
export async function rememberCamera(db: LocalDb, purpose: PhotoPurpose): Promise<void> {
  writeParsed(db, KEY, { openedAt: db.clock.now(), purpose })
  await db.flush()
}

export function forgetCamera(db: LocalDb): void {
  writeParsed(db, KEY, null)
}

/**
 * Stores the picture of a camera that the last run left open. `findPicture` gives it, or null when
 * the camera was closed without one.
 */
export async function saveLeftPhoto(
  { db, files }: Pick<StorageBundle, 'db' | 'files'>,
  findPicture: (openedAt: number) => PickedPhoto | null,
): Promise<void> {
  const camera = readParsed(db, KEY, asOpenCamera)
  if (!camera) return

  try {
    const picture = findPicture(camera.openedAt)
    if (picture) await savePhotoFor({ db, files }, camera.purpose, picture)
  } finally {
    forgetCamera(db)
  }
}

export async function savePhotoFor(
  { db, files }: Pick<StorageBundle, 'db' | 'files'>,
  purpose: PhotoPurpose,
  picked: PickedPhoto,
): Promise<void> {
  if (purpose.for === 'place') {
    await addPhoto(db, files, { ...picked, ...purpose.place })
    return
  }
  addToDraft(db, purpose, await saveReportPhotoFile(files, picked))
}

/** For a photo whose form is not open. */
export function addToDraft(
  db: LocalDb,
  { key, draft }: Extract<PhotoPurpose, { for: 'report' }>,
  photo: ReportPhoto,
): void {
  const { reportId, state } = readReportDraft(db, key) ?? draft
  // The form's state belongs to its screen; all that is known of it here is its list of photos.
  const form = state as { photos: ReportPhoto[] }
  const withPhoto = { ...form, photos: [...form.photos, photo] }
  writeReportDraft(db, key, { reportId, state: withPhoto })
}

const asOpenCamera: Check<OpenCamera> = (value) => {
  const camera = value as OpenCamera | null
  return camera?.purpose ? camera : null
}

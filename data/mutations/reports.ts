// Daily reports with their photos, and the draft of the report form, which survives leaving the
// screen and closing the app. Photos of a draft are files without records until the report is saved.

import type { WorkReportData } from '@crew/domain/records/reports'
import type { PhotoData } from '@crew/domain/records/sync'
import { isoTime, systemClock } from '../clock.ts'
import type { LocalDb } from '../db/local-db.ts'
import { type Check, readParsed, writeParsed } from '../parsed-settings.ts'
import type { Clock } from '../ports.ts'
import { type BrigadeFiles, removeFiles, removeFilesOfDeleted } from '../storage/files.ts'
import { type PickedPhoto, savePhotoFile } from './photos.ts'

/** A photo of the report form. */
export interface ReportPhoto
  extends Pick<PhotoData, 'contentType' | 'takenAt' | 'width' | 'height'> {
  id: string
  /** A photo record exists. */
  saved: boolean
}

export interface ReportDraft {
  /** The id that the report will have. */
  reportId: string
  /** The form's own state. */
  state: unknown
  /** As it was last known here: the draft outlives a project that the user may no longer see. */
  projectName?: string
}

export async function saveReportPhotoFile(
  files: BrigadeFiles,
  photo: PickedPhoto,
  clock: Clock = systemClock,
): Promise<ReportPhoto> {
  const file = await savePhotoFile(files, photo, clock)
  return { ...file, takenAt: isoTime(clock), saved: false }
}

export async function saveReport(
  db: LocalDb,
  files: Pick<BrigadeFiles, 'remove'>,
  report: {
    id: string
    data: WorkReportData
    photos: ReportPhoto[]
    /** Photos saved before that the user has taken out. */
    removedPhotoIds: string[]
  },
): Promise<void> {
  const { id: reportId, data, photos, removedPhotoIds } = report
  db.put('report', reportId, data)
  for (const photo of photos) {
    if (!photo.saved) sendReportPhoto(db, { projectId: data.projectId, reportId }, photo)
  }
  for (const id of removedPhotoIds) db.remove(id)
  await removeFilesOfDeleted(db, files, removedPhotoIds)
}

/** Makes the record of a photo of which the report's form has only saved the file. */
export function sendReportPhoto(
  db: LocalDb,
  report: { projectId: string; reportId: string },
  { id, saved: _, ...photo }: ReportPhoto,
): void {
  db.put('photo', id, { ...report, ...photo }, { hasLocalFile: true })
}

/** Deletes the files of a form that is started over. */
export async function discardReportPhotos(
  files: Pick<BrigadeFiles, 'remove'>,
  photos: ReportPhoto[],
): Promise<void> {
  const unsavedIds = photos.filter(({ saved }) => !saved).map(({ id }) => id)
  await removeFiles(files, unsavedIds)
}

const DRAFT_PREFIX = 'reportDraft:'
const NEW_REPORT = 'new'

export function isReportDraft(key: string): boolean {
  return key.startsWith(DRAFT_PREFIX)
}

export function reportDraftKey(projectId: string, reportId?: string | null): string {
  return `${DRAFT_PREFIX}${projectId}:${reportId ?? NEW_REPORT}`
}

interface StoredReportDraft {
  key: string
  projectId: string
  reportId: string
  /** Not the correction of a report that was sent. */
  isNew: boolean
  /** Files without records. */
  photos: ReportPhoto[]
}

/** The unfinished reports of all projects. */
export function reportDrafts(db: LocalDb): StoredReportDraft[] {
  return db.metaEntries(DRAFT_PREFIX).flatMap(([key]) => {
    const draft = readReportDraft(db, key)
    if (!draft) return []
    const { photos = [] } = draft.state as { photos?: ReportPhoto[] }
    const unsaved = photos.filter(({ id, saved }) => !saved && !db.get(id))
    return [{ key, ...placeOfDraft(key), reportId: draft.reportId, photos: unsaved }]
  })
}

export function readReportDraft(db: LocalDb, key: string): ReportDraft | null {
  return readParsed(db, key, asDraft)
}

/** Keeps a draft; null deletes it. */
export function writeReportDraft(db: LocalDb, key: string, draft: ReportDraft | null): void {
  const { projectId } = placeOfDraft(key)
  const project = db.getLive('project', projectId)
  const projectName = project?.data.name ?? readReportDraft(db, key)?.projectName
  writeParsed(db, key, draft && { ...draft, ...(projectName && { projectName }) })
}

function placeOfDraft(key: string): { projectId: string; isNew: boolean } {
  const [projectId = '', of] = key.slice(DRAFT_PREFIX.length).split(':')
  return { projectId, isNew: of === NEW_REPORT }
}

const asDraft: Check<ReportDraft> = (value) => {
  const draft = value as ReportDraft | null
  return draft?.state && typeof draft.reportId === 'string' ? draft : null
}

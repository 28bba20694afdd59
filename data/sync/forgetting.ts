// Forgetting records that the user may no longer see, with all that the phone keeps beside them:
// files of photos, and for a lost project also recordings and the service's views. Unfinished reports
// stay with their photos: they are the user's own, and may be sent once the project is back.

import type { LocalDb } from '../db/local-db.ts'
import { isReportDraft } from '../mutations/reports.ts'
import { type BrigadeFiles, removeFiles, removeFilesOfDeleted } from '../storage/files.ts'
import { forgetVoiceNote, voiceNotes } from '../voice-notes.ts'

export interface ForgettingContext {
  db: LocalDb
  files: Pick<BrigadeFiles, 'remove'>
  voiceFiles: Pick<BrigadeFiles, 'remove'>
}

/** `forget` drops records and gives the photos whose files are to go. */
export async function forgetWithTraces(
  context: ForgettingContext,
  forget: () => string[],
): Promise<void> {
  const { db, files } = context
  const projects = db.projects()
  const photoIds = forget()
  const lost = projects.filter(({ id }) => !db.get(id))
  for (const { id } of lost) await dropTraces(context, id)
  await removeFilesOfDeleted(db, files, photoIds)
}

async function dropTraces({ db, voiceFiles }: ForgettingContext, projectId: string) {
  const notes = voiceNotes(db, { projectId })
  for (const { id } of notes) forgetVoiceNote(db, id)
  for (const [key] of db.metaEntries('')) {
    if (key.includes(projectId) && !isReportDraft(key)) db.setMeta(key, null)
  }
  await removeFiles(
    voiceFiles,
    notes.map(({ id }) => id),
  )
}

// Forgetting records that the user may no longer see, with all that the phone keeps beside them:
// files of photos, and for a lost project also unfinished reports, recordings and the service's views.

import type { LocalDb } from '../db/local-db.ts'
import { reportDrafts } from '../mutations/reports.ts'
import { type BrigadeFiles, removeFiles } from '../storage/files.ts'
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
  for (const { id } of lost) photoIds.push(...(await dropTraces(context, id)))
  await removeFiles(files, photoIds)
}

async function dropTraces({ db, voiceFiles }: ForgettingContext, projectId: string) {
  const drafts = reportDrafts(db).filter((draft) => draft.projectId === projectId)
  const notes = voiceNotes(db, { projectId })
  for (const { id } of notes) forgetVoiceNote(db, id)
  for (const [key] of db.metaEntries('')) if (key.includes(projectId)) db.setMeta(key, null)
  await removeFiles(
    voiceFiles,
    notes.map(({ id }) => id),
  )
  return drafts.flatMap(({ photos }) => photos.map(({ id }) => id))
}

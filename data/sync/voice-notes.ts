// Uploads the recordings of voice notes whose project and room the service already has.

import type { VoiceNoteResponse } from '@crew/domain/records/voice'
import type { LocalDb } from '../db/local-db.ts'
import type { UploadPayload } from '../ports.ts'
import type { BrigadeFiles } from '../storage/files.ts'
import {
  changeVoiceNote,
  deleteVoiceNote,
  type LocalVoiceNote,
  pendingVoiceUploads,
  takeVoiceNote,
} from '../voice-notes.ts'
import { uploadEach } from './uploads.ts'

/**
 * Newest first. To be called after a pull: a note whose project is gone goes with it, as its photos do.
 */
export async function uploadVoiceNotes(
  db: LocalDb,
  voiceFiles: Pick<BrigadeFiles, 'payload' | 'remove'>,
  service: {
    upload(note: LocalVoiceNote, payload: UploadPayload): Promise<VoiceNoteResponse>
  },
): Promise<void> {
  await uploadEach(pendingVoiceUploads(db), {
    async upload(note) {
      const project = db.get(note.projectId)
      if (!project || project.deleted) {
        await deleteVoiceNote(db, voiceFiles, note.id)
        return
      }
      if (!serverKnowsPlace(db, note)) return

      const payload = await voiceFiles.payload(note.id, note.contentType)
      if (payload) takeVoiceNote(db, await service.upload(note, payload))
      else changeVoiceNote(db, note.id, { hasLocalFile: false })
    },
    onFailure: ({ id }, uploadError) => changeVoiceNote(db, id, { uploadError }),
    label: 'Голосовая заметка не отправилась',
  })
}

function serverKnowsPlace(db: LocalDb, { projectId, roomId }: LocalVoiceNote): boolean {
  const room = roomId ? db.get(roomId) : undefined
  return !!db.get(projectId)?.onServer && (!room || !!room.onServer)
}

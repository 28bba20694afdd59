// Small records for tests. Ids are real UUIDs made from a number, so that they pass every schema.

import type { WorkReportData } from '@crew/domain/records/reports'
import type { ServerChange } from '@crew/domain/records/sync'
import type { VoiceNoteView } from '@crew/domain/records/voice'
import type { LocalDb } from '../db/local-db.ts'
import { newRoom } from '../mutations/room-shape.ts'
import type { LocalVoiceNote } from '../voice-notes.ts'

/** The UUID with this number. */
export function idOf(n: number): string {
  return `00000000-0000-7000-8000-${String(n).padStart(12, '0')}`
}

export const PROJECT_ID = idOf(1)

export function putProject(db: LocalDb, id = PROJECT_ID, name = 'Лесная 5'): void {
  db.put('project', id, { name })
}

export function putRoom(db: LocalDb, n: number, name = `Комната ${n}`, sortOrder = n): void {
  const id = idOf(n)
  db.put('room', id, { projectId: PROJECT_ID, sortOrder, room: newRoom(id, name) })
}

export function putPhoto(db: LocalDb, n: number, data = {}): void {
  const takenAt = '2027-01-01T08:00:00.000Z'
  db.put(
    'photo',
    idOf(n),
    { projectId: PROJECT_ID, takenAt, contentType: 'image/jpeg', ...data },
    { hasLocalFile: true },
  )
}

/** A day's work of the user "m". */
export const REPORT: WorkReportData = {
  projectId: PROJECT_ID,
  memberId: 'm',
  date: '2027-01-01',
  day: 'full',
  items: [
    {
      id: '1',
      name: 'Штукатурка',
      unit: 'м²',
      quantity: 1,
      lineId: null,
      estimateId: null,
      catalogItemId: null,
      roomId: null,
    },
  ],
}

/** A project as the service sends it. */
export function projectChange(
  id: string,
  change: Partial<Extract<ServerChange, { entity: 'project' }>> = {},
): ServerChange {
  const updatedAt = '2027-01-01T09:00:00.000Z'
  const data = { name: 'С сервера' }
  return { entity: 'project', id, data, updatedAt, deleted: false, revision: 1, ...change }
}

/** A voice note as the service sends it. */
export function voiceNoteView(
  note: LocalVoiceNote,
  change: Partial<VoiceNoteView> = {},
): VoiceNoteView {
  return {
    ...note,
    roomId: note.roomId ?? null,
    wallId: null,
    createdBy: null,
    createdAt: note.recordedAt,
    updatedAt: note.recordedAt,
    status: 'pending',
    model: null,
    transcript: null,
    error: null,
    ...change,
  }
}

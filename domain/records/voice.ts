// Voice notes: short recordings that the service transcribes.

import * as v from 'valibot'
import { Count, EntityId, intBetween, Timestamp, textBetween } from './fields.ts'

export const VOICE_MAX_DURATION_MS = 180_000
export const VOICE_MAX_BYTES = 10_485_760
export const VOICE_TRANSCRIPT_MAX = 5000

/** An upload may be a little longer than a recording is allowed to be. */
const UPLOAD_MAX_DURATION_MS = VOICE_MAX_DURATION_MS + 10_000

export const VoiceContentType = v.picklist([
  'audio/mp4',
  'audio/aac',
  'audio/webm',
  'audio/ogg',
  'audio/mpeg',
  'audio/wav',
  'audio/3gpp',
])
export type VoiceContentType = v.InferOutput<typeof VoiceContentType>

/** Query fields of an upload; all arrive as texts. */
export const VoiceUploadQuery = v.object({
  projectId: EntityId,
  roomId: v.optional(EntityId),
  wallId: v.optional(textBetween(1, 100)),
  durationMs: v.pipe(
    v.string(),
    v.regex(/^\d+$/),
    v.transform(Number),
    intBetween(0, UPLOAD_MAX_DURATION_MS),
  ),
  recordedAt: Timestamp,
})
export type VoiceUploadQuery = v.InferOutput<typeof VoiceUploadQuery>

/** "disabled": the recording is kept, the service transcribes nothing. */
export const VoiceNoteStatus = v.picklist(['pending', 'done', 'failed', 'disabled'])
export type VoiceNoteStatus = v.InferOutput<typeof VoiceNoteStatus>

export const VoiceNoteView = v.object({
  id: v.string(),
  projectId: v.string(),
  roomId: v.nullable(v.string()),
  wallId: v.nullable(v.string()),
  contentType: VoiceContentType,
  durationMs: Count,
  sizeBytes: Count,
  recordedAt: v.string(),
  createdBy: v.nullable(v.string()),
  createdAt: v.string(),
  updatedAt: v.string(),
  status: VoiceNoteStatus,
  model: v.nullable(v.string()),
  transcript: v.nullable(v.string()),
  error: v.nullable(v.string()),
})
export type VoiceNoteView = v.InferOutput<typeof VoiceNoteView>

export const VoiceNotesResponse = v.object({ enabled: v.boolean(), notes: v.array(VoiceNoteView) })
export type VoiceNotesResponse = v.InferOutput<typeof VoiceNotesResponse>

export const VoiceNoteResponse = v.object({ enabled: v.boolean(), note: VoiceNoteView })
export type VoiceNoteResponse = v.InferOutput<typeof VoiceNoteResponse>

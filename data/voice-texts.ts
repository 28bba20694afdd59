// How a voice note's way from recording to applied transcript is told to the crew.

import type { LocalVoiceNote } from './voice-notes.ts'

export type VoiceState =
  | 'waiting'
  | 'uploading'
  | 'upload-error'
  | 'transcribing'
  | 'done'
  /** Transcribed, but the service heard no words. */
  | 'silent'
  | 'applied'
  | 'failed'
  | 'disabled'

export interface VoiceStateText {
  label: string
  detail?: string | undefined
  tone: 'ok' | 'pending' | 'muted' | 'error'
}

export function voiceState(note: LocalVoiceNote, offline: boolean): VoiceState {
  if (!note.uploaded) {
    if (offline) return 'waiting'
    return note.uploadError ? 'upload-error' : 'uploading'
  }
  const status = note.server?.status ?? 'pending'
  if (status === 'done') {
    if (note.appliedAt) return 'applied'
    return note.server?.transcript?.trim() ? 'done' : 'silent'
  }
  return status === 'pending' ? 'transcribing' : status
}

const TEXTS: Record<VoiceState, (note: LocalVoiceNote) => VoiceStateText> = {
  waiting: () => ({
    label: 'Ждёт сети',
    detail: 'Расшифруем, когда появится сеть.',
    tone: 'muted',
  }),
  uploading: () => ({ label: 'Отправляем…', tone: 'pending' }),
  'upload-error': ({ uploadError }) => ({
    label: 'Не отправилась — повторим',
    detail: uploadError,
    tone: 'error',
  }),
  transcribing: () => ({ label: 'Расшифровываем…', tone: 'pending' }),
  done: () => ({ label: 'Готово', tone: 'ok' }),
  silent: () => ({
    label: 'Без слов',
    detail: 'В записи ничего не слышно. Скажите ещё раз или напишите текстом.',
    tone: 'error',
  }),
  applied: () => ({ label: 'Разобрано', tone: 'muted' }),
  failed: ({ server }) => ({
    label: 'Не вышло',
    detail: server?.error ?? 'Не удалось расшифровать запись.',
    tone: 'error',
  }),
  disabled: () => ({
    label: 'Без расшифровки',
    detail: 'Расшифровка на сервере пока не подключена. Запись сохранена.',
    tone: 'muted',
  }),
}

export function describeVoiceState(state: VoiceState, note: LocalVoiceNote): VoiceStateText {
  return TEXTS[state](note)
}

/** "1:05": minutes without an upper limit. */
export function formatDuration(durationMs: number): string {
  const seconds = Math.max(0, Math.floor(durationMs / 1000))
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}

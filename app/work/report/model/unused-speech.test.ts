import { openStorage } from '@crew/data/testing/open-storage'
import { idOf, PROJECT_ID } from '@crew/data/testing/records'
import type { LocalVoiceNote } from '@crew/data/voice-notes'
import { expect, it } from 'vitest'
import { unusedSpeech } from './unused-speech'

const on = (day: number, hour: number) => new Date(2027, 0, day, hour)
const said = (day: number, hour: number) => ({ recordedAt: on(day, hour).toISOString() })
const heard = (transcript: string): Partial<LocalVoiceNote> => ({
  uploaded: true,
  server: { status: 'done', transcript, error: null, model: null, updatedAt: '' },
})

/** The form is for the second of January and was opened on the third, at noon. */
const form = { date: '2027-01-02', openedAt: on(3, 12).getTime() }

it.each<[string, Partial<LocalVoiceNote>, RegExp | null, boolean?]>([
  ['of its day, with a text', { ...said(2, 18), ...heard('обои 12') }, /^Нажмите «Разобрать»/],
  ['of its day, still without a text', said(2, 18), /^Текста голосовой заметки ещё нет/],
  ['in its form', said(3, 13), /^Текста/],
  ['earlier that day, for another report', said(3, 8), null],
  ['of its day, without words', { ...said(2, 18), ...heard(' ') }, null],
  ['of its day, and taken over', { ...said(2, 18), appliedAt: on(2, 19).toISOString() }, null],
  ['of its day, in a room', { ...said(2, 18), roomId: idOf(3) }, null],
  ['where the service writes no texts', said(2, 18), null, false],
])('of what was said %s', async (_, fields, advice, enabled) => {
  const { db } = await openStorage()
  const note = {
    id: idOf(8),
    projectId: PROJECT_ID,
    hasLocalFile: true,
    uploaded: false,
    ...fields,
  }
  db.setMeta(`voice:${note.id}`, JSON.stringify(note))
  if (enabled === false) db.setMeta('voiceEnabled', 'false')

  const told = unusedSpeech(db, PROJECT_ID, form)
  if (advice) expect(told).toMatch(advice)
  else expect(told).toBeNull()
})

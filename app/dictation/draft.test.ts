/*
 * Checks that each transcript enters a draft's text once, in recording order, and that a draft
 * with nothing new to take in comes back as the same object.
 */
import type { LocalVoiceNote } from '@crew/data/voice-notes'
import { expect, it } from 'vitest'
import { openDraft, withTranscripts } from './draft'

/**
 * Only the fields that `withTranscripts` reads are filled in, hence the cast.
 */
const note = (id: string, transcript: string | null, status = 'done') =>
  ({ id, server: { status, transcript } }) as LocalVoiceNote

it('transcripts join what was typed, each once and in the order of recording', () => {
  const typed = { ...openDraft(null), text: ' потолок 2,70 ', recorded: ['a', 'b', 'c'] }
  const waiting = [note('c', null, 'pending'), note('x', 'чужая')]
  expect(withTranscripts(typed, waiting)).toBe(typed)

  const both = withTranscripts(typed, [note('b', 'стена 2'), note('a', 'стена 1 '), ...waiting])
  expect(both).toMatchObject({ text: 'потолок 2,70 стена 1 стена 2', fromVoice: true })
  const edited = { ...both, text: 'потолок 2,80' }
  // Note a is consumed already, so only c joins: 12 characters, a space and 3000 more make 3013.
  const late = withTranscripts(edited, [note('a', 'стена 1'), note('c', 'я'.repeat(3000))])
  expect(late.text.slice(0, 14)).toBe('потолок 2,80 я')
  expect([late.text.length, late.consumed]).toEqual([3013, ['a', 'b', 'c']])
})

it('a sheet opened with a voice note has its text already', () => {
  const draft = openDraft({ text: 'стена 1', noteId: 'a' })
  expect(withTranscripts(draft, [note('a', 'стена 1')])).toBe(draft)
  expect(draft).toMatchObject({ text: 'стена 1', fromVoice: true, consumed: ['a'] })
})

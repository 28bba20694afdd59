// The text of one opening of a dictation sheet: typed, spoken, or both. The transcript of each voice
// note joins it once, and what was typed meanwhile stays.

import type { LocalVoiceNote } from '@crew/data/voice-notes'

interface DraftText {
  text: string
  /** Some of the text stands nowhere else: neither in a voice note nor in what the sheet opened with. */
  typed: boolean
  /** Some of the text was spoken. */
  fromVoice: boolean
  /** Voice notes of this opening, in the order of recording. */
  recorded: readonly string[]
  /** Those whose transcripts are in the text. */
  consumed: readonly string[]
}

/** What a sheet opens with: nothing, a text, or the transcript of a voice note. */
export interface DraftStart {
  text: string
  noteId?: string
}

export function openDraft(start: DraftStart | null | undefined): DraftText {
  const notes = start?.noteId ? [start.noteId] : []
  return {
    text: start?.text ?? '',
    typed: false,
    fromVoice: notes.length > 0,
    recorded: notes,
    consumed: notes,
  }
}

/** Takes in the transcripts that have come; the same draft when there is none. */
export function withTranscripts(draft: DraftText, notes: readonly LocalVoiceNote[]): DraftText {
  const transcripts = new Map(
    notes.flatMap(({ id, server }) =>
      server?.status === 'done' && server.transcript ? [[id, server.transcript]] : [],
    ),
  )
  const ready = draft.recorded.filter((id) => transcripts.has(id) && !draft.consumed.includes(id))
  if (ready.length === 0) return draft

  return {
    ...draft,
    text: ready.reduce((all, id) => joinText(all, transcripts.get(id) ?? ''), draft.text),
    fromVoice: true,
    consumed: [...draft.consumed, ...ready],
  }
}

function joinText(a: string, b: string): string {
  return [a.trim(), b.trim()].filter(Boolean).join(' ')
}

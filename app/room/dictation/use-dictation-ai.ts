// The AI's reading of dictated measurements, asked for when the rules left something unread.

import { useAuth } from '@crew/data/react/auth'
import { type DictationParseResponse, dictationRoomContext } from '@crew/domain/dictation/ai'
import type { DictationReading } from '@crew/domain/dictation/commands'
import { cutClauses } from '@crew/domain/language/words'
import type { Room } from '@crew/domain/records/room'
import { INPUT_TEXT_MAX } from '@crew/domain/records/sync'
import type { AiStatus } from '../../dictation/ai-status'
import { useAiReading } from '../../dictation/use-ai-reading'
import { needsAi } from './merge'

interface Question {
  active: boolean
  projectId: string
  room: Room
  text: string
  /** The rules' reading of the text. */
  parsed: DictationReading
}

/**
 * The answer's status and `retry` come straight from the shared `useAiReading`; this hook only
 * supplies the dictation's own request and the test for needing one.
 */
export function useDictationAi({ active, projectId, room, text, parsed }: Question): {
  status: AiStatus<DictationParseResponse>
  retry: () => void
} {
  const { api, brigade } = useAuth()
  // No request is wanted while no brigade is known, because the call is addressed by the brigade's
  // id.
  return useAiReading({
    active: active && !!brigade,
    needed: needsAi(parsed),
    text,
    // The text to send comes in as `asked`, while project and room are taken from the current
    // render. It goes through `cutClauses` with INPUT_TEXT_MAX as the limit.
    ask: (asked) =>
      api.parseDictationAi(brigade?.id ?? '', {
        projectId,
        text: cutClauses(asked, INPUT_TEXT_MAX),
        room: dictationRoomContext(room),
      }),
  })
}

// Has the service's AI read a dictated text that the rules could not read whole.
// It is asked once the text has been still for a while, and an answer counts for its own text only.

import { useOffline } from '@crew/data/react/sync'
import { useEffect, useRef, useState } from 'react'
import { type AiStatus, aiErrorStatus } from './ai-status'

const QUIET_MS = 1200
const AFTER_OFFLINE_MS = 15_000

interface Question<Reading> {
  /** False while the sheet is hidden or records: forgets every answer. */
  active: boolean
  /** Whether the rules left anything to ask about. */
  needed: boolean
  text: string
  ask: (text: string) => Promise<Reading>
}

interface Entry<Reading> {
  text: string
  status: AiStatus<Reading>
}

export function useAiReading<Reading>({ active, needed, text, ask }: Question<Reading>): {
  status: AiStatus<Reading>
  /** Asks at once, also after the AI was given up. */
  retry: () => void
} {
  const offline = useOffline()
  const [entry, setEntry] = useState<Entry<Reading> | null>(null)
  const [givenUp, setGivenUp] = useState(false)

  const wanted = active && needed && text.trim() !== ''
  const status = entry?.text === text ? entry.status : null
  const waitMs = waitBeforeAsking(status)

  async function send() {
    setEntry({ text, status: { kind: 'loading' } })
    const answer = await ask(text).then(
      (result): AiStatus<Reading> => ({ kind: 'done', result }),
      aiErrorStatus,
    )
    if (answer.kind === 'off' || (answer.kind === 'error' && !answer.retry)) setGivenUp(true)
    setEntry((latest) => (latest?.text === text ? { text, status: answer } : latest))
  }

  const latestSend = useRef(send)
  useEffect(() => {
    latestSend.current = send
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: another text starts the wait anew
  useEffect(() => {
    if (!wanted || offline || givenUp || waitMs === null) return

    const timer = setTimeout(() => void latestSend.current(), waitMs)
    return () => clearTimeout(timer)
  }, [wanted, offline, givenUp, waitMs, text])

  useEffect(() => {
    if (active) return
    setEntry(null)
    setGivenUp(false)
  }, [active])

  return {
    status: shownStatus({ wanted, status, offline, givenUp }),
    retry: () => void send(),
  }
}

/** Null while an answer for the text is on its way or there. */
function waitBeforeAsking(status: AiStatus<unknown> | null): number | null {
  if (!status) return QUIET_MS
  return status.kind === 'offline' ? AFTER_OFFLINE_MS : null
}

function shownStatus<Reading>(state: {
  wanted: boolean
  status: AiStatus<Reading> | null
  offline: boolean
  givenUp: boolean
}): AiStatus<Reading> {
  if (!state.wanted) return { kind: 'idle' }
  if (state.status) return state.status
  if (state.offline) return { kind: 'offline' }
  return { kind: state.givenUp ? 'off' : 'idle' }
}

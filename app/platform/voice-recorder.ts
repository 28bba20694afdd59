// Records speech for a screen; what still runs when the screen goes away is thrown away.
// There is no limit here: the screen stops the recording when `elapsedMs` is enough.

import type { Recording } from '@crew/data/voice-notes'
import { useEffect, useMemo, useRef, useState } from 'react'
import { type RecorderError, startTake } from './microphone'

export type { RecorderError }

interface VoiceRecorder {
  supported: boolean
  recording: boolean
  /** Renewed four times a second. */
  elapsedMs: number
  /** Null when it records now. */
  start: () => Promise<RecorderError | null>
  /** Null when nothing was recorded. */
  stop: () => Promise<Recording | null>
  cancel: () => Promise<void>
}

const SAMPLE_MS = 250

/** `onPaused` is called when the phone has paused the microphone; the recording is to be stopped then. */
export function useVoiceRecorder(onPaused: () => void): VoiceRecorder {
  const [startedAt, setStartedAt] = useState<number | null>(null)
  const [elapsedMs, setElapsedMs] = useState(0)
  const take = useRef<ReturnType<typeof startTake> | null>(null)
  const latestOnPaused = useRef(onPaused)
  useEffect(() => {
    latestOnPaused.current = onPaused
  })

  const actions = useMemo(() => {
    /** Whoever gets the take ends it, also one whose microphone is still being opened. */
    const handOver = async () => {
      const opening = take.current
      take.current = null
      setStartedAt(null)
      const opened = await opening
      return typeof opened === 'object' ? opened : null
    }

    return {
      async start() {
        if (take.current) return null
        const opening = startTake(() => latestOnPaused.current())
        take.current = opening
        const opened = await opening
        if (take.current !== opening) return null // ended before it began

        if (typeof opened === 'string') {
          take.current = null
          return opened
        }
        setElapsedMs(0)
        setStartedAt(performance.now())
        return null
      },
      async cancel() {
        await (await handOver())?.discard()
      },
      handOver,
    }
  }, [])

  useEffect(() => {
    if (startedAt === null) return
    const timer = setInterval(() => setElapsedMs(performance.now() - startedAt), SAMPLE_MS)
    return () => clearInterval(timer)
  }, [startedAt])
  useEffect(() => () => void actions.cancel(), [actions])

  return {
    supported: true,
    recording: startedAt !== null,
    elapsedMs,
    start: actions.start,
    async stop() {
      const durationMs = startedAt === null ? 0 : performance.now() - startedAt
      const file = await (await actions.handOver())?.finish()
      return file ? { ...file, durationMs } : null
    },
    cancel: actions.cancel,
  }
}

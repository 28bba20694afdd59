// What the user asks for and what may fail, such as a request to the service: the screen shows that it
// is under way, and why the last one failed.

import { reportedMessage } from '@crew/data/errors'
import { useRef, useState } from 'react'

interface Attempts<Name extends string> {
  /** The action that runs now; its button is busy. */
  busy: Name | null
  error: string | null
  setError: (error: string | null) => void
  /** Runs one action at a time: a second press does nothing. */
  attempt: (name: Name, action: () => Promise<void>) => Promise<void>
}

export function useAttempt<Name extends string>(): Attempts<Name> {
  const [busy, setBusy] = useState<Name | null>(null)
  const [error, setError] = useState<string | null>(null)
  const isRunning = useRef(false) // a second press may come before the button shows it

  async function attempt(name: Name, action: () => Promise<void>) {
    if (isRunning.current) return
    isRunning.current = true
    setBusy(name)
    setError(null)
    try {
      await action()
    } catch (failure) {
      setError(reportedMessage(failure))
    } finally {
      isRunning.current = false
      setBusy(null)
    }
  }

  return { busy, error, setError, attempt }
}

// Fills a foreman's empty list with the service's sample project.

import { ApiRequestError, NetworkError, reportedMessage } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { useSyncEngine } from '@crew/data/react/sync'
import { useState } from 'react'
import { Button } from '../ui/button'
import { ErrorText } from '../ui/error-text'

export function ShowSample() {
  const { api, brigade } = useAuth()
  const engine = useSyncEngine()
  const [loading, setLoading] = useState(false)
  const [error, setError] = useState<string | null>(null)

  async function load() {
    if (!brigade) return

    setLoading(true)
    setError(null)
    try {
      await api.createSample(brigade.id).catch(acceptExisting)
      // The sample comes with the pull, and the list shows it by itself.
      await engine?.syncNow()
    } catch (failure) {
      setError(
        failure instanceof NetworkError
          ? 'Нужен интернет: пример загружается с сервера. Попробуйте, когда появится связь.'
          : reportedMessage(failure),
      )
    } finally {
      setLoading(false)
    }
  }

  return (
    <>
      <Button title="Показать пример" variant="secondary" onPress={load} loading={loading} />
      <ErrorText text={error} center />
    </>
  )
}

/** The brigade has a sample already: it only has to be fetched. */
function acceptExisting(failure: unknown): void {
  if (!(failure instanceof ApiRequestError && failure.code === 'sample_exists')) throw failure
}
